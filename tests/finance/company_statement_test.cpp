#include "finance_fixture.h"

#include "platform/text/format_number.h"
#include "support/fakes.h"

namespace {

using CompanyStatement = FinanceScreens;

struct Book
{
    const char* screen;
    const char* layout;
    const char* table;
    const char* kind;
};

const Book Books[] = {{"BALANCE SHEET", "FINANCE_FMT", "AG", "B"},
                      {"PROFIT AND LOSS", "FINANCE_FMT", "AG", "P"},
                      {"BALANCE SHEET CONSOLIDATED", "CONSFINANCE_FMT", "CAG", "B"},
                      {"PROFIT AND LOSS CONSOLIDATED", "CONSFINANCE_FMT", "CAG", "P"}};

// What the database itself gives for every layout row and the latest five years.
QString expectedGrid(TFIBXConnection& database, int company, const Book& book, bool newestFirst)
{
    const QString years = QString("SELECT FIRST 5 YRC FROM %1 WHERE CO_CODE = %2 ORDER BY YRC DESC")
                              .arg(book.table, QString::number(company));
    const QString order = newestFirst ? " ORDER BY YRC DESC" : " ORDER BY YRC";
    const auto selectYears = [&](const QString& what) {
        return database.select("SELECT " + what + " FROM " + book.table + " WHERE CO_CODE = ? AND YRC IN (" +
                                   years + ")" + order,
                               {company});
    };
    QStringList lines{"Rs. in Cr."};
    for (TRecordSet heading = selectYears("YRC, NOM"); !heading.Eof(); heading.MoveNext()) {
        lines[0] += "\t" + heading.FieldAsString(0);
        if (*book.kind == 'P')
            lines[0] += " (" + heading.FieldAsString(1) + ")";
    }
    TRecordSet rows =
        database.select(QString("SELECT FIELDNAME, DISPLAYNAME, CURROPT FROM %1 WHERE DISPLAY_DETAILED = "
                                "'T' AND BOP = '%2' AND \"TYPE\" = (SELECT DISP_TYPE FROM NEWCOMPDATA "
                                "WHERE CO_CODE = ?) ORDER BY ROWNO")
                            .arg(book.layout, book.kind),
                        {company});
    for (; !rows.Eof(); rows.MoveNext()) {
        const QString caption = rows.FieldAsString(1).remove('+');
        if (caption.isEmpty())
            continue; // a line
        QString line = "      " + caption;
        if (!rows.FieldIsNull(0)) {
            for (TRecordSet figures = selectYears(rows.FieldAsString(0)); !figures.Eof(); figures.MoveNext())
                line += "\t" + formatNumber(figures.FieldAsFloat(0), u"0.00");
        }
        lines << line;
    }
    return lines.join('\n');
}

// Without lines between rows; as one text, so that a failure shows what differs.
std::string plain(const TFrmBsPL* window)
{
    QStringList lines;
    for (QString line : window->ProfGrid1->document().dump().split('\n')) {
        while (line.endsWith('\t'))
            line.chop(1);
        if (!line.isEmpty())
            lines << line;
    }
    return lines.join('\n').toStdString();
}

// The bank, the one with losses, years missing, December years, a year of fifteen months.
TEST_F(CompanyStatement, ShowsTheBooksOfEveryKindOfCompany)
{
    for (const bool newestFirst : {true, false}) {
        g_FinSortOrder = newestFirst ? "Desc" : "Asc";
        for (const int company : {6, 11, 23, 29, 53, 59, 65}) {
            for (const Book& book : Books) {
                SCOPED_TRACE(QString("%1 %2").arg(company).arg(book.screen).toStdString());
                TFrmBsPL* window = open(company, book.screen);
                const QString expected = expectedGrid(*g_Connection, company, book, newestFirst);
                if (!window) {
                    EXPECT_FALSE(expected.startsWith("Rs. in Cr.\t")); // no year at all
                    continue;
                }
                EXPECT_EQ(plain(window), expected.toStdString());
                window->close();
            }
        }
    }
}

} // namespace
