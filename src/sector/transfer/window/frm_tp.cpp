#include "sector/transfer/window/frm_tp.h"

#include "platform/controls/link_label.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/guard.h"
#include "reports/open_grid.h"
#include "reports/tools/filled_columns.h"
#include "sector/transfer/screen_links.h"
#include "sector/transfer/window/product_search.h"

#include <QToolButton>
#include <QVBoxLayout>

TFrmTP::TFrmTP(Desk& desk) : GridWindow(desk), m_search(pnlBottom->add("PnlSearch", new ProductSearch))
{
    connectGuarded(m_search, &ProductSearch::wanted, this, [this](const ScreenLink& search) {
        act([this, search] { return this->desk().run(search.routine, search.request); });
    });
    // Boxes can be ticked in any column; all else is for reading.
    connect(ProfGrid1, &TProfGrid::selectionChanged, this, [this] { ProfGrid1->setEditable(true); });
    showSearch(true);
    // There is no company to select by the caption.
    disconnect(captionBar(), nullptr, this, nullptr);
    captionBar()->setToolTip({});
    captionBar()->unsetCursor();
}

void TFrmTP::showSearch(bool shown)
{
    pnlBottom->showControls(shown ? QStringList{"PnlSearch"} : QStringList());
}

void TFrmTP::AlphaButtons()
{
    if (m_letters)
        return;
    m_letters = new QWidget;
    auto* line = new QHBoxLayout(m_letters);
    line->setContentsMargins(4, 2, 4, 2);
    line->setSpacing(1);
    const auto add = [this, line](const QString& name, const QString& letter) {
        auto* button = new QToolButton;
        button->setObjectName(name);
        button->setText(letter);
        button->setAutoRaise(true);
        line->addWidget(button);
        connectGuarded(button, &QToolButton::clicked, this, [this, letter] {
            act([this, letter] {
                const ScreenLink list =
                    identity().hChild == "PRODUCT LIST" ? productsOf(letter) : drugsOf(letter);
                return desk().run(list.routine, list.request);
            });
        });
    };
    add("tpbtnnumber", "1-9 ");
    for (char letter = 'A'; letter <= 'Z'; ++letter)
        add(QString("tpbtn") + letter, QString(letter));
    line->addStretch();
    static_cast<QVBoxLayout*>(layout())->insertWidget(1, m_letters);
}

void TFrmTP::setIdentity(const ScreenRequest& request)
{
    GridWindow::setIdentity(request);
    if (TPSeriesLetter.isEmpty())
        TPSeriesLetter = "A";
    const QString letter = request.options.value("letter", TPSeriesLetter).toString();
    const QString caption = " " + request.hParent + "  >>  " + request.hChild + "  >>  " + letter + " Series";
    setCaption(caption);
    setWindowTitle(QString(caption).replace(">>", "-"));
}

void TFrmTP::setClassification(const QString& name)
{
    setWindowTitle(request().module + " - " + name);
    setCaption(name);
}

std::optional<QList<Selection>> TFrmTP::tickedCompanies() const
{
    const GridDocument& grid = ProfGrid1->document();
    const int name = columnNow(grid, 1);
    QList<Selection> companies;
    QSet<QString> codes; // a company may both sell and buy a product
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
        const QString code = grid.rowData(row).key;
        if (!grid.isTicked(0, row) || code.isEmpty() || codes.contains(code))
            continue;
        codes << code;
        companies << Selection{"COMPANY", code, grid.text(name, row).trimmed()};
    }
    return companies;
}

bool TFrmTP::hasOwnWork() const
{
    return !tickedCompanies()->isEmpty();
}

TFrmTP* openLinked(const ScreenRequest& request, Desk& desk, GridDocument grid,
                   std::function<ScreenLink(const GridDocument&, const ScreenLink&)> choose)
{
    grid.setGridFormat({.readOnly = true});
    auto* window = openGrid<TFrmTP>(request, desk, std::move(grid));
    window->setOpener(
        [window, choose](int column, int row) {
            const GridDocument& shown = window->document();
            const QVariant value = shown.value(column, row);
            ScreenLink link = value.value<ScreenLink>();
            if (choose)
                link = choose(shown, link);
            return link.routine.isEmpty() ? ScreenResult::nothing()
                                          : window->desk().run(link.routine, link.request);
        },
        [window](int column, int row) {
            return window->document().value(column, row).canConvert<ScreenLink>();
        });
    return window;
}
