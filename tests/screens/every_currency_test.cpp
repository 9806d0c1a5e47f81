#include "core/currency/currencies.h"
#include "platform/chart/chart_view.h"
#include "platform/grid/grid_formula.h"
#include "platform/grid/prof_grid.h"
#include "reports/window_money.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "support/opened_urls.h"
#include "support/print_text.h"
#include "tree_screens.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {

const QString Paisa = "Paisa";

// Worth 0.01 rupee in every month, so that each figure in it is a hundred times as large.
MoneyView makePaisa(TFIBXConnection& database)
{
    QList<CurrencyRate> rates = rateMonths();
    for (CurrencyRate& month : rates)
        month.rate = 0.01;
    return loadMoneyView(database, saveCurrency(database, g_UserId, {}, Paisa, rates), "Cr.");
}

struct Text
{
    QString place;
    QString text;
    bool isCaption = true; // data may tell of rupees: headlines, units of products
    bool isOfChart = false;
};

QList<Text> textsOf(const ReportWindow& window)
{
    QList<Text> texts{{"title", window.windowTitle()}};
    for (const TProfGrid* grid : window.grids()) {
        const GridDocument& cells = grid->document();
        for (int row = 0; row < cells.rowCount(); ++row) {
            for (int column = 0; column < cells.colCount(); ++column)
                texts << Text{cellName(column, row), cells.text(column, row), cells.isFixed(column, row)};
        }
    }
    for (const ChartView* view : window.findChildren<ChartView*>()) {
        const ChartDocument& chart = view->document();
        texts << Text{"chart", chart.subtitle, true, true};
        for (const ChartPane& pane : chart.panes)
            texts << Text{"axis", pane.left.title + pane.left.unit + pane.right.title + pane.right.unit, true,
                          true};
        for (const ChartSeries& series : chart.series) {
            if (!series.points.empty())
                texts << Text{series.name, QString::number(series.points.back().y, 'f', 2), false};
        }
    }
    return texts;
}

// How many times as large the figures in a text are; 0 when they, or the words beside them, have changed
// otherwise.
int factorOf(const QString& rupees, QString paisa)
{
    static const QRegularExpression number("-?\\d[\\d,]*(\\.\\d+)?");
    paisa.replace(Paisa, "Rs.");
    if (paisa == rupees)
        return 1;
    if (QString(paisa).remove(number) != QString(rupees).remove(number))
        return 0;
    QRegularExpressionMatchIterator before = number.globalMatch(rupees), now = number.globalMatch(paisa);
    int factor = 1;
    while (before.hasNext() && now.hasNext()) {
        const double stored = before.next().captured().remove(',').toDouble();
        const double shown = now.next().captured().remove(',').toDouble();
        if (shown == stored)
            continue;
        factor = 100;
        if (std::abs(shown - 100 * stored) > 0.51 + std::abs(stored) / 1000) // which was rounded
            return 0;
    }
    return factor;
}

bool namesRupees(const Text& shown)
{
    static const QRegularExpression rupees("\\bRs\\b");
    return shown.isCaption && shown.text.contains(rupees);
}

// What a window shows in rupees and in paisa.
void expectNamed(const ReportWindow& window, const QList<Text>& rupees, const QList<Text>& paisa)
{
    ASSERT_EQ(rupees.size(), paisa.size());
    bool isConverted = false;
    for (int i = 0; i < rupees.size(); ++i) {
        const int factor = factorOf(rupees[i].text, paisa[i].text);
        EXPECT_NE(factor, 0)
            << (rupees[i].place + ": " + rupees[i].text + " became " + paisa[i].text).toStdString();
        isConverted = isConverted || factor == 100;
    }
    const QString named = window.money() ? window.money()->label() : QString();
    EXPECT_EQ(paisa.first().text.contains(Paisa), isConverted) << paisa.first().text.toStdString();
    EXPECT_EQ(named == Paisa, isConverted);
    for (const Text& shown : paisa) {
        if (isConverted && !shown.isOfChart) // whose prices stay in rupees
            EXPECT_FALSE(namesRupees(shown)) << (shown.place + ": " + shown.text).toStdString();
        else
            EXPECT_FALSE(shown.text.contains(Paisa)) << (shown.place + ": " + shown.text).toStdString();
    }
    // Indices and changes keep the captions of their figures, and each figure of a commodity has its own
    // unit.
    const QString corner = paisa.value(1).text;
    const bool isMoney = g_PackageId == "1" && !corner.contains(" = 100") && !corner.contains('%');
    const bool isInRupees = !isConverted && std::any_of(paisa.begin(), paisa.end(), namesRupees);
    EXPECT_TRUE(!isMoney || !isInRupees || named == "Rs.") << "the status bar isn't told";
}

void expectSame(const QList<Text>& expected, const QList<Text>& shown, const char* when)
{
    ASSERT_EQ(expected.size(), shown.size()) << when;
    for (int i = 0; i < expected.size(); ++i)
        EXPECT_EQ(expected[i].text, shown[i].text) << shown[i].place.toStdString() << " " << when;
}

class EveryCurrency : public testing::Test
{
protected:
    EveryCurrency()
    {
        g_Session.settings = {};
        rupees = moneyFor({});
        paisa = makePaisa(session.connection());
    }

    // As a user of that currency finds it.
    std::unique_ptr<ReportWindow> open(const ScreenRequest& request, const MoneyView& money, const View& view)
    {
        g_Session.settings = {};
        g_CurrCode = money.currency();
        const Selection entry = entryFor(request, {"COMPANY", company, "Company " + company});
        const ScreenResult result = openFor(entry, request, desk);
        if (result.window()) {
            desk.present(result);
            show(*result.window(), view);
        }
        return std::unique_ptr<ReportWindow>(result.window());
    }

    // Gives the number of windows.
    int lookAt(const ScreenRequest& request)
    {
        std::unique_ptr<ReportWindow> window;
        for (const char* code : {"6", "11"}) { // some reports are of banks only
            company = code;
            if ((window = open(request, rupees, {})))
                break;
        }
        const QList<View> views = window ? viewsOf(*window) : QList<View>();
        window.reset();
        for (const View& view : views) {
            SCOPED_TRACE((request.module + " > " + request.hParent + " > " + request.hChild + " " +
                          view.list + " " + QString::number(view.entry))
                             .toStdString());
            window = open(request, rupees, view);
            const QList<Text> inRupees = textsOf(*window);
            changeMoney(*window, paisa);
            const QList<Text> changed = textsOf(*window);
            show(*window, view);
            const QList<Text> gone = textsOf(*window);
            changeMoney(*window, rupees);
            expectSame(inRupees, textsOf(*window), "when it is changed back");
            window.reset();
            window = open(request, paisa, view);
            const QList<Text> inPaisa = textsOf(*window);
            expectNamed(*window, inRupees, inPaisa);
            expectSame(inPaisa, changed, "when it is changed");
            expectSame(inPaisa, gone, "after Go");
            window.reset(); // else it would be found again
        }
        return int(views.size());
    }

    TestSession session;
    RoutingDesk desk;
    const FakeMessages messages;
    const OpenedUrls browser;
    MoneyView rupees;
    MoneyView paisa;
    QString company;
};

} // namespace

TEST_F(EveryCurrency, IsNamedWhereItIsShownAndNowhereElse)
{
    int views = 0;
    for (const ScreenRequest& request : screensOfTree(desk))
        views += lookAt(request);
    EXPECT_GT(views, 200);
}

TEST_F(EveryCurrency, IsNamedInSectors)
{
    g_PackageId = "8";
    int views = 0;
    for (const ScreenRequest& request : screensOfSectors(desk))
        views += lookAt(request);
    EXPECT_GT(views, 30);
}

TEST_F(EveryCurrency, IsNamedInTransferPricing)
{
    g_PackageId = "7";
    int views = 0;
    for (const ScreenRequest& request : screensOfTransferPricing(desk))
        views += lookAt(request);
    EXPECT_GT(views, 10);
}
