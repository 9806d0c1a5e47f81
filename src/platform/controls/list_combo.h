#pragma once

#include <QComboBox>

class QListView;

// A drop-down list whose entries have codes. Nothing that code does emits chosen(); the mouse wheel changes
// nothing. With free text the text may be no entry at all, and Enter or Down opens the list.
class ListCombo : public QComboBox
{
    Q_OBJECT

public:
    explicit ListCombo(QWidget* parent = nullptr);

    void setFreeText(bool free);

    void setEntries(const QStringList& texts,
                    const QStringList& codes = {}); // nothing selected, free text kept
    void setPictures(const QList<QIcon>& pictures); // beside the entries, until these change
    void addEntry(const QString& text, const QString& code = {});
    void removeEntry(const QString& text); // nothing when it is missing
    QStringList texts() const;
    const QStringList& codes() const { return m_codes; }

    int indexOf(const QString& text) const; // without regard to case; -1: none
    // Two entries may have one code: a company's former name, and today's below it. The one with this text,
    // else the last with the code; -1: none.
    int indexOf(const QString& text, const QString& code) const;
    int index() const; // of the text shown; -1: it is no entry
    QString code() const { return m_codes.value(index()); }

    bool selectText(const QString& text); // false and nothing selected when there is no such entry
    bool selectCode(const QString& code);
    bool selectEntry(const QString& text, const QString& code);
    void setText(const QString& text); // free text; an entry or not

    void showPopup() override;
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

signals:
    void chosen(int index);           // by the user
    void opening();                   // the list is about to show: time to fill it
    void edited(const QString& text); // typed by the user

protected:
    void initStyleOption(QStyleOptionComboBox* option) const override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void changeEvent(QEvent* event) override;

private:
    void followContents();
    QSize sizeFor(int textWidth) const;
    bool opensList(const QKeyEvent& event) const;

    class Entries;
    Entries* const m_texts;
    QListView* m_list = nullptr;
    mutable int m_longest = -1; // width of the longest entry; -1: to be measured
    QStringList m_codes;
};
