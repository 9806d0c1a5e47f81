#pragma once

#include "reports/report_window.h"
#include "screener/window/edited_screen.h"

#include <memory>

class DomainPage;
class FiltersPage;
class FormulaPage;
class OutputPage;
class OutputSheet;
class RunCommands;
class SaveCommands;
class SavedScreens;
class StatisticsCommands;
class TabPages;
struct SavedItem;

// The window in which an analyst chooses companies, picks fields with periods and criteria, runs the screen
// and reads what it found. There is one at most.
class TFrmScreener : public ReportWindow
{
    Q_OBJECT

public:
    enum Page { Domain, Filters, Output, Formula };

    explicit TFrmScreener(Desk& desk);
    ~TFrmScreener() override;
    WindowTraits traits() const override;

    void showPage(Page page);
    SavedScreens& saved() const { return *m_saved; }
    void openFormula(const SavedItem& formula);

    QList<TProfGrid*> grids() const override; // that of the sheet in front
    QString printTitle() const override;
    QString GetPrintHeader() const override;
    PrintObjects GetPrintObject(bool allOutputs = false) const override;
    QDate figuresOf() const override;
    QString fileTitle() const override { return GetPrintHeader(); }
    QString exportedQuery() const override;
    QStringList ownCommands() const override;
    void gridCommand(const QString& name) override;
    void changeColours(const std::function<QColor(const QColor&)>& change) override;

    // The screen's currency and the amounts in its criteria. Sheets keep the one that their caption names.
    bool followMoney(const MoneyView& money) override;

    bool canClose() override;
    bool hasOwnWork() const override;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    void addPages();
    void connectButtons();

    void followScreen(); // that is opened: its currency
    void clear();        // screen and companies, which it asks about
    void openNewScreen(bool keepDomain);
    void showSheet(const OutputSheet* sheet);

    void showStatement();
    void showCriteria();
    ScreenResult openCompany(TProfGrid* grid, int column, int row);

    EditedScreen m_edited;
    TabPages* const PageCntrlScreener;
    DomainPage* m_domain;
    FiltersPage* m_filters;
    OutputPage* m_output;
    FormulaPage* m_formula;
    RunCommands* m_run;
    StatisticsCommands* m_statistics;
    SavedScreens* m_saved;
    std::unique_ptr<SaveCommands> m_save;
};
