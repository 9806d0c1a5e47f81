#pragma once

#include <QStringList>

class TFrmBsPL;
struct ScreenRequest;

// How the books of a group are shown: what the option bar says, list by list.
struct GroupChoices
{
    static inline const QString Condensed = "Condensed", Detailed = "Detailed";
    static inline const QString Aggregated = "Aggregated", Comparative = "Comparative";
    static inline const QString Reported = "Reported", Annualised = "Annualised";
    static inline const QString Actual = "Actual", CommonSize = "Common Size",
                                CommonCompanies = "Common Companies";
    static inline const QString All = "All", Latest = "Latest";

    QString level = {}; // of detail; empty once a click on a heading compares companies: rows don't open then
    QString detail = {}; // all companies added up, or one beside the other
    QString annual = {};
    QString view = {};
    QString baseRow = {}; // of common sizes
    QString period = {};  // of a comparison: "All", "Latest", "2026"
    QString from = {};    // years of "All", and of common companies
    QString to = {};

    bool isComparative() const { return detail == Comparative; }
    bool isCommonSize() const { return view == CommonSize; }
    bool isAnnualised() const { return annual == Annualised; }
    bool hasRange() const { return isComparative() ? period == All : view == CommonCompanies; }
};

// Which lists a screen has at all, and what they offer.
struct GroupLists
{
    QStringList details = {GroupChoices::Aggregated, GroupChoices::Comparative};
    QStringList views = {}; // none: "Actual" alone
    bool hasLevels = false;
    bool hasAnnual = false;
    bool comparesAll = false; // years can be compared too, not only companies

    QStringList years = {}; // newest first
    QStringList baseRows = {};
    QString usualBaseRow = {};
};

// What the request asks for with options of these names (detail, period, ...), else what the window shows,
// else the usual. Only what the lists offer.
GroupChoices groupChoices(const ScreenRequest& request, const TFrmBsPL* window, const GroupLists& lists);
// Shows just the lists that go with these choices. From now on they follow what the user takes.
void showGroupChoices(TFrmBsPL& window, const GroupChoices& choices, const GroupLists& lists);
