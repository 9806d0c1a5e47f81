#include "reports/grid_window.h"

#include "platform/controls/link_label.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/guard.h"
#include "reports/desk.h"
#include "reports/grid_sorting.h"

#include <QPushButton>
#include <QVBoxLayout>

GridWindow::GridWindow(Desk& desk)
    : ReportWindow(desk), ProfGrid1(new TProfGrid(this)), pnlBottom(new OptionBar(this)),
      m_caption(new LinkLabel)
{
    ProfGrid1->setObjectName("ProfGrid1");
    pnlBottom->setObjectName("pnlBottom");
    m_caption->setObjectName("lblcaption");

    const GridScheme scheme = desk.gridScheme();
    ProfGrid1->setScheme(scheme);
    QPalette colours = palette();
    colours.setColor(QPalette::Window, scheme.fixed);
    colours.setColor(QPalette::WindowText, scheme.fixedText);
    setPalette(colours);
    setAutoFillBackground(true);
    QFont bold = scheme.font;
    bold.setBold(true);
    m_caption->setFont(bold);
    m_caption->setMargin(4);
    m_caption->setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
    m_caption->setToolTip("Select in the company list");

    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(0);
    lines->addWidget(m_caption);
    lines->addWidget(ProfGrid1, 1);
    lines->addWidget(pnlBottom);
    setFocusProxy(ProfGrid1);

    connectGuarded(m_caption, &LinkLabel::clicked, this, [this] {
        this->desk().SelectCompany({identity().module, identity().code, identity().coName});
    });
    connectGuarded(pnlBottom, &OptionBar::entered, this, [this] { act(m_go); });
    connectGuarded(ProfGrid1, &TProfGrid::menuRequested, this,
                   [this](TProfGrid* grid, int, int, const QPoint& position) {
                       this->desk().showGridMenu(grid, position);
                   });
    connectGuarded(ProfGrid1, &TProfGrid::cellActivated, this, [this](int column, int row) {
        const bool statistics = stats.row > 0 && row >= stats.row && row < stats.row + stats.count;
        if (m_open && !statistics)
            act([open = m_open, column, row] { return open(column, row); });
    });
    // Figures may be typed over to try something; captions and headings may not.
    connect(ProfGrid1, &TProfGrid::selectionChanged, this, [this] {
        const QPoint cell = ProfGrid1->currentCell();
        ProfGrid1->setEditable(cell.x() > 0 && cell.y() > 0);
    });
}

GridDocument& GridWindow::document()
{
    return ProfGrid1->document();
}

void GridWindow::setGo(std::function<ScreenResult()> go)
{
    m_go = std::move(go);
    if (pnlBottom->control("BtnGo"))
        return;
    auto* button = pnlBottom->add("BtnGo", new QPushButton("Go"));
    connectGuarded(button, &QPushButton::clicked, this, [this] { act(m_go); });
}

void GridWindow::setOpener(std::function<ScreenResult(int, int)> open, std::function<bool(int, int)> isLink)
{
    m_open = std::move(open);
    ProfGrid1->setLinkTest(std::move(isLink));
}

void GridWindow::act(const std::function<ScreenResult()>& action)
{
    if (!action)
        return;
    // The screen may fill this window anew, with handlers of its own, or close it.
    const std::function<ScreenResult()> running = action;
    Desk& desk = this->desk();
    ScreenResult result;
    {
        const BusyScope busy;
        result = running();
    }
    desk.present(result);
}

void GridWindow::keepView()
{
    m_view = document();
}

bool GridWindow::restoreView()
{
    if (m_view)
        ProfGrid1->setDocument(*m_view);
    return m_view.has_value();
}

void GridWindow::setIdentity(const ScreenRequest& request, const QString& currencyCaption)
{
    ReportWindow::setIdentity(request, currencyCaption);
    ProfGrid1->setSortOnDoubleClick(checkForSorting(request.hChild));
}

void GridWindow::showCaption(const QString& text)
{
    m_caption->setText(text);
}
