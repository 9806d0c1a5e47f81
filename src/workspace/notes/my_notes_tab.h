#pragma once

#include "core/database/record_set.h"
#include "reports/desk.h"

#include <QObject>

class QLabel;
class TProfGrid;
struct Note;
struct NotePlace;

// What the MyNotes tab of the main window lists, and what its buttons do. The grid belongs to the main
// window, which hands it over when it starts.
class MyNotesTab : public QObject
{
    Q_OBJECT

public:
    MyNotesTab(Desk& desk, TProfGrid& grid, QLabel& caption);

    void fillMynotesGrid(const QString& code, const QString& name); // notes of a company or group
    void showAll();
    void deleteSelected(); // once the user has confirmed it

    // The note and what it belongs to. Other notes are closed first; nothing opens while one of them stays.
    void openMyNote(int id);
    void writeNote(); // about the window in front
    void showNotesOfWindow();
    void search(QAction* button);

private:
    void fill(TRecordSet notes);
    void showSaved(int id);
    bool isOfAnother(const NotePlace& place) const;
    void noticeNotes();
    void writeRow(int row, const FieldReader& note);
    ScreenResult openPlaceOf(const Note& note);
    QWidget* owner() const;

    Desk& m_desk;
    TProfGrid& m_grid;
    QLabel& m_caption;
    QString m_code; // of the company or group whose notes are listed; empty: all are
};
