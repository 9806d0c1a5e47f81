#pragma once

#include "core/database/record_set.h"

#include <QWidget>

class Desk;
class TProfGrid;

// "Updation Status": up to which period the database has accounts, results and prices, and which companies
// are that far. A click on one opens the screen.
class TFrmUpdstats : public QWidget
{
    Q_OBJECT

public:
    TFrmUpdstats(Desk& desk, QWidget* owner);

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    void showCompanies(int row);
    void open(int row);

    Desk& m_desk;
    TProfGrid* const GrdStatus;
    TProfGrid* const GrdCompanies;
    QList<TRecordSet> m_companies; // of each kind of data
    int m_shown = 0;               // of them; the user may sort GrdStatus
};
