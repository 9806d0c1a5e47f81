#pragma once

#include "screener/model/statement/screener_sql.h"

#include <QObject>
#include <QPointer>

#include <optional>

class EditedScreen;
class ExcelOutput;
class OutputPage;
class ReportWindow;
class TfrmSQL;

// Where a screen can be run to: a new sheet, the one in front, a spreadsheet file.
class RunCommands : public QObject
{
    Q_OBJECT

public:
    RunCommands(EditedScreen& edited, OutputPage& output, ReportWindow& window);

    // Of the screen, or of a statement that was made from it. Says why not when it can't be run.
    void showMenu(TfrmSQL* statement = nullptr);
    bool runToNewSheet(); // false: it can't be run, as above

signals:
    void moneyTaken(); // by the screen, from the sheet that it runs on
    void sheetStarted();
    void sheetSaved(); // and removed

private:
    bool canRun() const;
    void run(ScreenerOutput output, TfrmSQL* statement);
    std::optional<ScreenerDefinition> onActiveSheet() const;
    bool needsSheet(const ScreenerDefinition& screen) const;
    void finish(bool isWhole);
    void closeStatement(bool hasFailed);

    EditedScreen& m_edited;
    OutputPage& m_output;
    ReportWindow& m_window;
    ScreenerDefinition m_started; // that runs
    bool m_isForExcel = false;
    QPointer<ExcelOutput> m_excel; // while it reads
    QPointer<TfrmSQL> m_statement; // that runs: hidden, to come back if it fails
};
