#pragma once

#include <QWidget>

class QLabel;
class QProgressBar;

// Tells how far the update of a workbook is. It goes with the update, and not before.
class TfrmrxlUpdate : public QWidget
{
    Q_OBJECT

public:
    TfrmrxlUpdate(const QString& book, QWidget* parent); // comes when the update takes longer than a moment

    void showSheet(const QString& name, int number, int count, bool isScreener);

signals:
    void cancelled();

protected:
    void closeEvent(QCloseEvent* event) override;

private:
    QLabel* const lblSheet;
    QLabel* const lblhint;
    QProgressBar* const ProgressBar1;
    const QList<QLabel*> m_headings; // of sheets of the screener
};
