#pragma once

#include <QString>

// Texts know industries by the coding of 109. The company list has "6-00000141"; empty: no company is in it.
QString industryOfTexts(const QString& code);
