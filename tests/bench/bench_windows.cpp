// What the next window costs while others are open: an empty one, then the balance sheet of each company of
// the sample database, opened one after another in the main window, in milliseconds.
#include "core/session/session.h"
#include "platform/controls/mdi_area.h"
#include "platform/windows/style.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_bs_pl.h"
#include "shell/main_form.h"
#include "support/database/test_session.h"

#include <QElapsedTimer>
#include <QTextStream>

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication app(argc, argv);
    applyStyle(app);
    TestSession session;
    ScreenRegistry screens;
    screens.addAll();
    TMainForm form(screens);
    form.resize(1600, 1000);
    form.QMainWindow::show();

    QStringList companies;
    for (TRecordSet rows = session->select("SELECT DISTINCT CO_CODE FROM AG ORDER BY 1"); !rows.Eof();
         rows.MoveNext())
        companies << rows.FieldAsString(0);
    QTextStream out(stdout);
    const auto measure = [&out](const QString& what, const std::function<void()>& open) {
        QElapsedTimer clock;
        clock.start();
        open();
        QApplication::processEvents();
        out << what << ": " << clock.nsecsElapsed() / 1e6 << Qt::endl;
    };
    for (int i = 0; i < 5; ++i) {
        measure("empty", [&] {
            auto* window = form.windowFor<TFrmBsPL>({});
            form.present(ScreenResult::window(window));
        });
        form.area().closeAll();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    for (int i = 0; i < companies.size(); ++i) {
        ScreenRequest request;
        request.module = "COMPANY";
        request.hParent = request.dParent = "FINANCE";
        request.hChild = request.dChild = "BALANCE SHEET";
        request.code = companies.at(i);
        request.coName = "Company " + request.code;
        measure(QString::number(i + 1), [&] { form.present(form.open(request)); });
    }
    return 0;
}
