#include "core/database/result_table.h"

#include "core/database/database_error.h"
#include "platform/text/windows1252.h"

#include <firebird/Interface.h>

#include <cmath>

namespace {

constexpr qint64 epochDay = 2400001; // the Julian day of the server's day 0, 17 November 1858

QDate dateOfDay(qint64 day)
{
    return QDate::fromJulianDay(day + epochDay);
}

QTime timeOfTicks(qint64 ticks)
{
    return QTime::fromMSecsSinceStartOfDay(static_cast<int>(ticks * 1000 / ISC_TIME_SECONDS_PRECISION));
}

double scaled(qint64 number, int scale)
{
    static const double powers[] = {1,    1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8, 1e9,
                                    1e10, 1e11, 1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18};
    return number / powers[-scale];
}

} // namespace

ResultTable::ResultTable() : m_layout(std::make_shared<ResultLayout>()) {}

ResultTable::ResultTable(std::shared_ptr<const ResultLayout> layout, std::vector<ColumnData> columns,
                         int rowCount)
    : m_layout(std::move(layout)), m_columns(std::move(columns)), m_rowCount(rowCount)
{
}

int ResultTable::columnIndex(QAnyStringView name) const
{
    const auto normalise = [](auto text) {
        std::string key;
        key.reserve(text.size());
        for (const auto c : text) {
            const auto code = QChar(c).unicode();
            if (code != u'"')
                key += static_cast<char>(code >= u'a' && code <= u'z' ? code - 32 : code);
        }
        return key;
    };
    const auto found = m_layout->names.find(name.visit(normalise));
    return found == m_layout->names.end() ? -1 : found->second;
}

bool ResultTable::isNull(int row, int column) const
{
    const std::vector<bool>& null = m_columns[column].null;
    return !null.empty() && null[row];
}

QByteArrayView ResultTable::rawBytes(int row, int column) const
{
    const ColumnData& data = m_columns[column];
    const quint32 from = row == 0 ? 0 : data.ends[row - 1];
    return {data.bytes.data() + from, static_cast<qsizetype>(data.ends[row] - from)};
}

qint64 ResultTable::rawInteger(int row, int column) const
{
    const ColumnData& data = m_columns[column];
    return data.int32.empty() ? data.int64[row] : data.int32[row];
}

QString ResultTable::text(int row, int column) const
{
    if (isNull(row, column))
        return {};
    if (!m_columns[column].ends.empty())
        return fromWindows1252(rawBytes(row, column));
    return value(row, column).toString();
}

qint64 ResultTable::integer(int row, int column) const
{
    if (isNull(row, column))
        return 0;
    const ColumnInfo& info = m_layout->columns[column];
    const bool whole = info.type == SQL_LONG || info.type == SQL_SHORT || info.type == SQL_INT64;
    return whole && info.scale == 0 ? rawInteger(row, column) : value(row, column).toInteger();
}

double ResultTable::number(int row, int column) const
{
    if (isNull(row, column))
        return 0;
    const ColumnInfo& info = m_layout->columns[column];
    switch (info.type) {
    case SQL_DOUBLE:
    case SQL_FLOAT:
        return m_columns[column].real[row];
    case SQL_LONG:
    case SQL_SHORT:
    case SQL_INT64:
        return scaled(rawInteger(row, column), info.scale);
    default:
        return value(row, column).toDouble();
    }
}

QDate ResultTable::date(int row, int column) const
{
    return value(row, column).toDate();
}

QDateTime ResultTable::dateTime(int row, int column) const
{
    return value(row, column).toDateTime();
}

QByteArray ResultTable::bytes(int row, int column) const
{
    if (isNull(row, column))
        return {};
    return m_columns[column].ends.empty() ? value(row, column).toBytes()
                                          : rawBytes(row, column).toByteArray();
}

Value ResultTable::value(int row, int column) const
{
    if (isNull(row, column))
        return {};
    const ColumnInfo& info = m_layout->columns[column];
    switch (info.type) {
    case SQL_DOUBLE:
    case SQL_FLOAT:
        return m_columns[column].real[row];
    case SQL_SHORT:
    case SQL_LONG:
    case SQL_INT64:
        if (info.scale < 0)
            return scaled(rawInteger(row, column), info.scale);
        return rawInteger(row, column);
    case SQL_BOOLEAN:
        return rawInteger(row, column);
    case SQL_TYPE_DATE:
        return dateOfDay(rawInteger(row, column));
    case SQL_TYPE_TIME:
        return timeOfTicks(rawInteger(row, column)).toString("hh:mm:ss");
    case SQL_TIMESTAMP: {
        const qint64 ticks = rawInteger(row, column);
        const qint64 day = std::floor(static_cast<double>(ticks) / ticksPerDay);
        return QDateTime(dateOfDay(day), timeOfTicks(ticks - day * ticksPerDay));
    }
    default:
        if (info.binary)
            return rawBytes(row, column).toByteArray();
        return fromWindows1252(rawBytes(row, column));
    }
}

// Values that compare equal get the same bytes.
void ResultTable::appendKey(std::string& key, int column, const Value& value) const
{
    const auto appendNumber = [&key](char kind, double number) {
        key += kind;
        number += 0.0; // -0 is 0
        key.append(reinterpret_cast<const char*>(&number), sizeof number);
    };
    const ColumnInfo& info = m_layout->columns[column];
    if (value.isNull()) {
        key += 'n';
    } else if (info.type == SQL_TYPE_DATE || info.type == SQL_TIMESTAMP) {
        appendNumber('d', static_cast<double>(value.toDateTime().toMSecsSinceEpoch()));
    } else if (!m_columns[column].ends.empty() || info.type == SQL_TYPE_TIME) {
        QString text = value.toString();
        while (text.endsWith(' '))
            text.chop(1);
        const std::string bytes = text.toUpper().toStdString();
        key += 't' + std::to_string(bytes.size()) + ':' + bytes;
    } else if (value.type() == Value::Type::Text) {
        bool ok = false;
        const double number = value.toString().trimmed().toDouble(&ok);
        ok ? appendNumber('f', number) : void(key += 'x'); // a text that is no number equals none
    } else {
        appendNumber('f', value.toDouble());
    }
}

std::vector<int> ResultTable::rowsWith(const std::vector<int>& columns,
                                       const std::vector<Value>& values) const
{
    if (m_rowCount == 0)
        return {};
    const QMutexLocker lock(&m_indexLock);
    const auto [entry, isNew] = m_indexes.try_emplace(columns);
    Index& index = entry->second;
    std::string key;
    if (isNew) {
        for (int row = 0; row < m_rowCount; ++row) {
            key.clear();
            for (const int column : columns)
                appendKey(key, column, value(row, column));
            index[key].push_back(row);
        }
    }
    key.clear();
    for (size_t i = 0; i < columns.size(); ++i)
        appendKey(key, columns[i], values[i]);
    const auto found = index.find(key);
    return found == index.end() ? std::vector<int>() : found->second;
}
