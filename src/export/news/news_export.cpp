#include "core/session/session.h"
#include "export/print_windows.h"
#include "platform/page/page_view.h"
#include "platform/system/desktop.h"
#include "platform/system/saved_file.h"
#include "platform/windows/busy_scope.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "reports/windows/list_with_page.h"

namespace {

// Texts as a page of their own, each beginning on a new sheet.
class NewsSheets : public PrintableWindow
{
public:
    explicit NewsSheets(const QStringList& texts)
    {
        m_view.showPage("<html><body>" + texts.join("<p style=\"page-break-before:always\"></p>") +
                            "</body></html>",
                        g_DataPath);
    }

    QString text() const { return m_view.pageText(); }
    QString printTitle() const override { return "News"; }
    QString GetPrintHeader() const override { return {}; }
    PrintObjects GetPrintObject(bool) const override
    {
        PrintObjects objects;
        objects.items = {{&m_view, {}, {}, {}}};
        return objects;
    }

private:
    PageView m_view;
};

// In the program's own folder, which is emptied when it ends: the reader saves what is to stay.
QString newPath(const QString& ending)
{
    static int files = 0;
    return g_TempDir + g_UserId + "News" + QString::number(++files) + ending;
}

QString savePdf(const QStringList& texts)
{
    const QString path = newPath(".pdf");
    const QString problem = printToPdf(NewsSheets(texts), path);
    return problem.isEmpty() ? openDocument(path) : problem;
}

QString saveText(const QStringList& texts)
{
    const QString path = newPath(".txt");
    const QString problem = saveFile(path, NewsSheets(texts).text().toUtf8());
    return problem.isEmpty() ? openDocument(path) : problem;
}

// Opens the ticked texts of the active window as files. Option "kind": "single" or "separate" PDF files, or
// "text", which does with the text shown when none is ticked.
ScreenResult ExportNews(const ScreenRequest& request, Desk& desk)
{
    const ReportWindow* window = desk.activeWindow();
    const ListWithPage* list = window ? window->listedTexts() : nullptr;
    const QString kind = request.options.value("kind").toString();
    QStringList texts = list ? list->tickedTexts() : QStringList();
    if (texts.isEmpty() && list && kind == "text")
        texts << list->shownText();
    if (texts.isEmpty())
        return ScreenResult::message("Please select atleast one news");

    const BusyScope busy;
    QStringList problems;
    if (kind == "separate") {
        for (const QString& text : std::as_const(texts))
            problems << savePdf({text});
    } else {
        problems << (kind == "text" ? saveText(texts) : savePdf(texts));
    }
    problems.removeAll(QString());
    problems.removeDuplicates();
    return problems.isEmpty() ? ScreenResult::nothing() : ScreenResult::message(problems.join('\n'));
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ExportNews", ExportNews); });

} // namespace
