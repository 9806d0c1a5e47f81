#include "shell/trees/workspace_tabs.h"

#include "platform/controls/nav_tree.h"
#include "platform/grid/prof_grid.h"
#include "reports/navigation/node_info.h"
#include "reports/screen_registry.h"
#include "reports/tools/frm_graph_popup.h"
#include "shell/commands/commands.h"
#include "shell/main_form.h"
#include "shell/selector/company_selector.h"
#include "shell/trees/tree_panel.h"

#include <QLabel>

namespace {

constexpr std::pair<const char*, const char*> buttons[] = {
    {"TlBtnMynotes", "TlBtnNewClick"},
    {"TlBtnDel", "TlBtnDelClick"},
    {"TlBtnSrch", "TlBtnSrchClick"},
    {"TlBtnAllNotes", "TlBtnAllNotesClick"},
    {"TlBtnMailto", "TlBtnMailtoClick"},
    {"TbButOpenMyBook", "TbButOpenMyBookClick"},
    {"TbrAddToBook", "TbrAddToBookClick"},
    {"ToolButton25", "BtnNewShelfClick"},
    {"ToolButton28", "BtnNewBookClick"},
    {"ToolButton31", "BtnBookDeleteClick"},
    {"TlBtnBookSearch", "TlBtnBookSearchClick"},
    {"Rename1", "Rename1Click"},
    {"ShowRemark1", "ShowRemark1Click"},
    {"toolBtnClsAll", "toolBtnClsAllClick"},
    {"BtnMyNotes", "BtnMyNotes1Click"},
};

QVariant given(QObject* control)
{
    return QVariant::fromValue(control);
}

// Notes and graphs in front of the report that the user leaves.
void closePopups(TMainForm& form)
{
    form.run("toolBtnClsAllClick", {});
    for (QWidget* window : QApplication::topLevelWidgets()) {
        if (qobject_cast<TfrmGraphPopup*>(window))
            window->close();
    }
}

void setUpNotes(TMainForm& form)
{
    TreePanel& trees = form.trees();
    ScreenRequest tab;
    tab.options = {{"grid", given(trees.ProfGrid_Mynotes)}, {"caption", given(trees.LblMynotes)}};
    form.run("makeMyNotesGrid", tab);
    trees.setPageReady("MyNotesSheet");
    const auto listNotes = [&form](const Selection& company) {
        ScreenRequest notes;
        notes.code = company.code;
        notes.coName = company.name;
        form.run("fillMynotesGrid", notes);
    };
    connectGuarded(&form.selector(), &CompanySelector::selected, &form,
                   [&trees, listNotes](const Selection& company) {
                       if (trees.LblMynotes->text() != "All Notes") // the user goes through them one by one
                           listNotes(company);
                   });
    connectGuarded(&form.selector(), &CompanySelector::chosen, &form,
                   [&form, listNotes](const Selection& company) {
                       closePopups(form);
                       listNotes(company);
                   });
    trees.TreeView1->onChosen(&form, [&form](const QTreeWidgetItem* node) {
        if (!isFolder(node))
            closePopups(form);
    });
}

void setUpBooks(TMainForm& form)
{
    TreePanel& trees = form.trees();
    ScreenRequest tab;
    tab.options = {{"tree", given(trees.TvwMyBooks)}};
    form.run("MyBooksTree", tab);
    trees.setPageReady("MyBooksSheet");
    connectGuarded(&trees, &TreePanel::pageChosen, &form, [&form](const QString& page) {
        if (page == "MyBooksSheet")
            form.run("MyBookExecute", {});
    });
}

} // namespace

void setUpWorkspaceTabs(TMainForm& form)
{
    for (const auto& [button, routine] : buttons) {
        QAction* action = form.commands().action(button);
        if (!form.screens().contains(routine, {}))
            continue;
        form.commands().on(button, &form, [&form, action, routine = QString(routine)] {
            ScreenRequest request;
            request.options = {{"button", given(action)}};
            form.present(form.run(routine, request));
        });
    }
    if (form.screens().contains("makeMyNotesGrid"))
        setUpNotes(form);
    if (form.screens().contains("MyBooksTree"))
        setUpBooks(form);
}
