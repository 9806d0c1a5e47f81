#include "templates/sections/template_section.h"

#include "core/database/connection.h"
#include "platform/system/log.h"
#include "reports/blocks/report_part.h"
#include "templates/engine/template_report.h"

namespace {

struct Section
{
    TemplateSectionFile::Writer write;
    Accounts accounts;
};

QHash<QString, Section>& sections()
{
    static QHash<QString, Section> all;
    return all;
}

} // namespace

TemplateSectionFile::TemplateSectionFile(const char* detailTable, Writer write, Accounts accounts)
{
    sections().insert(detailTable, {write, accounts});
}

void writeTemplateSection(const QString& detailTable, TFIBXConnection& database, int company,
                          TemplateReport& report)
{
    const auto section = sections().constFind(detailTable.toUpper());
    if (section == sections().cend())
        return;
    const GridDocument::Batch batch(report.grid);
    CompanyFigures figures(database, company, section->accounts);
    SectionSheet sheet(report.grid, figures);
    sheet.charts = report.charts;
    try {
        section->write(sheet);
    } catch (const DatabaseError& error) {
        qCWarning(sqlLog).noquote() << detailTable + ":" << error.message();
        // Where the report stops, so that nobody takes it for the whole, on paper neither.
        addProblem(report.grid, "The rest of this report could not be read: " + error.message());
    }
    report.charts = sheet.charts;
    report.statement = sheet.statement;
}
