#pragma once

#include "company/factsheets/fact_sheet_layout.h"
#include "company/factsheets/score_board.h"
#include "core/currency/money_view.h"
#include "platform/grid/grid_document.h"

#include <functional>
#include <memory>

// The price-earnings ratios of a group: market value by profit, of all its companies together. Sheets differ
// in the profit that they take and in the companies that they leave out.
struct EarningsRule
{
    QString profit = "NPHY"; // the other ratio takes that of the last four quarters
    double profitAbove = 0;  // with less, the group has no ratio
    bool (*counts)(double eps) = nullptr;
};

// Writes a fact sheet from top to bottom: headings, what the companies of groups have together, a sort row,
// then groups or companies. Rows keep the keys of their groups and the codes of their companies.
class FactSheetGrid
{
public:
    // Own columns stand between the names and the figures.
    FactSheetGrid(std::shared_ptr<const ScoreBoard> board, const QList<FactSheetColumn>& columns,
                  const QStringList& ownHeadings = {"NOC"});

    int addTotals(const QString& name, const Members& companies, const QString& key = {});
    void endHeadings();
    int addGroup(const QString& name, const Members& companies, const QString& key);
    int addCompany(int place);
    // Without a ratio the cells stay as they are.
    void showPriceEarnings(int row, const Members& companies, const EarningsRule& rule);

    const GridDocument& grid() const { return m_grid; }
    GridDocument& grid() { return m_grid; }
    int columnOf(const QString& field) const; // -1: none

    // Shows the totals above in a currency and unit. Each company counts at the rate of its year, as its own
    // figures do.
    using ShowTotals = std::function<void(GridDocument& grid, const MoneyView& money)>;
    ShowTotals totalsInMoney() const;

private:
    int addRow(const QString& name, const RowData& data);
    void writeHeadings(const QStringList& ownHeadings);
    void writeSums(int row, const Members& companies, std::optional<double> missing);

    std::shared_ptr<const ScoreBoard> m_board;
    QList<FactSheetColumn> m_columns;
    std::vector<const ScoreBoard::Figures*> m_figures; // of the columns; null: texts
    int m_first;                                       // column of the figures
    GridDocument m_grid;
    QList<std::pair<QString, Members>> m_totals;
};
