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

// What a column holds and how the database declares it.
struct ColumnInfo
{
    QString name;
    unsigned type = 0; // the client library's type code, SQL_...
    int subType = 0;
    int scale = 0;  // -2: the whole number 1250 stands for 12.50
    int length = 0; // of texts, in characters
    bool binary = false;
};

// The columns of a statement, shared by all its results.
struct ResultLayout
{
    std::vector<ColumnInfo> columns;
    std::unordered_map<std::string, int> names;
};

// The cells of one column in the smallest form that holds them; only the vectors for its type are used.
struct ColumnData
{
    std::vector<bool> null; // empty while no cell is Null
    std::vector<qint32> int32;
    std::vector<qint64> int64;
    std::vector<double> real;
    std::vector<quint32> ends; // where each cell's bytes end
    std::string bytes;
};

// All rows of a result. Nothing changes after reading, so threads may share one. Rows and columns count from
// 0.
class ResultTable
{
public:
    static constexpr qint64 ticksPerDay = 864000000; // a timestamp counts 1/10000 seconds

    ResultTable();
    ResultTable(std::shared_ptr<const ResultLayout> layout, std::vector<ColumnData> columns, int rowCount);

    int rowCount() const { return m_rowCount; }
    int columnCount() const { return static_cast<int>(m_columns.size()); }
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

    QByteArrayView rawBytes(int row, int column) const;
    qint64 rawInteger(int row, int column) const;
    void appendKey(std::string& key, int column, const Value& value) const;

    std::shared_ptr<const ResultLayout> m_layout;
    std::vector<ColumnData> m_columns;
    int m_rowCount = 0;
    mutable QMutex m_indexLock;
    mutable std::map<std::vector<int>, Index> m_indexes;
};
