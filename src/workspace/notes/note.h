#pragma once

#include "core/database/record_set.h"

#include <QObject>

#include <functional>

class ReportWindow;

// What a note belongs to.
struct NotePlace
{
    QString title;            // the title of a report window, or one of the kinds below
    QString code;             // by which lists find it: of the company, the path, the screener's name
    QString kind = "GENERAL"; // as the list of notes names it
    int savedPage = 0;        // of My Books; 0: none
    int newsItem = 0;         // number of the one that is read
    std::function<void(const QString& name)> keepNews = {}; // for a new note

    static constexpr const char* Random = "RANDOM_NOTE"; // to nothing
    static constexpr const char* Document = "MYBOOKS_NOTE";
    static constexpr const char* Screener = "SCREENER_NOTE";
    static constexpr const char* News = "NEWS_NOTE";

    static NotePlace nowhere();
    static NotePlace of(const ReportWindow* window); // without a window: nowhere

    bool isRandom() const { return title == Random; }
    bool isNews() const { return title.compare(News, Qt::CaseInsensitive) == 0; }
};

struct Note
{
    int id = 0; // 0: not saved yet
    NotePlace place;
    QString subject = {};
    QString text = {};
    QDate date = {};
    bool isImportant = false;
};

// The user's notes. What the database refuses throws.
std::optional<Note> readNote(int id);
int saveNote(const Note& note);    // its id
void deleteNote(const Note& note); // with the page of news that was kept for it

// Lists have the columns SRNO, IMP, NOTEDATE, SUBJECT, CODETYPE and NOTETEXT, in the user's order of years.
TRecordSet notesOfCode(const QString& code);
TRecordSet allNotes();
TRecordSet notesWith(const QString& text); // in subject or note
TRecordSet noteRow(int id);
TRecordSet notesAt(const NotePlace& place); // the latest first

class NoteChanges : public QObject
{
    Q_OBJECT

signals:
    void saved(int id);
    void deleted(int id);
};
NoteChanges& noteChanges();
