#pragma once

#include <QString>

// Short names of a company's industry and business house. Both stay as they are when the company is unknown.
void getIndHouse(const QString& code, QString& industryName, QString& houseName);
