#pragma once

#include "screener/model/saved/saved_folders.h"

#include <QDialog>

#include <functional>
#include <memory>
#include <optional>

namespace Ui {
class SaveDialog;
}

// What the user has entered in TSave: one place, or one for himself and one for everybody.
struct SaveChoice
{
    QList<SavedItem> places;
    bool isMoney = false;  // of a formula: it follows currency and unit
    bool isForWeb = false; // of a peer set: the online service gets it too
};

// What TSave is to keep.
struct SaveTask
{
    QString what;                  // "Screener": so the dialog calls it
    std::optional<StoreKind> kind; // none: a peer set, which has neither folder nor description
    SavedItem proposal;
    bool isMoney = false;                             // proposed, of a formula
    bool canUpload = false;                           // a peer set of companies
    std::function<QList<SavedItem>(StoreOwner)> kept; // already: names that may be taken again
    std::function<bool(const SaveChoice&)> keep;      // false: the user would rather not
};

// Asks for name, owner and folder of whatever the user keeps, and keeps it. While that fails, it stays open.
class TSave : public QDialog
{
    Q_OBJECT

public:
    TSave(SaveTask task, QWidget* parent);
    ~TSave() override;

    const QList<SavedItem>& places() const { return m_choice.places; } // once it is kept

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void show(const SavedItem& proposal);
    void connectControls();
    QList<StoreOwner> owners() const;
    QList<const SavedKind*> kinds() const;
    void fillFolders();
    void addFolder();
    void listNames();
    void showFolderOf(const QString& name); // that is there already, in one folder
    void askNameAgain();
    void save();

    const std::unique_ptr<Ui::SaveDialog> m_ui;
    const SaveTask m_task;
    SavedFolders m_folders;
    QList<SavedItem> m_listed; // for BoxName
    SaveChoice m_choice;
};
