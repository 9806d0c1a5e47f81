/*
 * Turns the cells of a shared, read-only result table into Qt types and the program's own. The
 * methods that give a value first ask FieldIsNull(), which checks the column and whether there is
 * a row at all, so that the table is asked only for cells that exist. Derived classes move by
 * changing m_row; the table stays as it is and can serve several readers at once.
 */
#include "core/database/field_reader.h"

#include "core/database/database_error.h"
#include "core/database/result_table.h"

#include <firebird/Interface.h>

#include <limits>

namespace {

// Shared by readers that have no result yet, so that methods can use m_table without testing it.
std::shared_ptr<const ResultTable> emptyTable()
{
    static const auto table = std::make_shared<const ResultTable>();
    return table;
}

} // namespace

FieldReader::FieldReader() : FieldReader(emptyTable()) {}

// The table must not be null. The row is worked out from the member, as the parameter has been
// moved from by then; this needs m_table to be declared before m_row.
FieldReader::FieldReader(std::shared_ptr<const ResultTable> table)
    : m_table(std::move(table)), m_row(m_table->rowCount() > 0 ? 0 : -1)
{
}

int FieldReader::FieldCount() const
{
    return m_table->columnCount();
}

QString FieldReader::FieldName(int index) const
{
    checkColumn(index);
    return m_table->info(index).name;
}

int FieldReader::FieldIndex(QAnyStringView name) const
{
    const int index = m_table->columnIndex(name);
    if (index < 0)
        throw DatabaseError(DatabaseError::Kind::Usage, QString("Field '%1' not found").arg(name.toString()));
    return index;
}

bool FieldReader::HasField(QAnyStringView name) const
{
    return m_table->columnIndex(name) >= 0;
}

void FieldReader::checkColumn(int index) const
{
    if (index < 0 || index >= m_table->columnCount())
        throw DatabaseError(DatabaseError::Kind::Usage, QString("There is no field %1").arg(index));
}

bool FieldReader::FieldIsNull(int index) const
{
    // Checked first, so that a wrong column throws on an empty result too. With m_row at -1 the
    // table is not asked.
    checkColumn(index);
    return m_row < 0 || m_table->isNull(m_row, index);
}

QString FieldReader::FieldAsString(int index) const
{
    return FieldIsNull(index) ? QString() : m_table->text(m_row, index);
}

int FieldReader::FieldAsInteger(int index) const
{
    const qint64 number = FieldIsNull(index) ? 0 : m_table->integer(m_row, index);
    // 3000000000 would become -1294967296 as an int; the two differ, so it throws instead of
    // giving a wrong figure.
    if (number != static_cast<int>(number))
        throw DatabaseError(
            DatabaseError::Kind::Usage,
            QString("%1 = %2 is too large for a whole number").arg(m_table->info(index).name).arg(number));
    return static_cast<int>(number);
}

double FieldReader::FieldAsFloat(int index) const
{
    return FieldIsNull(index) ? 0 : m_table->number(m_row, index);
}

Number FieldReader::FieldAsNumber(int index) const
{
    // A Null cell in an existing row gives emptyField(), a missing row a plain Number().
    if (FieldIsNull(index))
        return m_row < 0 ? Number() : Number::emptyField();
    return m_table->number(m_row, index);
}

QDate FieldReader::FieldAsDate(int index) const
{
    return FieldIsNull(index) ? QDate() : m_table->date(m_row, index);
}

QDateTime FieldReader::FieldAsDateTime(int index) const
{
    return FieldIsNull(index) ? QDateTime() : m_table->dateTime(m_row, index);
}

QByteArray FieldReader::FieldAsBytes(int index) const
{
    return FieldIsNull(index) ? QByteArray() : m_table->bytes(m_row, index);
}

Value FieldReader::FieldAsVariant(int index) const
{
    return FieldIsNull(index) ? Value() : m_table->value(m_row, index);
}

bool FieldReader::FieldHasDecimals(int index) const
{
    const FieldCategory type = FieldType(index);
    // A NUMERIC(9,2) kept in a SQL_LONG has the type ftInteger; only its scale of -2 tells of the
    // decimals.
    return type == ftFloat || type == ftCurrency || m_table->info(index).scale < 0;
}

FieldCategory FieldReader::FieldType(int index) const
{
    checkColumn(index);
    const ColumnInfo& info = m_table->info(index);
    switch (info.type) {
    case SQL_VARYING:
    case SQL_TEXT:
        return ftString;
    case SQL_DOUBLE:
    case SQL_FLOAT:
        return ftFloat;
    case SQL_LONG:
        return ftInteger;
    case SQL_SHORT:
        return ftSmallint;
    case SQL_TIMESTAMP:
        return ftTimeStamp;
    case SQL_BLOB:
        return info.subType == 1 ? ftMemo : info.subType == 0 ? ftBlob : ftUnknown;
    case SQL_TYPE_TIME:
        return ftTime;
    case SQL_TYPE_DATE:
        return ftDate;
    case SQL_INT64:
        // ftInteger is no promise of size here: a value beyond 32 bits makes FieldAsInteger()
        // throw.
        return info.subType == 1 ? ftInteger : info.subType == 2 ? ftCurrency : ftLargeint;
    default:
        return ftUnknown;
    }
}
