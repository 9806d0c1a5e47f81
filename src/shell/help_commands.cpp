#include "shell/help_commands.h"

#include "core/database/connection.h"
#include "core/login/temp_files.h"
#include "core/session/session.h"
#include "platform/system/data_paths.h"
#include "platform/system/desktop.h"
#include "platform/windows/messages.h"
#include "shell/commands.h"
#include "shell/frm_about.h"
#include "shell/frm_new_features.h"
#include "shell/main_form.h"

#include <QApplication>
#include <QFile>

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
    if (!QFile::exists(copy) && (original.isEmpty() || !QFile::copy(original, copy))) {
        Messages::error("Error while opening help file");
        return;
    }
    if (const QString problem = openDocument(copy); !problem.isEmpty())
        Messages::error(problem);
}

void HelpCommands::openHelp(const QString& fileName)
{
    const QString file = DataPaths(g_DataPath).existing(fileName);
    const QString problem = file.isEmpty()
                                ? QString("There is no help file %1 in the data folder").arg(fileName)
                                : openDocument(file);
    if (!problem.isEmpty())
        Messages::error(problem);
}

void HelpCommands::showNewFeatures()
{
    TfrmNewFeatures(&m_mainForm).exec();
}
