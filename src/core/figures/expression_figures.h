#pragma once

#include "core/database/record_set.h"
#include "core/database/select_statement.h"

#include <QHash>
#include <QStringList>

#include <exception>
#include <functional>
#include <optional>

// The figures of rows that hold SQL expressions over a table D: one statement for all of them, an alias for
// each. When the server refuses it, each expression is read alone, and what it refuses then period by period:
// a division by 0 in one quarter costs no other figure.
class ExpressionFigures
{
public:
    // A statement with its tables and conditions, but no columns.
    using Frame = std::function<SelectStatement()>;
    // keys: the columns of D by which figures are found.
    ExpressionFigures(TFIBXConnection& database, Frame frame, const QStringList& keys,
                      const QStringList& expressions);

    // Nothing without a record, for Null and for a text such as 'NA'. Throws for what the server refuses.
    std::optional<double> value(const QString& expression, const SqlValues& key);

private:
    struct Column
    {
        std::shared_ptr<TRecordSet> records = {}; // null: the server refuses the expression for some of them
        QString alias = {};
        std::exception_ptr fault = {}; // it is no expression over these tables
    };

    SelectStatement statement() const;
    bool read(const QStringList& expressions);

    TFIBXConnection& m_database;
    Frame m_frame;
    QStringList m_keys;
    QHash<QString, Column> m_columns;
};
