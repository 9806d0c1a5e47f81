#include "reports/printable.h"

#include "platform/grid/grid_document.h"

void keepGrids(PrintObjects& objects)
{
    for (Printable& item : objects.items) {
        if (const auto* grid = std::get_if<const GridDocument*>(&item.content)) {
            item.copy = std::make_shared<GridDocument>(**grid);
            item.content = item.copy.get();
        }
    }
}
