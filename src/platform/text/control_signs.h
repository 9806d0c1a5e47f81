#pragma once

#include <QString>

// Without the signs that no XML can hold, such as a vertical tab in a remark.
QString withoutControlSigns(QString text);
