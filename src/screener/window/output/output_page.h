#pragma once

#include "platform/windows/busy_scope.h"
#include "screener/model/statement/screener_sql.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QWidget>

#include <functional>
#include <memory>
#include <optional>

class OutputSheet;
class ScreenerRun;
class TFIBXConnection;
class TProfGrid;
struct ScreenerSheet;

namespace Ui {
class OutputPage;
}

// Runs screens and keeps what they have found, each result on a sheet.
class OutputPage : public QWidget
{
    Q_OBJECT

public:
    using GridMaker = std::function<TProfGrid*()>;
    OutputPage(TFIBXConnection& database, GridMaker makeGrid, QWidget* parent = nullptr);
    ~OutputPage() override;

    // Into a new sheet or the one in front, whose rows stay until there are others. One at a time.
    void run(const ScreenerDefinition& screen, ScreenerOutput output, const QString& editedSql = {});
    bool isRunning() const { return m_run != nullptr; } // also while it is paused
    bool isFilling() const { return isRunning() && !m_isPaused; }
    void endRun(); // rows that are there stay

    OutputSheet* add(const QString& title, const ScreenerSheet& result); // made from other sheets, or kept
    OutputSheet* current() const;                                        // null: there is none
    QList<OutputSheet*> sheets() const;
    void bringToFront(OutputSheet* sheet);
    void removeFilled(); // that of the last run
    void remove(OutputSheet* sheet);
    void removeCurrent(); // these ask first
    void removeAll();
    void renameCurrent();
    void transposeCurrent();
    void saveCurrentAsDbf(); // asks where

signals:
    void filled(OutputSheet* sheet);      // with the rows of a run; a cancelled one may have none
    void finished(bool isWhole);          // false: it was cancelled
    void failed();                        // instead, after the message, or when its sheet was removed
    void sheetChosen(OutputSheet* sheet); // by the user
    void lastRemoved();
    void statisticsWanted(); // of the sheet in front
    void selectedWanted();   // all companies that it looked at
    void notFoundWanted();

private:
    void followSheet();
    void pause();
    void resume();
    void showRows(int done, int total);
    bool hasRows() const; // the run, so far
    void finish();
    void fail(const QString& message);
    void release();
    void enableButtons();
    void showCounts(const ScreenerSheet& sheet);

    const std::unique_ptr<Ui::OutputPage> m_ui;
    TFIBXConnection& m_database;
    const GridMaker m_makeGrid;
    std::unique_ptr<ScreenerRun> m_run;
    QPointer<OutputSheet> m_filled;
    bool m_isNew = false; // the sheet that is filled
    bool m_isPaused = false;
    bool m_isCancelled = false;
    int m_shownRows = 0;
    QElapsedTimer m_sinceShown;
    int m_made = 0; // sheets, for their numbers
    std::optional<BusyScope> m_busy;
};
