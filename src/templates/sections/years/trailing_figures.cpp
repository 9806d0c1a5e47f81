#include "core/database/connection.h"
#include "core/database/record_set.h"
#include "platform/grid/grid_document.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int FigureColumn = 1;

const QString Names = "SELECT I.OLDLNAME, M.HSE_L_NAME FROM MASTER M "
                      "LEFT JOIN INDUSTRY I ON I.OLD_CODE = M.OIND_CODE WHERE M.CO_CODE = ?";

// Of the latest four quarters, of fewer when there are no more.
Number trailing(CompanyFigures& company, const char* column)
{
    const Number sum = company.lastQuarters(4, column, 0, true);
    return sum ? sum : Number(0);
}

Number unlessZero(const Number& figure)
{
    return figure.value() == 0 ? Number() : figure;
}

void ShowTrailingFiguresIndustrySection(SectionSheet& sheet)
{
    CompanyFigures& own = sheet.company;
    CompanyFigures group(own.database(), own.company(), Accounts::Consolidated);
    const Number profit = group.lastQuarters(4, "QUARTERLY.NPAMI"); // of less than a year, EPS would mislead
    const Number eps = unlessZero(profit) / own.latest("LATESTEQC.LATEQC") * own.latest("LATESTEQC.FV");
    const struct
    {
        const char16_t* caption;
        Number figure;
        QString pattern = {};
    } figures[] = {
        {u"ttm revenue - StandAlone", trailing(own, "QUARTERLY.STOHYL")},
        {u"ttm depreciation", trailing(own, "QUARTERLY.DEPNHYL")},
        {u"ttm profit -StandAlone", trailing(own, "QUARTERLY.NPHYL")},
        {u"ttm revenue - Consolidated", trailing(group, "QUARTERLY.STOHYL")},
        {u"ttm profit -Consolidated", trailing(group, "QUARTERLY.NPAMI")},
        {u"EPS-ttm -Conso", eps, "0.00"},
        {u"PE-ttm-Conso", unlessZero(quoted(own, "LATESTEQC.DLYPRICE")) / eps, "0.00"},
    };
    sheet.missing.clear();
    for (const auto& [caption, figure, pattern] : figures) {
        if (const int row = sheet.grid.findRow(caption, 0, 1); row > 0)
            sheet.write(FigureColumn, row, figure, pattern);
    }

    const TRecordSet names = own.database().select(Names, {own.company()});
    const char16_t* const captions[] = {u"Industry", u"Business Group Name"};
    for (int i = 0; i < 2 && !names.Eof(); ++i) {
        const int row = sheet.grid.findRow(captions[i], 0, 1);
        sheet.grid.setText(FigureColumn, row, names.FieldAsString(i).trimmed());
        sheet.grid.setAlign(FigureColumn, row, Qt::AlignRight);
    }
}

const TemplateSectionFile section("SCHEDULEDETYORBEL", ShowTrailingFiguresIndustrySection);

} // namespace
