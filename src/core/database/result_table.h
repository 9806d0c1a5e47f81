#pragma once

#include "core/database/value.h"

#include <QAnyStringView>
#include <QHash>
#include <QMutex>

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

struct ColumnInfo
{
    QString name;
    unsigned type = 0; // the client library's type code, SQL_...
    int subType = 0;
    int scale = 0;  // -2: the whole number 1250 stands for 12.50
    int length = 0; // of texts, in characters
    bool binary = false;
    bool isPrice = false; // 0 is read as Null
    unsigned offset = 0; // of the cell in its row
};

// Where a text, picture or other cell of changing length lies.
struct BytesCell
{
    const char* data;
    size_t length;
};

// The columns of a statement and how its rows lie in memory: a bit for each Null, then the cells as the
// server sends them, long ones as a BytesCell.
struct ResultLayout
{
    void add(ColumnInfo column, unsigned size);
    void finish();

    std::vector<ColumnInfo> columns;
    std::unordered_map<std::string, int> names;
    size_t rowSize = 0;
    int blockShift = 0; // a block holds 1 << blockShift rows
};

// Memory of a result. Blocks of the common size are used again by later results: fresh memory from the system
// costs more than reading the rows into it.
struct FreeBlock
{
    size_t size = 0;
    void operator()(char* block) const;
};
using Block = std::unique_ptr<char[], FreeBlock>;

// The rows while they are read, in blocks that never move.
class ResultRows
{
public:
    // A row without Nulls whose cells are not yet set.
    char* add(const ResultLayout& layout);
    BytesCell keep(const char* data, size_t length);

    int count() const { return m_count; }
    const char* row(const ResultLayout& layout, int row) const
    {
        const int inBlock = row & ((1 << layout.blockShift) - 1);
        return m_blocks[row >> layout.blockShift].get() + inBlock * layout.rowSize;
    }

private:
    int m_count = 0;
    int m_room = 0; // rows that the last block holds
    std::vector<Block> m_blocks;
    std::vector<Block> m_bytes;
    size_t m_bytesUsed = 0; // of the last block
    size_t m_bytesSize = 0;
};

// All rows of a result. Nothing changes after reading, so threads may share one. Rows and columns count from
// 0.
class ResultTable
{
public:
    ResultTable();
    ResultTable(std::shared_ptr<const ResultLayout> layout, ResultRows rows);

    int rowCount() const { return m_rows.count(); }
    int columnCount() const { return static_cast<int>(m_layout->columns.size()); }
    const ColumnInfo& info(int column) const { return m_layout->columns[column]; }
    int columnIndex(QAnyStringView name) const; // -1 when there is none

    bool isNull(int row, int column) const;
    QString text(int row, int column) const;
    qint64 integer(int row, int column) const;
    double number(int row, int column) const;
    QDate date(int row, int column) const;
    QDateTime dateTime(int row, int column) const;
    QByteArray bytes(int row, int column) const;
    Value value(int row, int column) const;

    // Rows whose columns have these values, in their order. Texts compare without letter case and trailing
    // blanks, Null equals Null. The first call for a set of columns makes an index.
    std::vector<int> rowsWith(const std::vector<int>& columns, const std::vector<Value>& values) const;

private:
    using Index = std::unordered_map<std::string, std::vector<int>>;

    template <typename T>
    T cell(int row, int column) const;
    QByteArrayView rawBytes(int row, int column) const;
    qint64 rawInteger(int row, int column) const;
    void appendKey(std::string& key, int column, const Value& value) const;

    std::shared_ptr<const ResultLayout> m_layout;
    ResultRows m_rows;
    mutable QMutex m_indexLock;
    mutable std::map<std::vector<int>, Index> m_indexes;
};
