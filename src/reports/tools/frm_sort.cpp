#include "reports/tools/frm_sort.h"

#include "platform/controls/list_combo.h"
#include "platform/grid/prof_grid.h"
#include "reports/tools/column_names.h"

#include <QButtonGroup>
#include <QDialogButtonBox>
#include <QGridLayout>
#include <QLabel>
#include <QPushButton>
#include <QRadioButton>

TfrmSort::TfrmSort(TProfGrid* grid) : QDialog(grid), m_grid(grid)
{
    setObjectName("TfrmSort");
    setWindowTitle("Sort");
    QStringList names, columns;
    for (const NamedColumn& column : namedColumns(grid->document())) {
        names << column.name;
        columns << QString::number(column.column);
    }

    auto* lines = new QGridLayout(this);
    lines->setHorizontalSpacing(12);
    lines->setVerticalSpacing(10);
    for (int i = 0; i < 3; ++i) {
        auto* column = new ListCombo;
        column->setObjectName(QString("ComboBox%1").arg(i + 1));
        column->setEntries(i == 0 ? names : QStringList("Select") + names,
                           i == 0 ? columns : QStringList("") + columns);
        column->setMinimumContentsLength(28);
        column->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
        auto* label = new QLabel(i == 0 ? "&Sort By" : "Then By");
        label->setBuddy(column);
        auto* ascending = new QRadioButton("Ascending");
        auto* descending = new QRadioButton("Descending");
        ascending->setObjectName(QString("RadioButton%1").arg(2 * i + 1));
        descending->setObjectName(QString("RadioButton%1").arg(2 * i + 2));
        ascending->setChecked(true);
        auto* direction = new QButtonGroup(this);
        direction->addButton(ascending);
        direction->addButton(descending);
        lines->addWidget(label, i, 0);
        lines->addWidget(column, i, 1);
        lines->addWidget(ascending, i, 2);
        lines->addWidget(descending, i, 3);
        m_keys << Key{column, descending};
    }
    const int current = grid->sortColumn() >= 0 ? grid->sortColumn() : grid->currentCell().x();
    if (!m_keys.first().column->selectCode(QString::number(current)))
        m_keys.first().column->selectCode(columns.value(0));
    m_keys.first().descending->setChecked(grid->sortColumn() >= 0 && grid->isSortDescending());
    m_keys.at(1).column->selectText("Select");
    m_keys.at(2).column->selectText("Select");

    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    buttons->button(QDialogButtonBox::Ok)->setText("Sort");
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    lines->setRowMinimumHeight(3, 8);
    lines->addWidget(buttons, 4, 0, 1, 4);
    lines->setSizeConstraint(QLayout::SetFixedSize);
}

void TfrmSort::accept()
{
    QList<SortColumn> columns;
    for (const Key& key : std::as_const(m_keys)) {
        if (const QString column = key.column->code(); !column.isEmpty())
            columns << SortColumn{column.toInt(), key.descending->isChecked()};
    }
    if (m_grid)
        m_grid->sort(columns);
    QDialog::accept();
}
