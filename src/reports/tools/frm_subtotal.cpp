#include "reports/tools/frm_subtotal.h"

#include "platform/controls/list_combo.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "reports/tools/column_names.h"
#include "reports/tools/column_widths.h"
#include "reports/tools/subtotals.h"

#include <QCheckBox>
#include <QDialogButtonBox>
#include <QFormLayout>
#include <QListWidget>
#include <QPushButton>

namespace {

constexpr int ColumnRole = Qt::UserRole, FiguresRole = Qt::UserRole + 1;

bool hasFigures(const GridDocument& grid, int column)
{
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
        if (grid.isNumber(column, row))
            return true;
    }
    return false;
}

} // namespace

TfrmSubTotal::TfrmSubTotal(TProfGrid* grid, const QColor& background)
    : QDialog(grid), m_grid(grid), m_background(background), m_group(new ListCombo),
      m_function(new ListCombo), m_columns(new QListWidget), m_subtotals(new QCheckBox("SubTotal")),
      m_grandTotal(new QCheckBox("Grand Total"))
{
    setObjectName("TfrmSubTotal");
    setWindowTitle("SubTotal");
    m_group->setObjectName("ComboBox3");
    m_function->setObjectName("ComboBox2");
    m_columns->setObjectName("ComboBox1");
    m_subtotals->setObjectName("chkSubTotal");
    m_grandTotal->setObjectName("chkGrandtotal");

    const GridDocument& document = grid->document();
    const QList<int> selected = grid->selection().columns();
    QStringList names, columns;
    bool isAnyTicked = false;
    for (const NamedColumn& column : namedColumns(document)) {
        names << column.name;
        columns << QString::number(column.column);
        if (column.column < document.fixedCols())
            continue;
        const bool canSum = hasFigures(document, column.column);
        auto* item = new QListWidgetItem(column.name, m_columns);
        item->setData(ColumnRole, column.column);
        item->setData(FiguresRole, canSum);
        const bool isTicked =
            canSum && selected.contains(column.column) && selected.size() < document.colCount();
        item->setCheckState(isTicked ? Qt::Checked : Qt::Unchecked);
        isAnyTicked = isAnyTicked || isTicked;
        if (canSum && !m_columns->currentItem())
            m_columns->setCurrentItem(item);
    }
    if (QListWidgetItem* first = m_columns->currentItem(); first && !isAnyTicked)
        first->setCheckState(Qt::Checked);
    m_group->setEntries(names, columns);
    if (!m_group->selectCode(QString::number(grid->currentCell().x())))
        m_group->selectCode(columns.value(0));
    m_function->setEntries({"Sum", "Count", "Average", "Min", "Max"});
    m_function->selectText("Sum");
    m_subtotals->setChecked(true);
    followFunction();

    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    QPushButton* removing = buttons->addButton("&Remove", QDialogButtonBox::ResetRole);
    removing->setToolTip("Take the subtotals of this grid away");
    removing->setEnabled(hasSubtotals(document));
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connectGuarded(removing, &QPushButton::clicked, this, &TfrmSubTotal::remove);
    connect(m_function, &ListCombo::currentIndexChanged, this, &TfrmSubTotal::followFunction);

    m_columns->setMinimumSize(280, 150);
    m_columns->setFrameShape(QFrame::StyledPanel);
    auto* lines = new QFormLayout(this);
    lines->setVerticalSpacing(10);
    lines->addRow("&At each change in:", m_group);
    lines->addRow("&Use function:", m_function);
    lines->addRow("Add &subTotal to:", m_columns);
    lines->addRow({}, m_subtotals);
    lines->addRow({}, m_grandTotal);
    lines->addRow(buttons);
}

void TfrmSubTotal::followFunction()
{
    const bool isCount = m_function->currentText() == "Count";
    if (isCount)
        m_grandTotal->setChecked(false);
    m_grandTotal->setEnabled(!isCount);
    for (int i = 0; i < m_columns->count(); ++i) { // texts can be counted, and no more
        QListWidgetItem* item = m_columns->item(i);
        item->setHidden(!isCount && !item->data(FiguresRole).toBool());
    }
}

void TfrmSubTotal::remove()
{
    if (m_grid)
        removeSubtotals(m_grid->document());
    QDialog::accept();
}

void TfrmSubTotal::accept()
{
    if (!m_grid)
        return QDialog::accept();
    SubtotalChoice choice;
    choice.groupColumn = m_group->code().toInt();
    choice.function = SubtotalChoice::Function(m_function->currentIndex());
    choice.subtotals = m_subtotals->isChecked();
    choice.grandTotal = m_grandTotal->isChecked();
    for (int i = 0; i < m_columns->count(); ++i) {
        const QListWidgetItem* item = m_columns->item(i);
        if (item->checkState() == Qt::Checked && !item->isHidden())
            choice.columns << item->data(ColumnRole).toInt();
    }
    if (choice.columns.isEmpty()) {
        Messages::show("Please select Add Subtotal to");
        return;
    }
    const BusyScope busy;
    m_grid->sort(QList<SortColumn>{{choice.groupColumn}});
    if (choice.subtotals || choice.grandTotal)
        addSubtotals(m_grid->document(), choice, m_background);
    widenColumns(*m_grid);
    QDialog::accept();
}
