#include "reports/printable.h"

#include "platform/chart/chart_document.h"
#include "platform/grid/grid_document.h"
#include "platform/page/page_view.h"

namespace {

template <class Thing>
std::shared_ptr<const Thing> copyOf(const Thing& thing)
{
    return std::make_shared<Thing>(thing);
}

std::shared_ptr<const PageView> copyOf(const PageView& page)
{
    return page.copy();
}

} // namespace

void keepContent(PrintObjects& objects)
{
    for (Printable& item : objects.items) {
        std::visit(
            [&item](const auto* thing) {
                const auto copy = copyOf(*thing);
                item.content = copy.get();
                item.copy = copy;
            },
            item.content);
    }
}
