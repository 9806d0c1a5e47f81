#include "sector/transfer/comparison/cost_structure.h"

#include "core/database/connection.h"
#include "core/session/session.h"

#include <QLoggingCategory>

namespace {

const QString Period = "ag.yrc";
const char* const CompleteYear =
    "(SELECT MAX(A.YRC) FROM AG A JOIN PL1 P ON P.CO_CODE = A.CO_CODE AND P.YRC = A.YRC "
    "JOIN PL2 Q ON Q.CO_CODE = A.CO_CODE AND Q.YRC = A.YRC "
    "WHERE A.CO_CODE = D.CO_CODE)";

} // namespace

CostStructure::CostStructure(const CompanyCodes& companies, Year year)
{
    QStringList expressions{Period, Sales, Costs, Profit};
    for (TRecordSet rows = g_Connection->select("SELECT DESCRIPTION, DETAILS FROM FINSTAT ORDER BY SRNO");
         !rows.Eof(); rows.MoveNext()) {
        const LayoutRow row{.field = rows.FieldAsString(1).trimmed(),
                            .caption = rows.FieldAsString(0).trimmed()};
        m_rows << row;
        if (!row.field.isEmpty() && !expressions.contains(row.field))
            expressions << row.field;
    }
    const auto frame = [companies, year] {
        SelectStatement select(*g_Connection);
        select.from("YRCLATEST", "D");
        select.join("AG", "AG",
                    QString("AG.CO_CODE = D.CO_CODE AND AG.YRC = ") +
                        (year == Year::Latest ? "D.YRC_FINANCE" : CompleteYear));
        for (const char* details : {"PL1", "PL2"})
            select.join(details, details,
                        QString("%1.CO_CODE = AG.CO_CODE AND %1.YRC = AG.YRC").arg(details));
        // One by one: for a SELECT the server would go through all companies.
        const QStringList marks(companies.values.positional().size(), "?");
        select.where("D.CO_CODE IN (" + marks.join(", ") + ")", companies.values);
        return select;
    };
    m_figures.emplace(*g_Connection, frame, QStringList{"CO_CODE"}, expressions);
}

int CostStructure::period(int company)
{
    return int(value(Period, company).value_or(0));
}

std::optional<double> CostStructure::value(const QString& expression, int company)
{
    const std::pair figure(company, expression);
    if (m_refused.contains(figure))
        return std::nullopt;
    try {
        return m_figures->value(expression, {{"CO_CODE", company}});
    } catch (const DatabaseError& error) {
        m_refused << figure;
        qWarning().noquote() << "No figure of company" << company << "for" << expression << "-"
                             << error.message();
        return std::nullopt;
    }
}
