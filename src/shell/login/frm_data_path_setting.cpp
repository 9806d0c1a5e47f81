#include "shell/login/frm_data_path_setting.h"

#include "core/session/installation.h"
#include "platform/windows/application.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/guard.h"
#include "platform/windows/icon.h"
#include "platform/windows/messages.h"

#include <QAction>
#include <QDialogButtonBox>
#include <QDir>
#include <QFormLayout>
#include <QLineEdit>
#include <QPushButton>

static QString keptTempFolder()
{
    const QString kept = GetRegistryValue("TempDir");
    return kept.isEmpty() ? QDir::toNativeSeparators(QDir::tempPath()) : kept;
}

TfrmDataPathSetting::TfrmDataPathSetting(QWidget* parent, const QString& dataFolder) : QDialog(parent)
{
    setObjectName("TfrmDataPathSetting");
    setWindowTitle(Application::productName() + " Datapath Settings ...");

    auto* form = new QFormLayout(this);
    form->setContentsMargins(18, 16, 18, 14);
    form->setVerticalSpacing(10);
    m_dataFolder = addFolder(form, "&Database Path", "Folder with the database", "DataPath");
    m_dataFolder->setText(dataFolder.isEmpty() ? GetRegistryValue("Datapath") : dataFolder);
    m_tempFolder = addFolder(form, "&Temp Directory", "Folder for temporary files", "TempDir");
    m_tempFolder->setText(keptTempFolder());

    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel, this);
    connectGuarded(buttons, &QDialogButtonBox::accepted, this, &TfrmDataPathSetting::save);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    form->addRow(buttons);
    resize(560, sizeHint().height());
}

QLineEdit* TfrmDataPathSetting::addFolder(QFormLayout* form, const QString& label, const QString& hint,
                                          const QString& name)
{
    auto* folder = new QLineEdit(this);
    folder->setObjectName(name);
    folder->setPlaceholderText(hint);
    QAction* browse = folder->addAction(icon("folder-open"), QLineEdit::TrailingPosition);
    browse->setToolTip("Choose the folder");
    connectGuarded(browse, &QAction::triggered, this, [folder, hint] {
        const QString chosen = Dialogs::folder(hint, folder->text());
        if (!chosen.isEmpty())
            folder->setText(QDir::toNativeSeparators(chosen));
    });
    form->addRow(label, folder);
    return folder;
}

QString TfrmDataPathSetting::dataFolder() const
{
    return m_dataFolder->text().trimmed();
}

QString TfrmDataPathSetting::tempFolder() const
{
    return m_tempFolder->text().trimmed();
}

void TfrmDataPathSetting::save()
{
    if (dataFolder().isEmpty() || tempFolder().isEmpty()) {
        Messages::show("Please enter complete information");
        return;
    }
    // What can't be kept still holds for this run.
    QString problem = SetRegistryValue("Datapath", m_dataFolder->text());
    if (problem.isEmpty() && tempFolder() != keptTempFolder())
        problem = SetRegistryValue("TempDir", tempFolder());
    if (!problem.isEmpty())
        Messages::error(problem);
    accept();
}
