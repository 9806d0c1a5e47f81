// Opens one screen of a database, as a click in the tree does, and prints what a user reads in its window:
//
//     screendump DATAFOLDER USER "MODULE|HPARENT|HCHILD|CODE|CONAME|DPARENT|DCHILD"
//                [--option detail=Detailed]... [--currency CODE] [--unit Mn.|Cr.]
//                [--size 1200x800] [--png FILE] [--pdf FILE] [--xlsx FILE] [--docx FILE]
//
// "DATASCREENER|Growing Companies" runs a saved screen by its name.
//
// When nothing opens, the message goes to the error output and the exit code is 1.
#include "core/login/data_folder.h"
#include "export/print_windows.h"
#include "export/save/document/document_writer.h"
#include "export/save/report_sheet.h"
#include "export/save/workbook/workbook_file.h"
#include "platform/windows/style.h"
#include "reports/open_grid.h"
#include "screener/model/run/screener_run.h"
#include "screener/model/saved/screener_document.h"
#include "screener/model/saved/screener_store.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "support/routing_desk.h"

#include <QCommandLineParser>
#include <QTextStream>

namespace {

ScreenResult runSavedScreen(const QString& name, Desk& desk)
{
    const ScreenerStore store(*g_Connection, g_UserId);
    const std::optional<SavedItem> item = store.find(StoreKind::Screen, name);
    if (!item)
        return ScreenResult::message("There is no saved screen " + name);
    const ScreenerDefinition screen = ReadScreenerXml(store.document(StoreKind::Screen, *item));
    ScreenerRun run(*g_Connection, screen, {.user = g_UserId, .currentRate = g_UseCurrentRate});
    QString failure;
    QEventLoop loop;
    QObject::connect(&run, &ScreenerRun::finished, &loop, &QEventLoop::quit);
    QObject::connect(&run, &ScreenerRun::failed, &loop, [&](const QString& message) {
        failure = message;
        loop.quit();
    });
    run.start();
    loop.exec();
    if (!failure.isEmpty())
        return ScreenResult::message(failure);
    ScreenRequest request;
    request.module = request.hParent = request.dParent = "DATASCREENER";
    request.hChild = request.dChild = item->name;
    return ScreenResult::window(openGrid(request, desk, run.sheet().grid));
}

ScreenResult openScreen(const QString& text, const QStringList& choices, RoutingDesk& desk)
{
    ScreenRequest request = requestFrom(text);
    for (const QString& choice : choices)
        request.options.insert(choice.section('=', 0, 0), choice.section('=', 1));
    desk.selected = {request.module, request.code, request.coName};
    return desk.open(request);
}

void check(const QString& failure)
{
    if (!failure.isEmpty())
        throw std::runtime_error(failure.toStdString());
}

// An existing workbook gets one more sheet.
QString saveIn(const QString& path, const SheetReport& report)
{
    if (!QFile::exists(path)) {
        WorkbookWriter writer;
        writer.addSheet(report);
        return writer.save(path);
    }
    WorkbookFile book(path);
    QString failure = book.problem();
    if (failure.isEmpty())
        failure = book.addSheet(report);
    return failure.isEmpty() ? book.save(path) : failure;
}

void dump(const QCommandLineParser& options, const FakeMessages& messages)
{
    const QStringList arguments = options.positionalArguments();
    const DataFolder folder(arguments[0]);
    if (!folder.problem().isEmpty())
        throw std::runtime_error(folder.problem().toStdString());
    openDatabase(folder);
    beginSession(arguments[1]);
    if (options.isSet("currency"))
        g_CurrCode = options.value("currency");
    if (options.isSet("unit"))
        g_ValuesIn = options.value("unit");

    RoutingDesk desk;
    const QString saved = "DATASCREENER|";
    const ScreenResult result = arguments[2].startsWith(saved)
                                    ? runSavedScreen(arguments[2].mid(saved.size()), desk)
                                    : openScreen(arguments[2], options.values("option"), desk);
    ReportWindow* window = result.window();
    if (!window)
        throw std::runtime_error((messages.texts() << result.message()).join('\n').trimmed().toStdString());
    const QStringList size = options.value("size").split('x');
    window->resize(size.value(0).toInt(), size.value(1).toInt());
    desk.show(window);
    QCoreApplication::processEvents();
    QTextStream(stdout) << textOf(*window);

    const QString picture = options.value("png");
    if (!picture.isEmpty() && !window->grab().save(picture))
        throw std::runtime_error("Cannot write " + picture.toStdString());
    const QString print = options.value("pdf");
    if (!print.isEmpty())
        check(printToPdf(*window, print));
    const QString workbook = options.value("xlsx");
    if (!workbook.isEmpty())
        check(saveIn(workbook, sheetReport(*window)));
    const QString document = options.value("docx");
    if (!document.isEmpty())
        check(saveDocument({window->windowTitle(), g_MsgCaption, window->GetPrintObject(), desk.gridScheme()},
                           document));
}

} // namespace

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication app(argc, argv);
    applyStyle(app);
    const FakeMessages messages; // no box waits for an answer

    QCommandLineParser options;
    options.addHelpOption();
    options.addPositionalArgument("DATAFOLDER", "Folder with the database.");
    options.addPositionalArgument("USER", "Who is logged in; no password is asked.");
    options.addPositionalArgument("REQUEST", "MODULE|HPARENT|HCHILD|CODE|CONAME|DPARENT|DCHILD");
    options.addOptions({{"option", "What a screen takes besides: view=Common Size.", "NAME=VALUE"},
                        {"currency", "Show money in this currency.", "CODE"},
                        {"unit", "Show money in this unit.", "Mn.|Cr."},
                        {"size", "Of the window, in pixels.", "WIDTHxHEIGHT", "1200x800"},
                        {"png", "Save a picture of the window.", "FILE"},
                        {"pdf", "Print the window.", "FILE"},
                        {"xlsx", "Save the report in a workbook; one that is there gets a sheet.", "FILE"},
                        {"docx", "Save the report in a document.", "FILE"}});
    options.process(app);
    if (options.positionalArguments().size() != 3)
        options.showHelp(2);

    int exitCode = 0;
    try {
        dump(options, messages);
    } catch (const std::exception& error) {
        QTextStream(stderr) << error.what() << "\n";
        exitCode = 1;
    }
    closeDatabase();
    return exitCode;
}
