#pragma once

#include "reports/windows/frm_reports.h"

class GridDocument;
class LinkLabel;
class OptionBar;
class QLabel;

// Reports about a sector or a commodity: their captions, buttons to go through them, and the one to read.
class TIsRepForm : public TfrmReports
{
    Q_OBJECT

public:
    explicit TIsRepForm(Desk& desk);
    WindowTraits traits() const override { return {.menuProfile = 21}; }

    OptionBar* const pnlOutputButtons;

    // Rows have the key of their text; without any the page says that there is none.
    void showItems(GridDocument captions, int captionColumn,
                   std::function<std::optional<QString>(const QString& key)> read);

signals:
    void searchWanted(); // in the whole archive

private:
    void step(int row);
    int shownRow() const;
    void showPlace();
    void openInBrowser();

    LinkLabel* const m_search;
    QLabel* const lblTotalCapsVal;
    QLabel* const lblCurrNewsVal;
};
