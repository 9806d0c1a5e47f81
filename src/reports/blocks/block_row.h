#pragma once

#include "core/figures/per_share.h"

#include <QList>
#include <QString>

#include <functional>

class CompanyFigures;
class SectionSheet;

// One column of a block while its rows are filled, from top to bottom.
class BlockColumn
{
public:
    int period() const { return m_period; }
    bool isFirst() const; // of the columns that the block shows
    CompanyFigures& company() const;
    Number operator[](const QString& column) const; // a figure of the column's period: c["AG.STO"]
    // A figure per share of that period: c.perShare("AG.EPS").
    PerShare perShare(const QString& column) const;
    PerShare perShare(const Number& figure) const;

    // The nearest row above with that caption, before it was rounded, and the sum of what all rows of the
    // block show so far.
    Number row(const QString& caption) const;
    Number total() const;

    // Of the accounts before these, of results some quarters earlier. The block need not show them.
    BlockColumn before() const;
    BlockColumn quartersBefore(int count) const;

private:
    friend class SectionSheet;
    struct Block
    {
        const SectionSheet& sheet;
        QList<int> periods;
        int firstColumn;
        int firstRow;
        int row; // that is being filled
    };
    BlockColumn(const Block& block, int period) : m_block(&block), m_period(period) {}

    int column() const; // -1: not shown

    const Block* m_block;
    int m_period;
};

// Since the accounts before: {"Increase in Loans", change<loans>}.
template <Number (*figure)(const BlockColumn&)>
Number change(const BlockColumn& year)
{
    return increase(figure(year), figure(year.before()));
}

// One row of a block: its caption and what each column shows. Rows whose captions repeat, or that others need
// for periods that are not shown, are functions of the column:
//
//     Number netSales(const BlockColumn& c) { return c["AG.STO"] - c["AG.EXD"]; }
//
//     const BlockRow ProfitAndLoss[] = {
//         {"Net Sales", netSales},
//         {"YoY", [](auto& c) { return growth(netSales(c), netSales(c.before())); }},
//         {"PAT", [](auto& c) { return c.row("PBT") - c.row("Tax"); }},
//     };
struct BlockRow
{
    QString caption;
    std::function<Number(const BlockColumn&)> value = {}; // none: the caption alone
    QString pattern = "0.00";
    bool bold = false;
    QString currOpt = {}; // how its figures follow the currency; empty: not at all
};

// A row that the report has already, by its index.
struct PlacedRow
{
    int row;
    std::function<Number(const BlockColumn&)> value;
    QString pattern = "0.00";
};
