#pragma once

#include "workspace/notes/note.h"

#include <QWidget>

class QCheckBox;
class QLineEdit;
class QPlainTextEdit;
class QRadioButton;

// The fields of one note.
class NoteEdit : public QWidget
{
    Q_OBJECT

public:
    explicit NoteEdit(QWidget* parent = nullptr);

    void show(const Note& note);
    int noteId() const { return m_note.id; }
    bool isChanged() const;
    void save();
    // Offers to save what has changed. False: the user goes on writing, or it could not be saved.
    bool mayLeave();
    void forget() { show(m_note); } // what has changed

    QLineEdit* const subject;
    QPlainTextEdit* const MemoNotes;
    QCheckBox* const ChkBxImp;
    QRadioButton* const RdBtnSS;
    QRadioButton* const RdBtnRn;

private:
    Note edited() const;

    Note m_note; // as it is stored
};
