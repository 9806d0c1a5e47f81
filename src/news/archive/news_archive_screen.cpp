#include "core/session/session.h"
#include "news/archive/frm_palvo.h"
#include "news/archive/news_filter_page.h"
#include "news/archive/news_output.h"
#include "news/archive/saved_news.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

namespace {

DateRange daysOf(const QString& period)
{
    const QList<NewsPeriod> periods = newsPeriods();
    const auto found = std::ranges::find(periods, period, &NewsPeriod::caption);
    return found == periods.end() ? DateRange() : found->days;
}

// The window of the news archive, which stays the same. Options: "from" and "to" search these days, "period"
// alone some that end with the latest news, of one "publication" or of all, into a page with the "caption",
// and only what fits the "choices", each a catalogue and one of its entries; "saved" runs a search that the
// user has kept; "research" lists reports of a kind.
ScreenResult OpenPalvoWindow(const ScreenRequest& asked, Desk& desk)
{
    const QVariantMap& options = asked.options;
    auto* window = desk.firstWindow<TPalvoForm>();
    if (!window) {
        ScreenRequest request;
        request.module = request.hParent = request.dParent = "NEWS ARCHIVES";
        request.hChild = request.dChild = request.coName = "NEWS Archives";
        request.package = "2";
        window = new TPalvoForm(desk);
        window->setIdentity(request);
        window->setProperty("tabText", request.dChild);
        window->setWindowTitle(request.dChild);
        window->setCaption(request.dChild);
    }
    if (options.contains("ask")) {
        desk.present(ScreenResult::window(window));
        window->openSaved(options.value("ask").toString());
    } else if (options.contains("research")) {
        window->showResearch(options.value("research").toString());
    } else if (const SavedNews saved = loadSavedNews(options.value("saved").toString());
               !saved.name.isEmpty()) {
        window->search(saved.filters, saved.name);
    } else if (options.contains("from") || options.contains("period")) {
        NewsFilters filters;
        filters.period = options.value("period").toString();
        filters.days = options.contains("from")
                           ? DateRange{options.value("from").toDate(), options.value("to").toDate()}
                           : daysOf(filters.period);
        if (const QString publication = options.value("publication").toString(); !publication.isEmpty())
            filters.choices = {{"Publication", publication}};
        for (const QVariant& choice : options.value("choices").toList())
            filters.choices << NewsChoice{choice.toStringList().value(0), choice.toStringList().value(1)};
        window->search(filters, options.value("caption").toString());
    }
    return ScreenResult::window(window);
}

// The news that a note has kept: the request names them and their package.
ScreenResult LoadSavedNews(const ScreenRequest& request, Desk& desk)
{
    const SavedNews news = loadNewsOfNote(request.hChild, request.package);
    if (news.name.isEmpty())
        return ScreenResult::noData();
    const bool isNew = g_PackageId != "2";
    desk.showPackage("2");
    const ScreenResult archive = OpenPalvoWindow({}, desk);
    auto* window = static_cast<TPalvoForm*>(archive.window());
    if (isNew)
        window->output->cancel(); // what the archive begins with would cover them
    window->filters->setFilters(news.filters);
    window->output->show(news);
    return archive;
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("OpenPalvoWindow", OpenPalvoWindow);
    registry.add("LoadSavedNews", LoadSavedNews);
});

} // namespace
