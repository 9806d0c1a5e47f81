#pragma once

#include "screener/model/saved/screener_sheet.h"
#include "screener/statistics/statistics_choice.h"

#include <QDialog>

#include <memory>

struct GridScheme;
class QCheckBox;
class QListWidget;

namespace Ui {
class TFrmStatisticsOutput;
}

// Lets the user choose groups, fields and functions for the statistics of an output, and shows a row for each
// combination. It works on a copy of the output, so the screener can be used meanwhile.
class TFrmStatisticsOutput : public QDialog
{
    Q_OBJECT

public:
    // before: what was chosen for this output the last time.
    TFrmStatisticsOutput(const ScreenerSheet& output, const StatisticsChoice& before,
                         const GridScheme& scheme, QWidget* parent);
    ~TFrmStatisticsOutput() override;

    const ScreenerSheet& source() const { return m_source; }
    const StatisticsChoice& choice() const { return m_choice; }

signals:
    void wanted(); // the statistics; the window is closing

private:
    void fillList(StatisticsChoice::List list, const QStringList& items);
    void followTicks();
    void showRows();
    void changeRow(int column, int row, const QString& text);
    QStringList functionsFor(int row) const;
    QString problem() const;
    void run();

    struct TickList
    {
        QListWidget* items;
        QCheckBox* all;
    };

    const std::unique_ptr<Ui::TFrmStatisticsOutput> m_ui;
    const ScreenerSheet m_source;
    StatisticsChoice m_choice;
    std::array<TickList, 3> m_lists; // by StatisticsChoice::List
    QStringList m_withoutNone;       // groups of which the user knows that None isn't for them
};
