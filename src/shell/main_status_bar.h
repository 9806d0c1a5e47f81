#pragma once

#include "core/currency/money_view.h"

#include <QStatusBar>
#include <QTimer>

class Commands;
class LinkLabel;
class QLabel;
class ToolButton;

// StatusBar1: index figures, news ticker, currency and unit.
class MainStatusBar : public QStatusBar
{
    Q_OBJECT

    QTimer m_told;

public:
    explicit MainStatusBar(Commands& commands, QWidget* parent = nullptr);

    void tell(const QString& text); // beside the figures, for some seconds

    QLabel* const lblStatBarUpd;
    QLabel* const lblIndexname;
    QLabel* const lblIndexValue;
    QLabel* const ticker;
    QLabel* const lblCompany; // what is chosen
    ToolButton* const BtnStatBarCurr;
    QLabel* const lblCurr;
    QLabel* const lblConv;
    QLabel* const lblMessage;

    void setMoney(const std::optional<MoneyView>& money);
};
