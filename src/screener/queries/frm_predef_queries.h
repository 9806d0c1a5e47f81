#pragma once

#include "reports/report_window.h"
#include "screener/queries/predefined_query.h"

#include <memory>

namespace Ui {
class TfrmPreDefQueries;
}

// The ready-made queries of a class, and what one of them finds. There is one window at most.
class TfrmPreDefQueries : public ReportWindow
{
    Q_OBJECT

public:
    explicit TfrmPreDefQueries(Desk& desk);
    ~TfrmPreDefQueries() override;
    WindowTraits traits() const override { return {.isForBooks = false}; }

    void TvClassificationClick(const QString& queryClass);

    QList<TProfGrid*> grids() const override; // the one in front first
    QString GetPrintHeader() const override { return windowTitle(); }

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void fitList();
    void showList();
    ScreenResult open(const PredefinedQuery& query);
    void execute();
    void sortBy(int column);
    void listColumns();

    const std::unique_ptr<Ui::TfrmPreDefQueries> m_ui;
    TProfGrid* const GridQueries;
    TProfGrid* const DBGrdQry;
    TProfGrid* const GrdShowHide;
    QList<PredefinedQuery> m_queries;
    PredefinedQuery m_shown;
};
