#pragma once

#include "screener/saved/saved_list.h"

#include <QObject>

class EditedScreen;
class FiltersPage;
class OutputPage;
class OutputSheet;

// Saved screens in the screener's window: its lists of them, and how they are opened and deleted.
class SavedScreens : public QObject
{
    Q_OBJECT

public:
    SavedScreens(EditedScreen& edited, FiltersPage& filters, OutputPage& output, QWidget& window);

    void ask(const SavedKind& kind, const SavedItem& item); // what is to be done with a screen or template
    enum Place { Nowhere, NewSheet, ActiveSheet };          // where its result goes
    bool open(const SavedKind& kind, const SavedItem& item, Place place); // false: all stays as it was
    void openResult(const QString& name);  // of a saved screen; the sheet that has it comes to the front
    void follow(const OutputSheet& sheet); // whose screen is edited now

    void opened(const SavedItem& item); // also when it is saved: the edited screen is this one
    bool isOpened(const std::optional<SavedItem>& screen) const;
    SavedItem proposal() const { return proposal(m_opened); }         // where it would be saved again
    SavedItem proposal(const std::optional<SavedItem>& screen) const; // the same for another one

signals:
    void captionChanged(const QString& name); // of the screen that is edited, by which its notes are found
    void newWanted();
    void screenShown();
    void resultShown();
    void runWanted(const QString& title); // of the screen that is open now

private:
    void fillLists();
    void setOpened(const std::optional<SavedItem>& item);
    void choose(int entry);
    void followMove(StoreKind kind, const SavedItem& item, const QString& folder);
    void followRemoval(StoreKind kind, const SavedItem& item);

    EditedScreen& m_edited;
    OutputPage& m_output;
    QWidget& m_window;
    ListCombo& m_kinds;
    ListCombo& m_names;
    SavedList m_list;
    std::optional<SavedItem> m_opened; // that the edited screen is
};

bool removeSaved(const SavedKind& kind, const SavedItem& item); // asks first; false: it stays
