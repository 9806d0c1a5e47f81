#include "templates/sections/template_section.h"

#include "core/database/connection.h"
#include "platform/grid/grid_document.h"
#include "platform/system/log.h"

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

QList<PlacedChart> writeTemplateSection(const QString& detailTable, TFIBXConnection& database, int company,
                                        GridDocument& grid)
{
    const auto section = sections().constFind(detailTable.toUpper());
    if (section == sections().cend())
        return {};
    const GridDocument::Batch batch(grid);
    CompanyFigures figures(database, company, section->accounts);
    SectionSheet sheet(grid, figures);
    try {
        section->write(sheet);
    } catch (const DatabaseError& error) {
        qCWarning(sqlLog).noquote() << detailTable + ":" << error.message();
    }
    return sheet.charts;
}
