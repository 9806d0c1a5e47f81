/*
 * Times opening, painting and closing two reports in two ways. Report sends the request text
 * through the desk, while Saved first stores a dump of the same report as a page and reopens that
 * page by its number. Both end in showAndClose, so they differ only in how the window is made.
 */
#include "core/session/session.h"
#include "support/routing_desk.h"
#include "workspace/books/book_store.h"
#include "workspace/books/saved_screen.h"

#include "measure_screens.h"

// A saved report opens as fast as the report itself. What counts is the ratio of one run.

namespace {

const char* const reports[] = {
    "COMPANY|FINANCE|BALANCE SHEET|6|Company|FINANCE|BALANCE SHEET",
    "COMPANY|SHARE PRICE|SHARE PRICE DATA|6|Company|SHARE PRICE|SHARE PRICE DATA",
};

void showAndClose(ReportWindow* window, Desk& desk)
{
    window->resize(1000, 800);
    desk.present(ScreenResult::window(window));
    QCoreApplication::processEvents();
    delete window;
}

void Report(benchmark::State& state)
{
    RoutingDesk desk;
    for (auto _ : state)
        showAndClose(desk.open(QString(reports[state.range(0)])).window(), desk);
}

void Saved(benchmark::State& state)
{
    RoutingDesk desk;
    ReportWindow* report = desk.open(QString(reports[state.range(0)])).window();
    addPage("Page", DumpScreenData(*report).value(), {});
    delete report;
    // The page just added is taken to be the one with the highest SRNO, so this must directly
    // follow addPage.
    const int page = int(g_Connection->selectValue("SELECT MAX(SRNO) FROM SCREENDATA_MYBOOKS").toInteger());
    for (auto _ : state)
        showAndClose(openVordaScreen(page, desk).window(), desk);
    deletePage(QString::number(page));
}

BENCHMARK(Report)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(Saved)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

} // namespace

int main(int argc, char** argv)
{
    return measureScreens(argc, argv);
}
