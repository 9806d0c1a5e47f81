#include "app/screener_tab.h"

#include "core/session/session.h"
#include "reports/navigation/template_nodes.h"
#include "reports/navigation/tree_nodes.h"
#include "screener/model/saved/saved_changes.h"
#include "screener/saved/screener_tree.h"
#include "shell/commands/commands.h"
#include "shell/main_form.h"
#include "shell/trees/tree_panel.h"

void setUpScreenerTab(TMainForm& form)
{
    const char* page = "ScreenerSheet";
    TreePanel& trees = form.trees();
    auto* saved = new ScreenerTree(form, *trees.TvwScreener, &form);
    form.commands().on("FolderOptions1", saved, &ScreenerTree::showFolderDialog);
    form.commands().on("RefreshScreener1", saved, &ScreenerTree::fill);
    connectGuarded(&trees, &TreePanel::pageChosen, saved, [saved, page](const QString& chosen) {
        if (chosen == page)
            saved->show();
    });
    trees.setPageReady(page);
    if (g_Session.settings.defaultTab == page && trees.showPage(page))
        saved->show();

    connectGuarded(&savedChanges(), &SavedChanges::changed, &form, [&trees](StoreKind kind) {
        if (kind == StoreKind::Template)
            refill(*trees.TreeView1, [&trees] { LoadTemplateNode(*trees.TreeView1); });
    });
}
