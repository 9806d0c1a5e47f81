// Opens a screen on a copy of the sample database and saves what it looks like:
//
//     screen_picture OUT.png ShowFinanceScreen COMPANY FINANCE "BALANCE SHEET" 6 view="Common Size" open=2
//
// "open" names rows of the grid to open afterwards; "size" is that of the window.
#include "app/screens.h"
#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/style.h"
#include "support/database/test_database.h"
#include "support/fake_desk.h"

#include <QTextStream>

namespace {

class PictureDesk : public FakeDesk
{
public:
    PictureDesk() { registerScreens(registry); }
};

QString asRead(const QString& node)
{
    QString text = node.toLower();
    bool begins = true;
    for (QChar& c : text) {
        if (begins)
            c = c.toUpper();
        begins = c == ' ';
    }
    return text.replace(" And ", " and ");
}

} // namespace

int main(int argc, char* argv[])
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    applyStyle(application);
    QTextStream err(stderr);
    const QStringList arguments = application.arguments();
    if (arguments.size() < 7) {
        err << "screen_picture FILE ROUTINE MODULE PARENT SCREEN CODE [option=value ...]\n";
        return 2;
    }
    const auto database = sampleDatabaseCopy();
    g_Connection = &database->connection();

    ScreenRequest request;
    request.module = arguments[3];
    request.hParent = arguments[4];
    request.hChild = arguments[5];
    request.code = arguments[6];
    request.dParent = asRead(request.hParent);
    request.dChild = asRead(request.hChild);
    request.coName =
        g_Connection->selectValue("SELECT CO_NAME FROM MASTER WHERE CO_CODE = ?", {request.code}).toString();
    QStringList rows;
    QSize size(900, 700);
    for (const QString& argument : arguments.sliced(7)) {
        const QString name = argument.section('=', 0, 0);
        const QString value = argument.section('=', 1);
        if (name == "open")
            rows = value.split(',');
        else if (name == "size")
            size = {value.section('x', 0, 0).toInt(), value.section('x', 1).toInt()};
        else if (name == "years")
            g_Session.setFinanceYears(value.toInt());
        else if (name == "order")
            g_FinSortOrder = value;
        else if (name == "split")
            g_SplitScreens = true;
        else if (name == "currency")
            request.currency = value;
        else if (name == "unit")
            request.unit = value;
        else
            request.options.insert(name, value);
    }

    PictureDesk desk;
    const ScreenResult result = desk.run(arguments[2], request);
    if (!result) {
        err << "no window: " << result.message() << "\n";
        return 1;
    }
    ReportWindow* window = result.window();
    window->resize(size);
    desk.present(result);
    for (const QString& row : rows)
        emit window->mainGrid()->cellActivated(0, row.toInt());
    application.processEvents();
    if (!window->grab().save(arguments[1])) {
        err << "cannot write " << arguments[1] << "\n";
        return 1;
    }
    return 0;
}
