#include "screener/queries/sheet_update.h"

#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/guard.h"
#include "reports/screen_registry.h"
#include "screener/model/run/screener_run.h"

SheetUpdate::SheetUpdate(const ExportedQuery& exported, const QString& text, Desk& desk)
    : ReportWindow(desk), m_text(text), m_isTransposed(exported.transposed), m_grid(makeGrid("Grid")),
      m_run(std::make_unique<ScreenerRun>(*g_Connection, exported.screen,
                                          ScreenerRun::Options{.user = g_UserId,
                                                               .output = exported.query.isConsolidated
                                                                             ? ScreenerOutput::Consolidated
                                                                             : ScreenerOutput::NewSheet,
                                                               .tableSuffix = "AUTO"}))
{
    setWindowTitle(exported.title);
    // Figures would be in rupees below the headings of another currency.
    connectGuarded(m_run.get(), &ScreenerRun::noticed, this, &SheetUpdate::end);
    connectGuarded(m_run.get(), &ScreenerRun::failed, this, &SheetUpdate::end);
    connectGuarded(m_run.get(), &ScreenerRun::finished, this, [this] {
        show(m_run->sheet());
        end({});
    });
    m_run->start(exported.query.sql, exported.query.fields);
}

SheetUpdate::~SheetUpdate() = default;

PrintObjects SheetUpdate::GetPrintObject(bool allOutputs) const
{
    PrintObjects objects = ReportWindow::GetPrintObject(allOutputs);
    for (Printable& item : objects.items)
        item.keepsMarks = true;
    return objects;
}

void SheetUpdate::show(ScreenerSheet& sheet)
{
    if (m_isTransposed)
        transpose(sheet);
    m_grid->setDocument(sheet.grid);
}

void SheetUpdate::end(const QString& problem)
{
    if (std::exchange(m_isReading, false))
        emit hasRead(problem);
}

namespace {

ScreenResult updateScreenerSheet(const ScreenRequest& request, Desk& desk)
{
    const QString text = request.options.value("query").toString();
    const std::optional<ExportedQuery> exported = readExportedQuery(text);
    if (!exported)
        return ScreenResult::message("It holds no query of the screener.");
    QStringList others;
    for (const ScreenerQuery::Field& column : exported->query.fields) {
        if (column.name.isEmpty())
            others << column.heading;
    }
    if (!others.isEmpty())
        return ScreenResult::message("Its query doesn't give these columns: " + others.join(", ") +
                                     ". Run the screen again.");
    return ScreenResult::window(new SheetUpdate(*exported, text, desk));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("UpdateScreenerSheet", updateScreenerSheet);
});

} // namespace
