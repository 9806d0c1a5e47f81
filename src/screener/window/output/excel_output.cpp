#include "screener/window/output/excel_output.h"

#include "core/session/session.h"
#include "platform/windows/messages.h"
#include "reports/desk.h"
#include "reports/screen_request.h"
#include "screener/model/run/screener_reader.h"

ExcelOutput::ExcelOutput(TFIBXConnection& database, const ScreenerDefinition& screen,
                         const QString& editedSql, Desk& desk, QObject* parent)
    : QObject(parent), m_desk(desk),
      m_reader(std::make_unique<ScreenerReader>(database, screen, g_UserId, *this))
{
    auto rows = std::make_shared<TRecordSet>();
    const ScreenerSqlOptions options{.output = ScreenerOutput::ExcelFile, .currentRate = g_UseCurrentRate};
    m_reader->read(
        [=, this] {
            m_reader->prepare(options, editedSql);
            *rows = m_reader->rowsOf(0);
        },
        [=, this] {
            deleteLater();
            write(*rows);
        },
        [this](const QString& message) {
            deleteLater();
            Messages::error(message);
            emit failed();
        });
}

ExcelOutput::~ExcelOutput() = default;

void ExcelOutput::write(TRecordSet& rows)
{
    emit written();
    if (!m_reader->hasRates)
        Messages::show("Currency data is not available");
    if (rows.RecordCount() == 0) {
        Messages::show("No Such Record(s)");
        return;
    }
    QStringList headings;
    for (const ScreenerQuery::Field& field : resultFields(rows, m_reader->query.fields))
        headings << field.heading;
    ScreenRequest request;
    request.options = {{"rows", QVariant::fromValue(&rows)}, {"headings", headings}};
    m_desk.present(m_desk.run("SaveRecords", request));
}
