#pragma once

#include "reports/screen_request.h"

#include <QHash>
#include <QSet>

#include <optional>

// One report of a batch.
struct BatchStep
{
    ScreenRequest screen; // without a code: the company belongs to no such group
    QString domain;       // company, industry, ... as the user chose it
};

// All chosen screens for all chosen companies and groups, one after the other. Screens of industries and
// houses are for those of the companies; two companies of one industry get them once.
class BatchPlan
{
public:
    enum class Order { ByDomain, ByScreen };
    BatchPlan(const QList<ScreenRequest>& screens, const QList<Selection>& domains, Order order);

    qsizetype size() const { return m_screens.size() * m_domains.size(); }
    std::optional<BatchStep> next(); // nothing: that was all

private:
    BatchStep comparison(ScreenRequest screen) const;
    Selection domainFor(const ScreenRequest& screen, const Selection& chosen);

    const QList<ScreenRequest> m_screens;
    const QList<Selection> m_domains;
    const Order m_order;
    qsizetype m_next = 0;
    QSet<QString> m_done;
    QHash<QString, Selection> m_groups; // of companies
};

// Of the companies of a product: one report with all of them.
bool isComparison(const ScreenRequest& screen);

// The name of a report's sheet: "BS-Indravanta Electricals...", at most 30 characters.
QString MakeSheetName(const QString& screen, const QString& domain);
