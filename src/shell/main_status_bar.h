#pragma once

#include <QStatusBar>

class Commands;
class LinkLabel;
class QLabel;
class ToolButton;

// StatusBar1: index figures, news ticker, currency and unit.
class MainStatusBar : public QStatusBar
{
    Q_OBJECT

public:
    explicit MainStatusBar(Commands& commands, QWidget* parent = nullptr);

    QLabel* const lblStatBarUpd;
    QLabel* const lblIndexname;
    QLabel* const lblIndexValue;
    QLabel* const ticker;
    QLabel* const lblCompany; // what is chosen
    ToolButton* const BtnStatBarCurr;
    QLabel* const lblCurr;
    QLabel* const lblConv;

    void setMoney(const QString& caption); // "US$ in Mn."
};
