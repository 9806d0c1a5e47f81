#include "shell/trees/tree_panel.h"

#include "platform/controls/list_combo.h"
#include "platform/controls/named.h"
#include "platform/controls/nav_tree.h"
#include "platform/controls/tab_pages.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/icon.h"
#include "reports/navigation/tree_loader.h"
#include "shell/commands/commands.h"
#include "shell/trees/tree_search.h"

#include <QAbstractScrollArea>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QPushButton>
#include <QTabBar>
#include <QToolBar>
#include <QVBoxLayout>

namespace {

NavTree* makeTree(const char* name, TreePanel* panel, QMenu* menu = nullptr)
{
    auto* tree = new NavTree(panel);
    tree->setObjectName(name);
    loadTreePictures(*tree);
    if (menu) {
        tree->setContextMenuPolicy(Qt::CustomContextMenu);
        QObject::connect(tree, &QWidget::customContextMenuRequested, menu, [tree, menu](const QPoint& place) {
            menu->popup(tree->viewport()->mapToGlobal(place));
        });
    }
    return tree;
}

// Lists and lines above a tree, off its edges.
QWidget* above(const QList<QWidget*>& parts)
{
    auto* block = new QWidget;
    auto* layout = new QVBoxLayout(block);
    layout->setContentsMargins(6, 6, 6, 4);
    layout->setSpacing(6);
    for (QWidget* part : parts)
        layout->addWidget(part);
    return block;
}

} // namespace

TreePanel::TreePanel(Commands& commands, QWidget* parent)
    : QWidget(parent), PageControl1(named("PageControl1", new TabPages(this))),
      CmbTreeName(named("CmbTreeName", new ListCombo(this))), TreeView1(makeTree("TreeView1", this)),
      companySearch(new TreeSearch(*TreeView1, this)),
      TvwMyBooks(makeTree("TvwMyBooks", this, commands.menu("PopMenuBook"))),
      TvwScreener(makeTree("TvwScreener", this, commands.menu("PopupScreener"))),
      ZelvarTree(makeTree("ZelvarTree", this, commands.menu("PopupZelvar"))),
      ZelRefresh(named("ZelRefresh", new QPushButton("&Refresh", this))),
      transfertree(makeTree("transfertree", this)), Sector_TreeView(makeTree("Sector_TreeView", this)),
      tvPalvo(makeTree("tvPalvo", this)),
      tvCorporateAction(makeTree("tvCorporateAction", this, commands.menu("PopupZelvar"))),
      TvCustomScr(makeTree("TvCustomScr", this)), LblMynotes(named("LblMynotes", new QLabel(this))),
      ProfGrid_Mynotes(named("ProfGrid_Mynotes", new TProfGrid(this))), m_commands(commands)
{
    setObjectName("MainPanel");
    PageControl1->setRail(true);
    CmbTreeName->setToolTip("Tree");
    LblMynotes->setMargin(4);
    LblMynotes->setWordWrap(true); // a long name would widen all trees

    ZelRefresh->setEnabled(false);

    addPage("CompanySheet", "Company", "company", {above({CmbTreeName, companySearch}), TreeView1});
    addPage("MyBooksSheet", "MyBooks", "book", {commands.toolBar("ToolBar1"), TvwMyBooks});
    addPage("HistorySheet", "History", "calendar", {});
    addPage("MyNotesSheet", "MyNotes", "notes",
            {commands.toolBar("TlBarMynotes"), LblMynotes, ProfGrid_Mynotes});
    addPage("ScreenerSheet", "Screener", "screener", {TvwScreener});
    addPage("ZelvarSheet", " - QX News", "news", {ZelvarTree, ZelRefresh});
    addPage("transferSheet", "TransferPricer", "transfer-pricer", {transfertree});
    addPage("SectorSheet", "KIV", "commodity", {Sector_TreeView});
    addPage("tbsPalvo", "News Archives", "news", {tvPalvo});
    addPage("CorporateActionSheet", "- Corporate Events", "calendar", {tvCorporateAction});
    addPage("CustomScreenerSheet", "Custom Screener", "find", {TvCustomScr});
    for (const char* hidden : {"HistorySheet", "transferSheet", "SectorSheet", "tbsPalvo"})
        setPageVisible(hidden, false);
    for (const char* empty : {"MyBooksSheet", "HistorySheet", "MyNotesSheet", "ScreenerSheet", "ZelvarSheet",
                              "CorporateActionSheet", "CustomScreenerSheet"}) {
        const int tab = PageControl1->indexOf(page(empty));
        PageControl1->setTabEnabled(tab, false);
        PageControl1->setTabToolTip(tab, PageControl1->tabText(tab) + " (not available)");
    }

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(PageControl1);
    connect(PageControl1, &TabPages::chosen, this, [this] { emit pageChosen(currentPage()); });
}

void TreePanel::addPage(const QString& name, const QString& title, const QString& picture,
                        const QList<QWidget*>& content)
{
    auto* page = new QWidget;
    page->setObjectName(name);
    auto* layout = new QVBoxLayout(page);
    layout->setContentsMargins(6, 6, 6, 0);
    layout->setSpacing(6);
    for (QWidget* part : content)
        layout->addWidget(part);
    PageControl1->addTab(page, icon(picture), title);
    m_pages.insert(name, page);
}

QString TreePanel::currentPage() const
{
    const QWidget* page = PageControl1->currentWidget();
    return page ? page->objectName() : QString();
}

bool TreePanel::showPage(const QString& name)
{
    if (!isPageVisible(name) || !PageControl1->isTabEnabled(PageControl1->indexOf(page(name))))
        return false;
    PageControl1->setCurrentWidget(page(name));
    return true;
}

void TreePanel::setPageVisible(const QString& name, bool visible)
{
    QWidget* found = page(name);
    if (!found)
        return;
    const int tab = PageControl1->indexOf(found);
    const bool isShown = visible && !m_withheld.contains(name);
    if (PageControl1->isTabVisible(tab) == isShown)
        return;
    // What comes stands last, so that the others stay where they are. What goes stands first: the column of
    // tabs scrolls to its last one only while that is shown.
    const int place = isShown ? PageControl1->count() - 1 : 0;
    PageControl1->tabBar()->moveTab(tab, place);
    PageControl1->setTabVisible(place, isShown);
}

void TreePanel::withholdPage(const QString& name)
{
    m_withheld << name;
    setPageVisible(name, false);
}

void TreePanel::setPageReady(const QString& name)
{
    static const QHash<QString, QString> shortcuts = {
        {"MyBooksSheet", "MyBook"}, {"MyNotesSheet", "MyNotes"}, {"ScreenerSheet", "Screener"}};
    const int tab = PageControl1->indexOf(page(name));
    PageControl1->setTabEnabled(tab, true);
    PageControl1->setTabToolTip(tab, {});
    if (const QString command = shortcuts.value(name); !command.isEmpty()) {
        m_commands.on(command, this, [this, name] {
            if (!showPage(name))
                return;
            m_commands.action("TlBtnTreeView")->setChecked(true);
            emit pageChosen(name);
            page(name)->findChild<QAbstractScrollArea*>()->setFocus(); // its tree or grid
        });
    }
}

bool TreePanel::isPageVisible(const QString& name) const
{
    return page(name) && PageControl1->isTabVisible(PageControl1->indexOf(page(name)));
}
