#include "workspace/notes/note_edit.h"

#include "platform/controls/named.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"

#include <QCheckBox>
#include <QPlainTextEdit>
#include <QRadioButton>

NoteEdit::NoteEdit(QWidget* parent)
    : QWidget(parent), subject(named("subject", new QLineEdit)),
      MemoNotes(named("MemoNotes", new QPlainTextEdit)),
      ChkBxImp(named("ChkBxImp", new QCheckBox("&Mark as Important"))),
      RdBtnSS(named("RdBtnSS", new QRadioButton("Screen S&pecific"))),
      RdBtnRn(named("RdBtnRn", new QRadioButton("&Random Note")))
{
    subject->setPlaceholderText("Subject");
    MemoNotes->setTabChangesFocus(true);
    auto* kinds = new QHBoxLayout;
    kinds->addWidget(RdBtnSS);
    kinds->addWidget(RdBtnRn);
    kinds->addStretch();
    kinds->addWidget(ChkBxImp);
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->addWidget(subject);
    lines->addWidget(MemoNotes, 1);
    lines->addLayout(kinds);
    setFocusProxy(subject);
}

void NoteEdit::show(const Note& note)
{
    m_note = note;
    const bool isNews = note.place.isNews();
    subject->setMaxLength(isNews ? 255 : 500);    // that the database takes
    subject->setEnabled(!isNews || note.id == 0); // the news are kept under it
    subject->setText(note.subject);
    MemoNotes->setPlainText(note.text);
    m_note.text = MemoNotes->toPlainText().trimmed(); // how its lines ended is no change
    ChkBxImp->setChecked(note.isImportant);
    RdBtnSS->setEnabled(!note.place.isRandom());
    (note.place.isRandom() ? RdBtnRn : RdBtnSS)->setChecked(true);
}

Note NoteEdit::edited() const
{
    Note note = m_note;
    note.subject = subject->text().trimmed();
    note.text = MemoNotes->toPlainText().trimmed();
    note.isImportant = ChkBxImp->isChecked();
    if (RdBtnRn->isChecked() && !note.place.isRandom())
        note.place = NotePlace::nowhere();
    return note;
}

bool NoteEdit::isChanged() const
{
    const Note now = edited();
    return now.subject != m_note.subject || now.text != m_note.text ||
           now.isImportant != m_note.isImportant || now.place.title != m_note.place.title;
}

void NoteEdit::save()
{
    Note note = edited();
    if (note.subject.isEmpty() && note.text.isEmpty())
        throw std::runtime_error("The note is empty.");
    if (note.subject.isEmpty() && note.place.isNews())
        throw std::runtime_error("A note on news needs a subject.");
    note.id = saveNote(note);
    show(note);
}

bool NoteEdit::mayLeave()
{
    if (!isChanged())
        return true;
    const auto answer =
        Messages::show("The note has changed. Do you wish to save it?", {}, Messages::Question,
                       QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel);
    return answer == QMessageBox::No || (answer == QMessageBox::Yes && runGuarded([this] { save(); }));
}
