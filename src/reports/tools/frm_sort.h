#pragma once

#include <QDialog>
#include <QPointer>

class ListCombo;
class QRadioButton;
class TProfGrid;

// "Advance Sort": up to three columns by which a grid is sorted, each in its own direction.
class TfrmSort : public QDialog
{
    Q_OBJECT

public:
    explicit TfrmSort(TProfGrid* grid);

    void accept() override;

private:
    struct Key
    {
        ListCombo* column;
        QRadioButton* descending;
    };

    QPointer<TProfGrid> m_grid;
    QList<Key> m_keys;
};
