#include "workspace/notes/frm_mynotes_search.h"

#include "platform/grid/grid_document.h"
#include "platform/text/date_format.h"
#include "platform/windows/guard.h"
#include "workspace/notes/note.h"

GridDocument foundNotes(TRecordSet notes)
{
    GridDocument list = foundList({"Date", "Subject", "Note"}, {80, 180, 225});
    for (; !notes.Eof(); notes.MoveNext())
        list.appendRow({notes.FieldByNameAsString("SRNO"),
                        formatDate(notes.FieldByNameAsDate("NOTEDATE"), u"dd/MM/yyyy"),
                        notes.FieldByNameAsString("SUBJECT").trimmed(),
                        notes.FieldByNameAsString("NOTETEXT").simplified().left(25) + "..."});
    return list;
}

TfrmMynotesSearch::TfrmMynotesSearch(QWidget* owner, QAction* button)
    : SearchWindow(
          owner, "Search My Notes",
          [](const QString& text) { return foundNotes(text.isEmpty() ? TRecordSet() : notesWith(text)); },
          button)
{
    connectGuarded(&noteChanges(), &NoteChanges::deleted, this,
                   [this](int id) { removeKey(*ProfGrid_Search, id); });
}
