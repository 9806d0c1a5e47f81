#pragma once

#include "export/print_sheets.h"
#include "platform/windows/print_target.h"

#include <QEventLoopLocker>
#include <QObject>
#include <QPointer>

#include <vector>

class QProgressDialog;

struct PrintItem
{
    QString name; // shown while it is printed
    std::unique_ptr<PrintSheets> sheets;
    QPageLayout::Orientation orientation = QPageLayout::Portrait;
};

// Prints its items one after the other, in slices between which the program goes on. It deletes itself when
// it is done; the program ends only after that.
class PrintJob : public QObject
{
    Q_OBJECT

public:
    // The printer's range of pages holds for each item by itself.
    PrintJob(std::unique_ptr<QPrinter> printer, std::vector<PrintItem> items);
    ~PrintJob() override;

    void start();          // with a window that shows how far it is and lets the user cancel
    void cancel();         // no file is written; a printer may still bring out the sheets that it has
    QString toEnd();       // at once; gives what finished() tells
    QString place() const; // "Saved /home/a/report.pdf", "Sent to Office"

signals:
    void finished(const QString& failure); // empty when all went well

private:
    void slice();
    bool isWaiting() const; // for the next item
    bool step();            // one sheet; false: nothing is left to do
    bool nextItem();
    QString outcome(); // when nothing is left
    void showProgress();

    std::unique_ptr<QPrinter> m_printer;
    PrintTarget m_target;
    std::vector<PrintItem> m_items;
    size_t m_next = 0; // item
    QList<int> m_sheets; // of the item before it, still to be printed
    int m_sheet = 0;     // the last one printed
    int m_last = 0;
    int m_printed = 0;
    QStringList m_notPrinted; // names of items
    QString m_failure;
    QPointer<QProgressDialog> m_progress;
    QEventLoopLocker m_programStays;
};
