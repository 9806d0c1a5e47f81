#pragma once

#include <QDialog>
#include <QPointer>

class ListCombo;
class QCheckBox;
class QListWidget;
class TProfGrid;

// Sorts a grid by one column and puts totals of others below each of its groups.
class TfrmSubTotal : public QDialog
{
    Q_OBJECT

public:
    TfrmSubTotal(TProfGrid* grid, const QColor& background);

    void accept() override;

private:
    void followFunction();
    void remove();

    QPointer<TProfGrid> m_grid;
    QColor m_background;
    ListCombo* m_group;
    ListCombo* m_function;
    QListWidget* m_columns;
    QCheckBox* m_subtotals;
    QCheckBox* m_grandTotal;
};
