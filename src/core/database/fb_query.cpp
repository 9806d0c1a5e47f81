/*
 * Walks forward through a result that is already in memory, and names its column types for CREATE
 * TABLE. Two numbers mark the place: m_next runs on to the row count and so shows the end, while
 * m_row stops at the last row, which keeps its values readable. ExecQuery() sets both back.
 */
#include "core/database/fb_query.h"

#include "core/database/result_table.h"

#include <firebird/Interface.h>

bool TFBQuery::Eof() const
{
    return m_next >= m_table->rowCount();
}

void TFBQuery::Next()
{
    if (Eof())
        return;
    ++m_next;
    if (!Eof())
        m_row = m_next;
}

// The statement goes too: ExecQuery() then has nothing to run and stays on the empty table.
void TFBQuery::Close()
{
    *this = TFBQuery();
}

void TFBQuery::ExecQuery()
{
    if (m_run)
        m_table = m_run();
    m_row = m_table->rowCount() > 0 ? 0 : -1;
    m_next = 0;
}

int TFBQuery::FetchedCount() const
{
    // While 3 rows are read this gives 1, 2, 3 and, past the end, still 3; without rows it gives
    // 0.
    return std::min(m_next + 1, m_table->rowCount());
}

int TFBQuery::RecordCount() const
{
    return m_table->rowCount();
}

QString TFBQuery::FieldTypeName(int index) const
{
    checkColumn(index);
    const ColumnInfo& info = m_table->info(index);
    switch (info.type) {
    case SQL_VARYING:
        return QString("VARCHAR(%1)").arg(info.length);
    case SQL_TEXT:
        return QString("CHAR(%1)").arg(info.length);
    case SQL_DOUBLE:
        return "DOUBLE PRECISION";
    case SQL_FLOAT:
        return "FLOAT";
    case SQL_TIMESTAMP:
        return "TIMESTAMP";
    case SQL_TYPE_TIME:
        return "TIME";
    case SQL_TYPE_DATE:
        return "DATE";
    case SQL_BLOB:
        return info.subType == 0 || info.subType == 1 ? QString("BLOB SUB_TYPE %1").arg(info.subType)
                                                      : QString();
    case SQL_LONG:
    case SQL_SHORT:
    case SQL_INT64:
        break;
    default:
        return {};
    }
    // Without digits and scale a table made with the name would lose the decimals.
    const int digits = info.type == SQL_SHORT ? 4 : info.type == SQL_LONG ? 9 : 18;
    // A SQL_LONG with scale -2 and subtype 1 becomes NUMERIC(9,2): any number of nine digits fits
    // into 32 bits, but not any of ten.
    if (info.scale < 0)
        return QString("%1(%2,%3)")
            .arg(info.subType == 2 ? "DECIMAL" : "NUMERIC")
            .arg(digits)
            .arg(-info.scale);
    return info.type == SQL_SHORT ? "SMALLINT" : info.type == SQL_LONG ? "INTEGER" : "BIGINT";
}
