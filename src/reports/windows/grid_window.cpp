#include "reports/windows/grid_window.h"

#include "platform/controls/link_label.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/guard.h"
#include "reports/grid_sorting.h"
#include "reports/tools/market_shares.h"
#include "reports/window_money.h"

#include <QPushButton>
#include <QVBoxLayout>

GridWindow::GridWindow(Desk& desk)
    : ReportWindow(desk), ProfGrid1(makeGrid("ProfGrid1")), pnlBottom(new OptionBar(this))
{
    pnlBottom->setObjectName("pnlBottom");
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(0);
    lines->addWidget(captionBar());
    lines->addWidget(ProfGrid1, 1);
    lines->addWidget(pnlBottom);
    setFocusProxy(ProfGrid1);

    connectGuarded(pnlBottom, &OptionBar::entered, this, [this] { readFurther(m_gos.value(nextGo())); });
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

void GridWindow::setGo(std::function<ScreenResult()> go, const QString& button)
{
    QWidget* place = pnlBottom->control(button);
    if (!place) {
        auto* made = pnlBottom->add(button, new QPushButton("Go"));
        connectGuarded(made, &QPushButton::clicked, this, [this, made] { readFurther(m_gos.value(made)); });
        place = made;
    }
    m_gos.insert(place, std::move(go));
}

// Behind the control that has the focus. A Go that isn't shown is the only one.
QWidget* GridWindow::nextGo() const
{
    QWidget* next = nullptr;
    const QStringList shown = pnlBottom->shownControls();
    for (auto name = shown.crbegin(); name != shown.crend(); ++name) {
        QWidget* control = pnlBottom->control(*name);
        if (m_gos.contains(control))
            next = control;
        if (next && control == pnlBottom->focusWidget())
            break;
    }
    return next ? next : m_gos.keys().value(0);
}

void GridWindow::keepView()
{
    m_view = document();
    m_figures.clear();
}

bool GridWindow::restoreView()
{
    if (!m_view)
        return false;
    ProfGrid1->setDocument(*m_view);
    showMoneyIn(*this, moneyOf(*this)); // which may have changed since
    return true;
}

void GridWindow::showFigures(const QString& choice)
{
    m_figures = choice;
    if (isOlder()) // the view that is kept has lost what was typed, and Go leads to newer data everywhere
        return act([this] { return readAnew(); });
    restoreView();
    if (choice != FigureChoices.last())
        return;
    showMarketShares(document());
    if (document().baseText(0, 0) == MoneyView().caption())
        document().setText(0, 0, choice); // which is neither rupees nor crores
    if (!staysInRupees() && !hasMoney(document()))
        setMoney({});
}

ScreenResult GridWindow::readAnew()
{
    const QString figures = m_figures;
    const ScreenResult result = ReportWindow::readAnew();
    auto* choices = findChild<ListCombo*>("scbCombo2");
    if (result.window() == this && m_view && choices && !figures.isEmpty() && choices->selectText(figures))
        showFigures(figures);
    return result;
}

std::function<void()> GridWindow::wayBack()
{
    return [this, goBack = ReportWindow::wayBack(), view = m_view, figures = m_figures] {
        goBack();
        m_view = view;
        m_figures = figures;
    };
}

bool GridWindow::followMoney(const MoneyView& money)
{
    // What is shown instead of a kept view may be no money; the view follows when it comes back.
    return ReportWindow::followMoney(money) || m_view;
}

void GridWindow::changeColours(const std::function<QColor(const QColor&)>& change)
{
    if (m_view)
        m_view->changeColours(change);
    ReportWindow::changeColours(change);
}

void GridWindow::setIdentity(const ScreenRequest& request)
{
    ReportWindow::setIdentity(request);
    ProfGrid1->setSortOnDoubleClick(checkForSorting(request));
}
