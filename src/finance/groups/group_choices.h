#pragma once

#include "reports/list/chained_choices.h"

// How the books of a group are shown, as the option bar says. Each choice is an option of the request with
// the same name.
struct GroupChoices
{
    static inline const QString Condensed = "Condensed", Detailed = "Detailed";
    static inline const QString Aggregated = "Aggregated", Comparative = "Comparative";
    static inline const QString Reported = "Reported", Annualised = "Annualised";
    static inline const QString Actual = "Actual", CommonSize = "Common Size",
                                CommonCompanies = "Common Companies";
    static inline const QString All = "All", Latest = "Latest";

    explicit GroupChoices(const QVariantMap& options);

    QString level;  // of detail; empty once a click on a heading compares companies: rows don't open then
    QString detail; // all companies added up, or one beside the other
    QString annual;
    QString view;
    QString baseRow; // of common sizes
    QString period;  // of a comparison: "All", "Latest", "2026"
    int from;        // years of "All", and of common companies
    int to;

    bool isComparative() const { return detail == Comparative; }
    bool isCommonSize() const { return view == CommonSize; }
    bool isAnnualised() const { return annual == Annualised; }
    bool hasRange() const { return isComparative() ? period == All : view == CommonCompanies; }
};

// What a screen offers to choose from.
struct GroupOffer
{
    QStringList details = {GroupChoices::Aggregated, GroupChoices::Comparative};
    QStringList views = {}; // none: "Actual" alone
    bool hasLevels = false;
    bool hasAnnual = false;
    bool comparesAll = false; // several years can be compared too, not only companies

    QStringList years = {}; // newest first
    QStringList baseRows = {};
    int usualBaseRow = 0;
};
QList<ChainedChoice> groupLists(const GroupOffer& offer);
