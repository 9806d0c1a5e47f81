#pragma once

#include "reports/desk.h"

// The company's industry or house ("INDUSTRY", "HOUSE") as the company list shows it; without a name when it
// belongs to none.
Selection groupOfCompany(const QString& kind, const QString& companyCode);

// The company list puts the level of a group before its name: "6-Cement".
QString withoutLevel(QString groupName);
// The company or group of a request as captions name it.
QString shownName(const ScreenRequest& request);

QString getCompanyNewName(const QString& companyCode); // its long name of today; empty: no such company
void nameAsToday(ScreenRequest& kept); // where it was stored, its company may have had another name
Selection firstCompany();                              // of the database
