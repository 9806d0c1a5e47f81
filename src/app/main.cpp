#include "app/screens.h"
#include "core/login/data_folder.h"
#include "core/login/frm_login.h"
#include "core/login/login.h"
#include "platform/windows/application.h"
#include "platform/windows/style.h"
#include "reports/screen_registry.h"
#include "shell/main_form.h"

#include <QCommandLineParser>

int main(int argc, char** argv)
{
    Application app(argc, argv);
    QApplication::setApplicationName("quorindale");
    QApplication::setApplicationDisplayName("Quorindale Neo");
    QApplication::setApplicationVersion(QUORINDALE_VERSION);
    applyStyle(app);

    QCommandLineParser options;
    options.addHelpOption();
    options.addVersionOption();
    const QCommandLineOption data("data", "Folder with the database, instead of the one in the settings.",
                                  "FOLDER");
    options.addOption(data);
    options.process(app);

    ScreenRegistry screens;
    registerScreens(screens);

    TFrmLogin login(options.value(data));
    if (login.exec() == QDialog::Accepted) {
        TMainForm mainForm(screens);
        mainForm.showMaximized();
        QApplication::exec();
        ResetUser();
    }
    closeDatabase();
    return 0;
}
