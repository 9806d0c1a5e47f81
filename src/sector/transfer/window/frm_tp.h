#pragma once

#include "reports/windows/grid_window.h"

class ProductSearch;
struct ScreenLink;

// The letter of the product list that was opened last; empty: none yet.
inline QString TPSeriesLetter;

// The window of all lists of the transfer pricer. A click on a cell follows its ScreenLink; companies with a
// ticked box are those that comparisons are about.
class TFrmTP : public GridWindow
{
    Q_OBJECT

public:
    explicit TFrmTP(Desk& desk);

    void AlphaButtons(); // a bar of letters; each opens the window's list for its own
    void showSearch(bool shown);

    void setIdentity(const ScreenRequest& request) override;
    void setClassification(const QString& name); // takes the place of the caption

    std::optional<QList<Selection>> tickedCompanies() const override;
    bool hasOwnWork() const override;
    bool followMoney(const MoneyView&) override { return true; } // all figures are in rupees

private:
    QWidget* m_letters = nullptr;
    ProductSearch* const m_search;
};

// Fills the window of a request. A link may still depend on what the window shows; without a routine nothing
// happens.
TFrmTP* openLinked(const ScreenRequest& request, Desk& desk, GridDocument grid,
                   std::function<ScreenLink(const GridDocument& grid, const ScreenLink& link)> choose = {});
