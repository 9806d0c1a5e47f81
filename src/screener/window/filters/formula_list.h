#pragma once

#include <QDialog>

class EditedScreen;
class QTreeWidget;

// The user's formulas, to compare a column with one of them.
class FormulaList : public QDialog
{
    Q_OBJECT

public:
    FormulaList(const EditedScreen& edited, QWidget* parent);

signals:
    void chosen(const QString& name, const QString& definition);

private:
    void choose();

    QTreeWidget* const m_formulas;
};
