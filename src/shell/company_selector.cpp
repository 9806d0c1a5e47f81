#include "shell/company_selector.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/list_combo.h"
#include "shell/commands.h"

#include <QCheckBox>
#include <QToolBar>

namespace {

ListCombo* makeList(QToolBar* bar, const char* name, const QString& hint, int characters)
{
    auto* list = new ListCombo(bar);
    list->setObjectName(name);
    list->setToolTip(hint);
    list->setAccessibleName(hint);
    list->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    list->setMinimumContentsLength(characters);
    return list;
}

} // namespace

CompanySelector::CompanySelector(Commands& commands, QObject* parent)
    : QObject(parent), Combo_module(makeList(commands.toolBar("ToolBar2"), "Combo_module", "Module", 12)),
      CBLike(new QCheckBox("&Like", commands.toolBar("ToolBar2"))),
      ComboBox1(makeList(commands.toolBar("ToolBar2"), "ComboBox1", "Company", 28)),
      CmbSubComp(makeList(commands.toolBar("ToolBar2"), "CmbSubComp", "Subsidiary Companies", 20)),
      cmbCorpActions(makeList(commands.toolBar("ToolBar2"), "cmbCorpActions", "Corporate Action", 20))
{
    CBLike->setObjectName("CBLike");
    CBLike->setToolTip("Search like '%Text%'");
    for (ListCombo* list : {ComboBox1, CmbSubComp, cmbCorpActions})
        list->setFreeText(true);
    ComboBox1->setText("Select Company");
    CmbSubComp->setText("Subsidiary Companies");
    cmbCorpActions->setText("Select Corporate Action");

    QToolBar* bar = commands.toolBar("ToolBar2");
    for (QWidget* part : QList<QWidget*>{Combo_module, CBLike, ComboBox1, CmbSubComp, cmbCorpActions})
        bar->addWidget(part);
}

Selection CompanySelector::selection() const
{
    const int index = ComboBox1->index();
    return {Combo_module->currentText().toUpper(), ComboBox1->code(),
            index < 0 ? QString() : ComboBox1->currentText()};
}

void CompanySelector::SelectCompany(const Selection& company)
{
    setDefaultComboMode(company.module);
    if (!ComboBox1->selectCode(company.code)) {
        ComboBox1->addEntry(company.name, company.code);
        ComboBox1->selectCode(company.code);
    }
}

void CompanySelector::SelectCompanies(const QString& module, const QStringList& names,
                                      const QStringList& codes)
{
    setDefaultComboMode(module);
    ComboBox1->setEntries(names, codes);
}

void CompanySelector::setDefaultComboMode(const QString& module)
{
    const int index = Combo_module->indexOf(module);
    if (index < 0 || index == Combo_module->index())
        return;
    Combo_module->selectText(module);
    ComboBox1->setEntries({});
    ComboBox1->setText("Select " + Combo_module->currentText());
}

void CompanySelector::fillModuleCombo(const QString& packageId)
{
    QStringList modules;
    TRecordSet rows = g_Connection->select(
        "SELECT MODULE FROM MODULES WHERE PACKAGEID = ? AND ACTIVE = 'T' ORDER BY MODULE", {packageId});
    for (; !rows.Eof(); rows.MoveNext())
        modules << rows.FieldAsString(0);
    if (packageId != "8") {
        TRecordSet groups =
            g_Connection->select("SELECT FSNAME FROM FACTSHEET WHERE ACTIVE = 'T' ORDER BY DFSNAME");
        for (; !groups.Eof(); groups.MoveNext())
            modules << groups.FieldAsString(0);
    }
    Combo_module->setEntries(modules);
}
