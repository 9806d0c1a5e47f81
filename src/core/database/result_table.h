#pragma once

#include "core/database/value.h"

#include <QHash>
#include <QReadWriteLock>

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

// What a column holds and how the database declares it.
struct ColumnInfo
{
    QString name;
    int sqlType = 0;
    int subType = 0;
    int scale = 0;  // -2: the whole number 1250 stands for 12.50
    int length = 0; // declared length of texts, in characters
};

// All rows of a result, column by column, each in the smallest form that holds it. Does not change after
// reading, so threads may share one. Rows and columns count from 0.
class ResultTable
{
public:
    // How the cells of a column are held.
    enum class Storage { Int32, Int64, Double, Bytes };

    struct Column
    {
        ColumnInfo info;
        Storage storage = Storage::Int32;
        std::vector<bool> null; // empty while no cell is Null
        std::vector<qint32> int32;
        std::vector<qint64> int64;
        std::vector<double> real;
        std::vector<quint32> ends; // where each cell's bytes end
        std::string bytes;
    };

    int rowCount() const { return m_rowCount; }
    int columnCount() const { return static_cast<int>(m_columns.size()); }
    const ColumnInfo& info(int column) const { return m_columns[column].info; }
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
    // blanks. The first call for a set of columns makes an index.
    const std::vector<int>& rowsWith(const std::vector<int>& columns, const std::vector<Value>& values) const;

private:
    friend class ResultBuilder;
    using Index = QHash<QByteArray, std::vector<int>>;

    int m_rowCount = 0;
    std::vector<Column> m_columns;
    std::unordered_map<std::string, int> m_names;
    mutable QReadWriteLock m_indexLock;
    mutable std::map<std::vector<int>, std::unique_ptr<Index>> m_indexes;
};
