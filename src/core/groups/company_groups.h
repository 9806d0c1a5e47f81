#pragma once

#include "core/database/value.h"

#include <QString>

// A SELECT with one column, the codes of companies. Its values go along with it:
//
//   const CompanyCodes house = GetCoCodeList("HOUSE", "4-INDAA");
//   g_Connection->select("SELECT CO_NAME FROM MASTER JOIN " + house.table() + " G USING (CO_CODE)",
//                        house.values);
struct CompanyCodes
{
    QString sql; // empty: no such kind of group, or a key that cannot be one
    SqlValues values;

    bool isEmpty() const { return sql.isEmpty(); }
    // To be joined, each company once. With IN instead of a join, the server reads the whole other table, and
    // asks for the codes again at every row.
    QString table() const { return "(SELECT DISTINCT CO_CODE FROM (" + sql + ") C (CO_CODE))"; }
};

// The companies of a group. Kind and key are those of the company selector: ("INDUSTRY", "6-00000141"),
// ("PEERSET", "Watch List"). Peer sets are the user's own, common ones those of everybody. Locations count
// the companies with an address of that kind there: "RGO" registered office, "HOF" head office, "PLN" plant,
// ...
CompanyCodes GetCoCodeList(const QString& kind, const QString& key, const QString& addressKind = "RGO");
bool hasCompanies(const CompanyCodes& companies); // a peer set of industries has none

// Which layouts its statements have: "GEN", or "BANK" for an industry of banks.
QString displayTypeOfGroup(const QString& kind, const QString& key);

// The work table of the user who is logged in, to be joined by CO_CODE. All of the user's screens share it,
// so each fills it right before it reads.
QString tmpCompanyTable();
// Puts these companies into it and takes the former ones out, both or neither. False when the database
// refused; without a SELECT the table is empty and the answer true.
[[nodiscard]] bool FillTmpCompanyTable(const CompanyCodes& companies);

// Companies of several industries, "00000141,00000142", in the coding of 109 or of 335 industries; joined by
// "," and "-1" when there are none.
QString GetIndustryCoCodes(const QString& industryCodes, bool by109);

QString Get_Co_Name(const QString& companyCode); // its short name
QString GetHouseCode(const QString& code);       // of a group of houses its first one, else the code itself
// The code of an auditor ("AUDITORS") or director ("DIRECTORS"); one blank when the name is unknown.
QString GetCGCode(const QString& kind, const QString& name);
