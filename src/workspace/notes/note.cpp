#include "workspace/notes/note.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "reports/report_window.h"
#include "workspace/documents/frm_empty_book.h"

namespace {

TRecordSet readList(const QString& condition, QList<Value> values,
                    bool latestFirst = g_Session.settings.newestYearFirst())
{
    const QString order = latestFirst ? " DESC" : "";
    values.prepend(g_UserId.toUpper());
    return g_Connection->select("SELECT SRNO, IMP, NOTEDATE, SUBJECT, CODETYPE, NOTETEXT FROM MYNOTES "
                                "WHERE UPPER(USERID) = ? " +
                                    condition + " ORDER BY NOTEDATE" + order + ", SRNO" + order,
                                values);
}

// The news that were kept for it. A search that the user has saved under the same name stays.
void deleteNewsOf(const Note& note)
{
    if (note.place.isNews())
        g_Connection->execute("DELETE FROM SAVEDNEWS WHERE UPPER(USERID) = ? AND UPPER(NEWSNAME) = ? AND "
                              "MODULEID = ? AND FORMYNOTES = 'T'",
                              {g_UserId.toUpper(), note.subject.toUpper(), note.place.code});
}

} // namespace

NotePlace NotePlace::nowhere()
{
    return {Random, g_PackageId};
}

NotePlace NotePlace::of(const ReportWindow* window)
{
    if (!window)
        return nowhere();
    if (window->traits().notes == WindowTraits::OfSavedScreener)
        return {Screener, window->caption().trimmed(), "SCREENER"};
    if (const auto* book = qobject_cast<const TFrmEmptyBook*>(window))
        return {Document, book->noteCode(), "MYBOOKS"};
    const ScreenRequest& shown = window->identity();
    if (window->traits().notes == WindowTraits::OfNews) {
        const std::optional<NewsToKeep> news = window->newsToKeep();
        return news ? NotePlace{News, shown.package, "News Archives", 0, news->item, news->keep} : nowhere();
    }
    const int savedPage = shown.module == "MY BOOKS" ? shown.subCode.toInt() : 0;
    // Corporate actions of a peer set have the codes of its companies; lists of notes go by its name.
    const Selection& entry = window->origin().entry;
    const bool isOfPeerset = shown.module == "CORPORATE ACTION" && entry.module == "PEERSET";
    const QString code = isOfPeerset ? entry.code : shown.code;
    return {shown.title(), code, savedPage > 0 ? "MYBOOKS" : "GENERAL", savedPage};
}

std::optional<Note> readNote(int id)
{
    const TRecordSet row =
        g_Connection->select("SELECT NOTETITLE, CODE, CODETYPE, BOOKSRNO, SUBJECT, NOTETEXT, NOTEDATE, IMP, "
                             "NEWSSRNO FROM MYNOTES WHERE UPPER(USERID) = ? AND SRNO = ?",
                             {g_UserId.toUpper(), id});
    if (row.Eof())
        return std::nullopt;
    return Note{.id = id,
                .place = {row.FieldAsString(0).trimmed(), row.FieldAsString(1).trimmed(),
                          row.FieldAsString(2).trimmed(), row.FieldAsInteger(3), row.FieldAsInteger(8)},
                .subject = row.FieldAsString(4).trimmed(),
                .text = row.FieldAsString(5).trimmed(),
                .date = row.FieldAsDate(6),
                .isImportant = row.FieldAsString(7) == "T"};
}

int saveNote(const Note& note)
{
    const NotePlace& place = note.place;
    const QString text = QString(note.text).replace('\n', "\r\n"); // as other programs end lines
    const QList<Value> values = {place.code,     place.kind,   place.title, place.savedPage,
                                 place.newsItem, note.subject, text,        note.isImportant ? "T" : "F"};
    int id = note.id;
    Transaction save(*g_Connection);
    if (id > 0) {
        if (const std::optional<Note> before = readNote(id); before && !place.isNews())
            deleteNewsOf(*before);
        const int changed = g_Connection->execute(
            "UPDATE MYNOTES SET CODE = ?, CODETYPE = ?, NOTETITLE = ?, BOOKSRNO = ?, "
            "NEWSSRNO = ?, SUBJECT = ?, NOTETEXT = ?, IMP = ? WHERE UPPER(USERID) = ? AND SRNO = ?",
            values + QList<Value>{g_UserId.toUpper(), id});
        if (changed == 0)
            throw std::runtime_error("The note has been deleted meanwhile.");
    } else {
        if (place.keepNews)
            place.keepNews(note.subject);
        g_Connection->execute(
            "INSERT INTO MYNOTES (CODE, CODETYPE, NOTETITLE, BOOKSRNO, NEWSSRNO, SUBJECT, NOTETEXT, "
            "IMP, USERID, NOTEDATE) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
            values + QList<Value>{g_UserId, today()});
        id = int(g_Connection->selectValue("SELECT MAX(SRNO) FROM MYNOTES WHERE USERID = ?", {g_UserId})
                     .toInteger());
    }
    save.commit();
    emit noteChanges().saved(id);
    return id;
}

void deleteNote(const Note& note)
{
    Transaction save(*g_Connection);
    g_Connection->execute("DELETE FROM MYNOTES WHERE UPPER(USERID) = ? AND SRNO = ?",
                          {g_UserId.toUpper(), note.id});
    deleteNewsOf(note);
    save.commit();
    emit noteChanges().deleted(note.id);
}

TRecordSet notesOfCode(const QString& code)
{
    // Those of no company carry the package as their code.
    return readList("AND UPPER(CODE) = ? AND UPPER(NOTETITLE) NOT IN (?, ?)",
                    {code.trimmed().toUpper(), NotePlace::Random, NotePlace::News});
}

TRecordSet allNotes()
{
    return readList({}, {});
}

TRecordSet notesWith(const QString& text)
{
    return readList("AND (SUBJECT CONTAINING ? OR NOTETEXT CONTAINING ?)", {text, text});
}

TRecordSet noteRow(int id)
{
    return readList("AND SRNO = ?", {id});
}

TRecordSet notesAt(const NotePlace& place)
{
    const QList<Value> values = {place.title.toUpper()};
    if (place.title == NotePlace::Screener)
        return readList("AND UPPER(NOTETITLE) = ?", values, true);
    if (place.isNews())
        return readList("AND UPPER(NOTETITLE) = ? AND CODE = ? AND NEWSSRNO = ?",
                        values + QList<Value>{place.code, place.newsItem}, true);
    if (place.title == NotePlace::Document)
        return readList("AND UPPER(NOTETITLE) = ? AND UPPER(CODE) = ?",
                        values + QList<Value>{place.code.toUpper()}, true);
    return readList("AND TRIM(UPPER(NOTETITLE)) LIKE ? ESCAPE '\\' AND COALESCE(BOOKSRNO, 0) = ?",
                    {ScreenRequest::titleUnderAnyName(place.title), place.savedPage}, true);
}

NoteChanges& noteChanges()
{
    static NoteChanges changes;
    return changes;
}
