#include "shell/main_form.h"

#include "core/session/session.h"
#include "platform/controls/mdi_area.h"
#include "platform/controls/nav_tree.h"
#include "platform/grid/prof_grid.h"
#include "reports/screen_registry.h"
#include "shell/commands.h"
#include "shell/company_group.h"
#include "shell/company_selector.h"
#include "shell/company_tree.h"
#include "shell/main_status_bar.h"
#include "shell/screen_router.h"
#include "shell/tree_panel.h"
#include "shell/window_menu.h"

#include <QCloseEvent>
#include <QMenu>
#include <QMenuBar>
#include <QSplitter>
#include <QToolBar>

TMainForm::TMainForm(const ScreenRegistry& screens)
    : m_screens(screens), m_commands(new Commands(this)), m_area(new MdiArea(this)),
      m_trees(new TreePanel(*m_commands, this)), m_selector(new CompanySelector(*m_commands, this)),
      m_companyTree(new CompanyTree(*this, *m_trees->TreeView1, *m_trees->CmbTreeName, this)),
      m_statusBar(new MainStatusBar(*m_commands, this))
{
    MainForm = this;
    setUpWindow();
    setUpCommands();
    new WindowMenu(*m_commands, *m_area, this);
    runGuarded([this] { setUpNavigation(); });
}

TMainForm::~TMainForm()
{
    m_area->disconnect(this);
    MainForm = nullptr;
}

void TMainForm::setUpWindow()
{
    setObjectName("TMainForm");
    setWindowTitle(g_MsgCaption);

    auto* parts = new QSplitter(this);
    parts->addWidget(m_trees);
    parts->addWidget(m_area);
    parts->setStretchFactor(1, 1);
    parts->setCollapsible(0, false);
    parts->setSizes({320, 1280});
    setCentralWidget(parts);

    addToolBar(m_commands->toolBar("ToolBar2"));
    addToolBarBreak();
    addToolBar(m_commands->toolBar("TlBrfeatures"));
    setStatusBar(m_statusBar);
    setContextMenuPolicy(Qt::NoContextMenu);

    connect(m_area, &MdiArea::activated, this, [](QWidget* window) {
        if (auto* report = qobject_cast<ReportWindow*>(window))
            runGuarded([report] { report->activated(); });
    });
}

void TMainForm::setUpCommands()
{
    QAction* treeView = m_commands->action("TlBtnTreeView");
    treeView->setEnabled(true);
    treeView->setChecked(true);
    connect(treeView, &QAction::toggled, m_trees, &QWidget::setVisible);
    m_commands->on("TreeView", treeView, [treeView] { treeView->toggle(); });
    for (const char* name : {"Exit1", "Quit"})
        m_commands->on(name, this, [this] { close(); });
}

void TMainForm::setUpNavigation()
{
    const auto step = [this](int delta) {
        if (g_PackageId != "2")
            m_area->step(delta);
    };
    m_commands->on("TlBtnHist_Prev", this, [step] { step(-1); });
    m_commands->on("TlBtnHist_Next", this, [step] { step(1); });

    m_selector->fillModuleCombo(g_PackageId);
    m_companyTree->loadDefault();
    SelectCompany(firstCompany());
}

void TMainForm::closeEvent(QCloseEvent* event)
{
    event->ignore();
    for (const auto& question : m_questions) {
        if (!question())
            return;
    }
    if (!m_area->closeAll())
        return;
    for (const auto& cleanUp : m_cleanUps)
        runGuarded(cleanUp);
    event->accept();
}

void TMainForm::show(ReportWindow* window)
{
    m_area->add(window);
}

void TMainForm::bringToFront(ReportWindow* window)
{
    m_area->bringToFront(window);
}

ReportWindow* TMainForm::activeWindow() const
{
    return qobject_cast<ReportWindow*>(m_area->activeWindow());
}

QList<ReportWindow*> TMainForm::windows() const
{
    QList<ReportWindow*> list;
    for (QWidget* window : m_area->windows()) {
        if (auto* report = qobject_cast<ReportWindow*>(window))
            list << report;
    }
    return list;
}

ScreenResult TMainForm::open(const ScreenRequest& request)
{
    return ShowScreen(request, *this);
}

Selection TMainForm::selection() const
{
    return m_selector->selection();
}

void TMainForm::SelectCompany(const Selection& company)
{
    m_selector->SelectCompany(company);
}

void TMainForm::SelectCompanies(const QString& module, const QStringList& names, const QStringList& codes)
{
    m_selector->SelectCompanies(module, names, codes);
}

void TMainForm::setDefaultComboMode(const QString& module)
{
    m_selector->setDefaultComboMode(module);
}

QString TMainForm::treeCaption() const
{
    const QTreeWidgetItem* node = m_trees->TreeView1->currentItem();
    return node ? node->text(0) : QString();
}

void TMainForm::selectTreeNode(const QString& module, const QString& parent, const QString& node)
{
    m_companyTree->setTreeView(module, parent, node);
}

void TMainForm::showStatus(const QString& text)
{
    m_statusBar->showMessage(text);
}

void TMainForm::showGridMenu(TProfGrid*, const QPoint& globalPos)
{
    m_commands->menu("mainPopupmenu")->popup(globalPos);
}

GridScheme TMainForm::gridScheme() const
{
    return {};
}
