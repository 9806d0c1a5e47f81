#pragma once

#include "core/database/record_set.h"
#include "core/figures/layout_row.h"

#include <exception>
#include <functional>
#include <map>

class TFIBXConnection;

// The records behind the figures of a screen. Each table is read once, when a row first needs it, and every
// figure finds its record by period (and company), never by position.
class FigureTables
{
public:
    using Reader = std::function<TRecordSet(const LayoutRow& row)>;
    explicit FigureTables(Reader read) : m_read(std::move(read)) {}

    // Of the table that the row's figures come from; null: it has no record with this key. A table that
    // cannot be read throws for each figure, but is asked for once.
    const FieldReader* record(const LayoutRow& row, const SqlValues& key);
    // The table itself, for those who go through thousands of its records.
    const TRecordSet& records(const LayoutRow& row) { return table(row).records; }
    // One that is read already.
    void add(const TRecordSet& records, const LayoutRow& like = {});

private:
    struct Table
    {
        TRecordSet records;
        std::exception_ptr refused;
    };

    Table& table(const LayoutRow& row);

    Reader m_read;
    std::map<QStringList, Table> m_tables;
};

// The columns of a table D that may hold figures: "D.CO_CODE, D.YRC, ...". Long texts such as notes would
// take most of the time.
QString figureColumns(TFIBXConnection& database, const QString& table);

// Records of a table D together with the column that the row links to: from its link table, by company and by
// the field given. The condition is one on D: "D.CO_CODE = ?".
TRecordSet linkedRecords(TFIBXConnection& database, const QString& table, const QString& field,
                         const LayoutRow& row, const QString& condition, const SqlValues& values);
