#include "shell/selector/corporate_actions.h"

#include "platform/controls/list_combo.h"
#include "platform/controls/mdi_area.h"
#include "platform/controls/nav_tree.h"
#include "platform/windows/guard.h"
#include "reports/navigation/tree_loader.h"
#include "reports/navigation/tree_nodes.h"
#include "reports/screen_registry.h"
#include "shell/main_form.h"
#include "shell/selector/company_selector.h"

namespace {

// Whatever tree is shown. The first is of every kind.
QStringList corporateActions()
{
    NavTree tree;
    LoadBulletinNodes(tree.add(nullptr, {}, {}), tree);
    QStringList kinds;
    if (const QTreeWidgetItem* actions = tree.at(SearchNode("CORPORATE ACTION", tree))) {
        for (int i = 1; i < actions->childCount(); ++i)
            kinds << actions->child(i)->text(0);
    }
    return kinds;
}

const char* const AllCompanies = "00000";

// The list names the kind whose window is in front.
void followWindow(const TMainForm& form, ListCombo& list)
{
    const ReportWindow* window = form.activeWindow();
    if (!window || window->identity().code != AllCompanies || !list.selectText(window->request().hChild))
        list.setCurrentIndex(-1);
}

} // namespace

void setUpCorporateActions(TMainForm& form)
{
    CompanySelector& selector = form.selector();
    if (!form.screens().contains("ShowBulletin"))
        return;
    selector.offerCorporateActions(corporateActions());
    connectGuarded(&selector, &CompanySelector::selected, selector.cmbCorpActions,
                   [list = selector.cmbCorpActions] { list->setCurrentIndex(-1); });
    connectGuarded(&form.area(), &MdiArea::activated, selector.cmbCorpActions,
                   [&form, list = selector.cmbCorpActions] { followWindow(form, *list); });
    connectGuarded(selector.cmbCorpActions, &ListCombo::chosen, &form, [&form, &selector] {
        const QString kind = selector.cmbCorpActions->currentText();
        ScreenRequest request;
        request.module = request.hParent = request.dParent = "CORPORATE ACTION";
        request.hChild = request.dChild = kind;
        request.code = AllCompanies;
        request.coName = "All";
        request.entry = {"COMPANY", {}, {}}; // none: the list goes on standing where it stands
        form.present(form.open(request));
        selector.cmbCorpActions->selectText(kind);
    });
}
