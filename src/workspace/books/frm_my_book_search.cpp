#include "workspace/books/frm_my_book_search.h"

#include "platform/grid/grid_document.h"
#include "workspace/books/book_store.h"

static GridDocument foundPages(const QString& text)
{
    GridDocument list = foundList({"Page", "Remark"}, {240, 245});
    if (text.isEmpty())
        return list;
    for (TRecordSet pages = findPages(text); !pages.Eof(); pages.MoveNext())
        list.appendRow({pages.FieldAsString(1), pages.FieldAsString(0), pages.FieldAsString(2).simplified()});
    return list;
}

TfrmMyBookSearch::TfrmMyBookSearch(QWidget* owner, QAction* button)
    : SearchWindow(owner, "Search My Books", foundPages, button)
{
}
