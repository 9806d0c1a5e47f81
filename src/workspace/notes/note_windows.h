#pragma once

#include <QWidget>

class NoteEdit;
class TProfGrid;
struct Note;
struct NotePlace;

// A window in front of the program in which a note is read and written. It belongs to a report window, or to
// the main window, and goes with it; what has changed is offered to be saved first.
class TFrmMyNotes : public QWidget
{
    Q_OBJECT

public:
    TFrmMyNotes(QWidget* owner, const Note& note);

    NoteEdit& edit() const { return *m_edit; }

    static bool closeAll(); // false: one of them stays
    static void closeDeleted(int noteId);

protected:
    explicit TFrmMyNotes(QWidget* owner);
    void open(int width, int height);
    void addAbove(QWidget* part);

    void closeEvent(QCloseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    NoteEdit* const m_edit;
};

// The notes of one screen, document or screener: a list, and below it the one that is chosen there.
class TFrmMyNotesMultiple : public TFrmMyNotes
{
    Q_OBJECT

public:
    TFrmMyNotesMultiple(QWidget* owner, const NotePlace& place);

    TProfGrid* const ProfGrid_Search;

private:
    void openSearchNote(int row);
};
