#pragma once

#include "export/report_run.h"
#include "export/save/workbook/workbook_file.h"

class TfrmrxlUpdate;

// Reads the screens of a saved workbook's reports again and puts them in the place of the old ones; the
// previous file is kept beside the new one. It deletes itself when it is done.
class WorkbookRefresh : public QObject
{
    Q_OBJECT

public:
    struct Sheet
    {
        int sheet;            // from 0
        ScreenRequest screen; // what it shall show
    };

    WorkbookRefresh(const Desk& desk, const QString& path, const QList<Sheet>& sheets, QWidget* parent);
    ~WorkbookRefresh() override;

    void start();

signals:
    // What to tell the user: sheets that were left as they are, or why nothing was written.
    void finished(bool isSaved, const QString& message);

private:
    ReportRun::Open next();
    void take(const ScreenResult& result);
    void end(bool isCancelled);
    QString save();

    const QString m_path;
    const bool m_isReplacedAnyway; // the user knows that it seems to be open in another program
    WorkbookFile m_book;
    const QList<Sheet> m_sheets;
    qsizetype m_next = 0;
    int m_replaced = 0;
    QStringList m_left; // sheets, with the reasons
    ReportRun m_run;
    std::unique_ptr<TfrmrxlUpdate> m_progress;
};
