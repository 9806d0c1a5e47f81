#include "shell/commands/help_commands.h"

#include "core/database/connection.h"
#include "core/login/temp_files.h"
#include "core/session/session.h"
#include "platform/page/page_view.h"
#include "platform/system/data_paths.h"
#include "platform/system/desktop.h"
#include "platform/windows/messages.h"
#include "shell/commands/commands.h"
#include "shell/frm_about.h"
#include "shell/frm_new_features.h"
#include "shell/main_form.h"

#include <QApplication>
#include <QDialog>
#include <QFile>
#include <QVBoxLayout>

namespace {

// The help file of the running version.
QString packageHelpFile()
{
    TFBQuery query;
    QString file;
    if (g_Connection->OpenQuery(query, "SELECT HLPFILE FROM PACKAGELOGO WHERE APPVERSION = :VERSION",
                                {{"VERSION", QApplication::applicationVersion()}}))
        file = query.FieldAsString(0).trimmed();
    return file.isEmpty() ? QString("Vordaneo.chm") : file;
}

} // namespace

HelpCommands::HelpCommands(TMainForm& mainForm) : QObject(&mainForm), m_mainForm(mainForm)
{
    Commands& commands = mainForm.commands();
    commands.on("QuorindaleHelp1", this, &HelpCommands::openPackageHelp);
    for (const char* name : {"tbHelp", "toolBtnHelp", "BtnBookHelp"})
        commands.on(name, this, [this] { openHelp("quorindale.chm"); });
    commands.on("HelpAboutItem", this, [this] { (new Tfrmabout(&m_mainForm))->show(); });
    if (TfrmNewFeatures::isAvailable())
        commands.on("ImageNew", this, &HelpCommands::showNewFeatures);
}

// From a copy, because viewers lock the file, and updates replace it.
void HelpCommands::openPackageHelp()
{
    const QString name = packageHelpFile();
    const QString copy = tempFile(name);
    const QString original = DataPaths(g_DataPath).existing(name);
    if (original.isEmpty()) {
        showOwnHelp();
        return;
    }
    if (!QFile::exists(copy) && !QFile::copy(original, copy)) {
        Messages::error("Error while opening help file");
        return;
    }
    if (const QString problem = openDocument(copy); !problem.isEmpty())
        Messages::error(problem);
}

void HelpCommands::openHelp(const QString& fileName)
{
    const QString file = DataPaths(g_DataPath).existing(fileName);
    if (file.isEmpty())
        showOwnHelp();
    else if (const QString problem = openDocument(file); !problem.isEmpty())
        Messages::error(problem);
}

void HelpCommands::showOwnHelp()
{
    QString keys;
    for (const QAction* command : m_mainForm.findChildren<QAction*>()) {
        if (!command->shortcut().isEmpty() && command->isEnabled()) {
            keys += QString("<tr><td><b>%1</b></td><td>%2</td></tr>")
                        .arg(command->shortcut().toString(QKeySequence::NativeText).toHtmlEscaped(),
                             command->toolTip().toHtmlEscaped());
        }
    }
    auto* window = new QDialog(&m_mainForm);
    window->setAttribute(Qt::WA_DeleteOnClose);
    window->setWindowTitle("Help");
    window->resize(560, 620);
    auto* page = new PageView(window);
    page->showPage(
        "<h2>First steps</h2>"
        "<p>Choose a company in the list above, then a screen in the tree at the left. The open screen "
        "follows when you choose another company.</p>"
        "<p>A right click on a report offers what can be done with it: copying, selecting, hiding columns, "
        "printing and more.</p>"
        "<h2>Keys</h2><table cellpadding=4>" +
        keys + "</table>");
    auto* layout = new QVBoxLayout(window);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(page);
    window->show();
}

void HelpCommands::showNewFeatures()
{
    TfrmNewFeatures(&m_mainForm).exec();
}
