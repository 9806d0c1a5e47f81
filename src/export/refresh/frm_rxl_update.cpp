#include "export/refresh/frm_rxl_update.h"

#include "platform/controls/named.h"

#include <QCloseEvent>
#include <QFormLayout>
#include <QLabel>
#include <QProgressBar>
#include <QPushButton>
#include <QTimer>

TfrmrxlUpdate::TfrmrxlUpdate(const QString& book, QWidget* parent)
    : QWidget(parent, Qt::Dialog | Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowSystemMenuHint),
      lblSheet(named("lblSheet", new QLabel)), lblhint(named("lblhint", new QLabel)),
      ProgressBar1(named("ProgressBar1", new QProgressBar))
{
    constexpr int moment = 700; // milliseconds
    setWindowTitle("Update Saved File");
    setMinimumWidth(420);
    ProgressBar1->setTextVisible(false);
    auto* cancel = named("CmdCancel", new QPushButton("Cancel"));
    auto* lines = new QFormLayout(this);
    lines->addRow("WorkBook : ", named("lblBook", new QLabel(book)));
    lines->addRow("Sheet :", lblSheet);
    lines->addRow(lblhint);
    lines->addRow(ProgressBar1);
    lines->addRow(cancel);
    lines->setAlignment(cancel, Qt::AlignRight);
    connect(cancel, &QPushButton::clicked, this, &TfrmrxlUpdate::cancelled);
    QTimer::singleShot(moment, this, &QWidget::show);
}

void TfrmrxlUpdate::showSheet(const QString& name, int number, int count)
{
    lblSheet->setText(QString("%1 (%2/%3)").arg(name).arg(number).arg(count));
    lblhint->setText("Progress : Retriving data from Database...");
    ProgressBar1->setValue((number - 1) * 100 / count);
}

void TfrmrxlUpdate::closeEvent(QCloseEvent* event)
{
    event->ignore();
}
