#pragma once

#include "screener/model/screener_column.h"

class MoneyView;

// An entry of a screen's domain, the companies that it looks at.
struct DomainEntry
{
    QString name;
    QString code; // "6"; "IND-00000141" a group; "-1" all companies, "-2" the listed ones

    bool operator==(const DomainEntry&) const = default;
};

enum class CompanyOrder { Ascending, Descending, None };

// A whole screen. A value: runs and their output keep copies of what they were made from.
struct ScreenerDefinition
{
    QList<ScreenerColumn> columns;
    QList<DomainEntry> domain; // that are ticked
    bool aggregate = false;    // a row for each group instead of each company
    CompanyOrder companyOrder = CompanyOrder::Ascending;
    // Of the figures, and of amounts in criteria. Without a code: those of whoever opens the screen.
    QString currencyName;
    QString currencyCode = "S17";
    QString valuesIn = "Cr.";
    // The criteria of all columns as somebody joined them by And, Or and Not, with what he changed in <red>
    // marks. They hold instead of the columns' own as long as customCriteria is set.
    QString criteriaText;
    bool customCriteria = false;

    bool isAllCompanies() const { return domain.size() == 1 && domain[0].code == "-1"; }
    bool isListedCompanies() const { return domain.size() == 1 && domain[0].code == "-2"; }
    bool hasChosenCompanies() const { return !isAllCompanies() && !isListedCompanies(); }

    bool operator==(const ScreenerDefinition&) const = default;
};
