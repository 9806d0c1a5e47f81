#include "screener/window/filters/formula_list.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/named.h"
#include "platform/windows/guard.h"
#include "screener/window/edited_screen.h"

#include <QDialogButtonBox>
#include <QHeaderView>
#include <QTreeWidget>

FormulaList::FormulaList(const EditedScreen& edited, QWidget* parent)
    : QDialog(parent), m_formulas(named("ProfGrid1", new QTreeWidget))
{
    setObjectName("GrpDispFormula");
    setWindowTitle("Formula Names and Discription");
    setAttribute(Qt::WA_DeleteOnClose);
    m_formulas->setHeaderLabels({"Formula Name", "Formula Description"});
    m_formulas->setRootIsDecorated(false);
    for (TRecordSet rows =
             edited.catalogue.database().select("SELECT FORMNAME, DISPLAYFORMDEF, FORMDEF FROM FORMDEF WHERE "
                                                "UPPER(USERID) = ? AND AGGRFORMULA <> 'T' "
                                                "ORDER BY FORMNAME",
                                                {g_UserId.toUpper()});
         !rows.Eof(); rows.MoveNext()) {
        auto* formula = new QTreeWidgetItem(
            m_formulas, {rows.FieldAsString(0).trimmed(), rows.FieldAsString(1).trimmed()});
        formula->setData(0, Qt::UserRole, rows.FieldAsString(2).trimmed());
    }
    m_formulas->resizeColumnToContents(0);
    m_formulas->setCurrentItem(m_formulas->topLevelItem(0));
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(m_formulas);
    lines->addWidget(buttons);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connectGuarded(buttons, &QDialogButtonBox::accepted, this, &FormulaList::choose);
    connectGuarded(m_formulas, &QTreeWidget::itemDoubleClicked, this, &FormulaList::choose);
    resize(560, 300);
}

void FormulaList::choose()
{
    if (const QTreeWidgetItem* formula = m_formulas->currentItem())
        emit chosen(formula->text(0), formula->data(0, Qt::UserRole).toString());
    accept();
}
