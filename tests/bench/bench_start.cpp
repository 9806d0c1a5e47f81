// How long a user waits: from the first window to a database that is ready for the login, and from the login
// to the painted main window.
//
//     bench_start DATAFOLDER USER PASSWORD
#include "core/login/data_folder.h"
#include "core/login/login.h"
#include "platform/windows/application.h"
#include "platform/windows/style.h"
#include "reports/screen_registry.h"
#include "shell/login/frm_login.h"
#include "shell/main_form.h"

#include <QElapsedTimer>
#include <QSignalSpy>
#include <QTextStream>

int main(int argc, char** argv)
{
    QElapsedTimer clock;
    clock.start();
    Application app(argc, argv);
    const QStringList arguments = QApplication::arguments();
    if (arguments.size() != 4)
        return 2;
    applyStyle(app);
    QTextStream out(stdout);
    const auto lap = [&](const char* what) { out << what << ": " << clock.restart() << " ms" << Qt::endl; };

    {
        TFrmLogin login(arguments[1]);
        QSignalSpy ready(&login, &TFrmLogin::ready);
        login.show();
        if (!ready.count() && !ready.wait())
            return 1;
    }
    lap("ready for the login");

    if (!logIn(arguments[2], arguments[3]))
        return 1;
    lap("password and settings");
    ScreenRegistry screens;
    screens.addAll();
    {
        TMainForm mainForm(screens);
        lap("main window made");
        mainForm.showMaximized();
        QApplication::processEvents();
        lap("main window painted");
    }
    ResetUser();
    closeDatabase();
    return 0;
}
