#include "core/database/result_table.h"

#include "core/database/database_error.h"
#include "platform/text/windows1252.h"

#include <firebird/Interface.h>

#include <algorithm>
#include <bit>
#include <cstring>

namespace {

constexpr qint64 epochDay = 2400001; // the Julian day of the server's day 0, 17 November 1858
constexpr size_t blockSize = 65536;
constexpr int firstRows = 16;
constexpr size_t keptBlocks = 512; // 32 MB

struct BlockStore
{
    QMutex mutex;
    std::vector<char*> blocks;
};

BlockStore& blockStore()
{
    static BlockStore* store = new BlockStore; // outlives every result
    return *store;
}

Block makeBlock(size_t size)
{
    if (size <= blockSize / 2 || size > blockSize)
        return Block(new char[size], {size});
    BlockStore& store = blockStore();
    const QMutexLocker lock(&store.mutex);
    if (store.blocks.empty())
        return Block(new char[blockSize], {blockSize});
    char* const block = store.blocks.back();
    store.blocks.pop_back();
    return Block(block, {blockSize});
}

QDate dateOfDay(ISC_DATE day)
{
    return QDate::fromJulianDay(day + epochDay);
}

QTime timeOfTicks(ISC_TIME ticks)
{
    return QTime::fromMSecsSinceStartOfDay(static_cast<int>(ticks / (ISC_TIME_SECONDS_PRECISION / 1000)));
}

bool holdsBytes(unsigned type)
{
    return type == SQL_VARYING || type == SQL_TEXT || type == SQL_BLOB;
}

double scaled(qint64 number, int scale)
{
    static const double powers[] = {1,    1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8, 1e9,
                                    1e10, 1e11, 1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18};
    return number / powers[-scale];
}

} // namespace

void FreeBlock::operator()(char* block) const
{
    if (size == blockSize) {
        BlockStore& store = blockStore();
        const QMutexLocker lock(&store.mutex);
        if (store.blocks.size() < keptBlocks) {
            store.blocks.push_back(block);
            return;
        }
    }
    delete[] block;
}

void ResultLayout::add(ColumnInfo column, unsigned size)
{
    names.try_emplace(column.name.toUpper().toStdString(), static_cast<int>(columns.size()));
    column.offset = static_cast<unsigned>(rowSize);
    rowSize += size;
    columns.push_back(std::move(column));
}

void ResultLayout::finish()
{
    const auto nullBytes = static_cast<unsigned>((columns.size() + 7) / 8);
    for (ColumnInfo& column : columns)
        column.offset += nullBytes;
    rowSize += nullBytes;
    blockShift = std::bit_width(std::max<size_t>(blockSize / rowSize, 1)) - 1;
}

char* ResultRows::add(const ResultLayout& layout)
{
    const int blockRows = 1 << layout.blockShift;
    const int inBlock = m_count & (blockRows - 1);
    if (inBlock == 0) {
        m_room = m_count == 0 ? std::min(firstRows, blockRows) : blockRows; // most results are small
        m_blocks.push_back(makeBlock(layout.rowSize * m_room));
    } else if (inBlock == m_room) {
        auto whole = makeBlock(layout.rowSize * blockRows);
        std::memcpy(whole.get(), m_blocks.back().get(), layout.rowSize * m_room);
        m_blocks.back() = std::move(whole);
        m_room = blockRows;
    }
    ++m_count;
    char* const row = m_blocks.back().get() + inBlock * layout.rowSize;
    std::memset(row, 0, (layout.columns.size() + 7) / 8);
    return row;
}

BytesCell ResultRows::keep(const char* data, size_t length)
{
    if (m_bytes.empty() || length > m_bytesSize - m_bytesUsed) {
        m_bytesSize = std::max(length, std::clamp<size_t>(m_bytesSize * 4, 1024, blockSize));
        m_bytes.push_back(makeBlock(m_bytesSize));
        m_bytesUsed = 0;
    }
    char* const place = m_bytes.back().get() + m_bytesUsed;
    std::memcpy(place, data, length);
    m_bytesUsed += length;
    return {place, length};
}

ResultTable::ResultTable() : m_layout(std::make_shared<ResultLayout>()) {}

ResultTable::ResultTable(std::shared_ptr<const ResultLayout> layout, ResultRows rows)
    : m_layout(std::move(layout)), m_rows(std::move(rows))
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

template <typename T>
T ResultTable::cell(int row, int column) const
{
    T value;
    std::memcpy(&value, m_rows.row(*m_layout, row) + m_layout->columns[column].offset, sizeof value);
    return value;
}

bool ResultTable::isNull(int row, int column) const
{
    if (row < 0 || row >= m_rows.count() || column < 0 || column >= columnCount())
        return true;
    return m_rows.row(*m_layout, row)[column / 8] >> (column % 8) & 1;
}

QByteArrayView ResultTable::rawBytes(int row, int column) const
{
    const auto place = cell<BytesCell>(row, column);
    return {place.data, static_cast<qsizetype>(place.length)};
}

qint64 ResultTable::rawInteger(int row, int column) const
{
    switch (m_layout->columns[column].type) {
    case SQL_SHORT:
        return cell<qint16>(row, column);
    case SQL_INT64:
        return cell<qint64>(row, column);
    default:
        return cell<qint32>(row, column);
    }
}

QString ResultTable::text(int row, int column) const
{
    if (isNull(row, column))
        return {};
    if (holdsBytes(m_layout->columns[column].type))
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
        return cell<double>(row, column);
    case SQL_FLOAT:
        return cell<float>(row, column);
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
    if (isNull(row, column))
        return {};
    // Without the time, which would be looked up in its zone.
    if (const unsigned type = m_layout->columns[column].type; type == SQL_TYPE_DATE || type == SQL_TIMESTAMP)
        return dateOfDay(cell<ISC_DATE>(row, column));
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
    if (holdsBytes(m_layout->columns[column].type))
        return rawBytes(row, column).toByteArray();
    return value(row, column).toBytes();
}

Value ResultTable::value(int row, int column) const
{
    if (isNull(row, column))
        return {};
    const ColumnInfo& info = m_layout->columns[column];
    switch (info.type) {
    case SQL_DOUBLE:
        return cell<double>(row, column);
    case SQL_FLOAT:
        return cell<float>(row, column);
    case SQL_SHORT:
    case SQL_LONG:
    case SQL_INT64:
        if (info.scale < 0)
            return scaled(rawInteger(row, column), info.scale);
        return rawInteger(row, column);
    case SQL_BOOLEAN:
        return static_cast<int>(cell<char>(row, column));
    case SQL_TYPE_DATE:
        return dateOfDay(cell<ISC_DATE>(row, column));
    case SQL_TYPE_TIME:
        return timeOfTicks(cell<ISC_TIME>(row, column)).toString("hh:mm:ss");
    case SQL_TIMESTAMP: {
        const auto time = cell<ISC_TIMESTAMP>(row, column);
        return QDateTime(dateOfDay(time.timestamp_date), timeOfTicks(time.timestamp_time));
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
    } else if (holdsBytes(info.type) || info.type == SQL_TYPE_TIME) {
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
    if (m_rows.count() == 0)
        return {};
    const QMutexLocker lock(&m_indexLock);
    const auto [entry, isNew] = m_indexes.try_emplace(columns);
    Index& index = entry->second;
    std::string key;
    if (isNew) {
        for (int row = 0; row < m_rows.count(); ++row) {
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
