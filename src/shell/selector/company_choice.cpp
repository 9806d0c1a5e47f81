#include "shell/selector/company_choice.h"

#include "core/groups/active_set.h"
#include "core/groups/group_list.h"
#include "core/groups/peersets.h"
#include "core/session/session.h"
#include "platform/controls/mdi_area.h"
#include "platform/controls/nav_tree.h"
#include "platform/controls/search_combo.h"
#include "platform/text/title_case.h"
#include "platform/windows/messages.h"
#include "reports/industry_house.h"
#include "reports/navigation/node_info.h"
#include "reports/windows/frm_activeset.h"
#include "shell/commands/commands.h"
#include "shell/main_form.h"
#include "shell/main_status_bar.h"
#include "shell/selector/chosen_company.h"
#include "shell/selector/company_selector.h"
#include "shell/selector/corporate_actions.h"
#include "shell/selector/packages.h"
#include "shell/selector/selector_buttons.h"
#include "shell/ticker.h"
#include "shell/trees/company_tree.h"
#include "shell/trees/sector_tree.h"
#include "shell/trees/transfer_tree.h"
#include "shell/trees/tree_panel.h"
#include "shell/trees/tree_search.h"

#include <QLabel>
#include <QPushButton>

namespace {

bool mayLoseActiveSet(Desk& desk)
{
    if (!g_ActiveSet.isModified())
        return true;
    const auto answer =
        Messages::show("You have not Saved ActiveSet.Do you wish to save the same", {}, Messages::Question,
                       QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel);
    return answer == QMessageBox::No || (answer == QMessageBox::Yes && saveActiveset(desk));
}

// "Indravanta Electricals Ltd  ·  Electrical Equipment  ·  Indravanta Group"
QString description(const Selection& chosen)
{
    QStringList parts = {chosen.name};
    if (GroupList::isCompany(chosen.module) && !chosen.code.isEmpty()) {
        const IndustryHouse names = industryAndHouse(chosen.code);
        parts << names.industry << names.house;
    }
    parts.removeAll(QString());
    return parts.join(QString::fromUtf8("  ·  "));
}

// The entry of the list whose figures are in front; none when the list stands on it or doesn't have it.
std::optional<Selection> entryInFront(const TMainForm& form)
{
    const ReportWindow* window = form.activeWindow();
    if (!window)
        return {};
    const CompanySelector& selector = form.selector();
    Selection shown = window->origin().entry;
    if (GroupList::isCompany(shown.module) && GroupList::isCompany(selector.module()))
        shown.module = selector.module();
    if (shown.code == GroupList::AllOfKind && !shown.name.startsWith("Fact Sheet - All"))
        shown.name = "Fact Sheet - All " + TitleCase(shown.module); // a kept page has the name of its report
    const Selection chosen = selector.selection();
    const bool isChosen = chosen.module == shown.module && chosen.code == shown.code;
    if (isChosen || shown.code.isEmpty() || selector.Combo_module->indexOf(shown.module) < 0)
        return {};
    return shown;
}

} // namespace

void setUpCompanyChoice(TMainForm& form)
{
    Commands& commands = form.commands();
    CompanySelector& selector = form.selector();
    TreePanel& trees = form.trees();

    new SelectorButtons(commands, selector, trees, &form);
    auto* sectors = new SectorTree(form, selector, *trees.Sector_TreeView, &form);
    auto* packages = new Packages(form, commands, selector, trees, *sectors, &form);
    commands.on("Tb_ISector", sectors, [sectors] { sectors->openLatestReports(); });
    new TransferTree(form, selector, *trees.transfertree, &form);
    auto* chosen = new ChosenCompany(form, selector, trees, &form);
    QObject::connect(chosen, &ChosenCompany::packageTabWanted, packages, &Packages::ShowTabSheet);
    connectGuarded(&selector, &CompanySelector::chosen, &form, [&form, &trees] {
        // Only the branch of the screen that opened stays open, or what a search has found.
        if (!trees.companySearch->text().isEmpty())
            return;
        const QString module = GetNodeInfo(trees.TreeView1->currentItem(), "MODULE");
        if (QStringList{"COMPANY", "INDUSTRY", "HOUSE", "PEERSET"}.contains(module))
            form.companyTree().expandCollapse(module);
    });
    connectGuarded(&form.companyTree(), &CompanyTree::rebuilt, &form,
                   [&trees] { UpdatePeerset(*trees.TreeView1); });
    connectGuarded(&peersetChanges(), &PeersetChanges::changed, &form,
                   [&trees] { UpdatePeerset(*trees.TreeView1); });
    connectGuarded(&selector, &CompanySelector::moduleChanged, &form, [&selector, &trees] {
        if (selector.module() == "PEERSET")
            UpdatePeerset(*trees.TreeView1);
    });

    commands.on("FindCompany", selector.ComboBox1, [&selector] {
        if (g_PackageId != "1")
            emit selector.packageWanted("1");
        if (selector.module() != "COMPANY")
            return selector.chooseModule("COMPANY");
        selector.ComboBox1->setFocus(Qt::ShortcutFocusReason);
        selector.ComboBox1->lineEdit()->selectAll();
    });
    trees.companySearch->preferScreensOf(
        [&selector] { return GroupList::isCompany(selector.module()) ? "COMPANY" : selector.module(); });
    MainStatusBar& bar = form.StatusBar1();
    connectGuarded(&selector, &CompanySelector::selected, &form,
                   [&bar](const Selection& company) { bar.lblCompany->setText(description(company)); });

    // The list names whose figures are in front, so that the next screen is about the same company.
    connectGuarded(&form.area(), &MdiArea::activated, &selector, [&form, &selector] {
        if (const std::optional<Selection> shown = entryInFront(form))
            selector.SelectCompany(*shown);
    });
    connectGuarded(&form.area(), &MdiArea::activated, sectors, [&form, sectors] {
        if (const ReportWindow* window = form.activeWindow())
            sectors->follow(*window);
    });
    const auto comeBack = [&form, &selector] {
        const std::optional<Selection> shown = entryInFront(form);
        if (shown && !selector.selection().code.isEmpty())
            selector.returnTo(*shown);
    };
    connectGuarded(&form.companyTree(), &CompanyTree::nothingOpened, &selector, comeBack);
    connectGuarded(chosen, &ChosenCompany::nothingOpened, &selector, comeBack);
    connectGuarded(sectors, &SectorTree::nothingOpened, &selector, comeBack);

    commands.action("TlBtnActiveSet")->setVisible(true);
    commands.on("TlBtnActiveSet", &form, [&form, &selector] {
        TfrmActiveset window(form, &form);
        QObject::connect(&window, &TfrmActiveset::chosen, &selector,
                         [&selector](const QString& name, const QString& code) {
                             selector.choose({"COMPANY", code, name});
                         });
        window.exec();
    });
    setUpCorporateActions(form);
    form.beforeClosing([&form] { return mayLoseActiveSet(form); });

    auto* ticker = new Ticker(bar);
    connectGuarded(trees.ZelRefresh, &QPushButton::clicked, ticker, &Ticker::load);
}
