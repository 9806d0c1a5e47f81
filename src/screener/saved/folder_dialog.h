#pragma once

#include "screener/model/saved/saved_folders.h"

#include <QDialog>

#include <memory>

namespace Ui {
class FolderDialog;
}

// Makes folders for saved items, and renames and removes those of the user. It stays open beside the tree.
class FolderDialog : public QDialog
{
    Q_OBJECT

public:
    explicit FolderDialog(QWidget* parent);
    ~FolderDialog() override;

    void propose(const SavedKind& kind, const QString& folder); // by its id

private:
    void followTask();
    void listFolders();
    void run();
    bool add(const SavedKind& kind);
    bool rename(const SavedKind& kind);
    bool remove(const SavedKind& kind);

    const std::unique_ptr<Ui::FolderDialog> m_ui;
    SavedFolders m_folders;
    QString m_proposed; // folder
};
