#pragma once

#include "core/database/value.h"
#include "core/figures/number.h"

#include <QAnyStringView>

#include <memory>

class ResultTable;

enum FieldCategory {
    ftUnknown = 0,
    ftString = 1,
    ftSmallint = 2,
    ftInteger = 3,
    ftBoolean = 5,
    ftFloat = 6,
    ftCurrency = 7,
    ftDate = 9,
    ftTime = 10,
    ftDateTime = 11,
    ftBlob = 15,
    ftMemo = 16,
    ftLargeint = 25,
    ftTimeStamp = 36
};

// Reads the current row of a result. Columns count from 0. Null reads as "" and 0; FieldAsVariant keeps it,
// and FieldAsNumber, by which figures are read: what a company didn't publish isn't 0. A loop over many rows
// looks its columns up once: const int sales = set.FieldIndex("SALES").
class FieldReader
{
public:
    int FieldCount() const;
    QString FieldName(int index) const;
    // Letter case and double quotes do not matter. A name that the result lacks throws a DatabaseError.
    int FieldIndex(QAnyStringView name) const;
    bool HasField(QAnyStringView name) const;
    FieldCategory FieldType(int index) const;
    bool FieldHasDecimals(int index) const; // also one whose type is that of whole numbers

    bool FieldIsNull(int index) const;
    QString FieldAsString(int index) const;
    int FieldAsInteger(int index) const;
    double FieldAsFloat(int index) const;
    Number FieldAsNumber(int index) const; // missing without a row
    QDate FieldAsDate(int index) const;
    QDateTime FieldAsDateTime(int index) const;
    QByteArray FieldAsBytes(int index) const;
    Value FieldAsVariant(int index) const;

    bool FieldByNameIsNull(QAnyStringView name) const { return FieldIsNull(FieldIndex(name)); }
    QString FieldByNameAsString(QAnyStringView name) const { return FieldAsString(FieldIndex(name)); }
    int FieldByNameAsInteger(QAnyStringView name) const { return FieldAsInteger(FieldIndex(name)); }
    double FieldByNameAsFloat(QAnyStringView name) const { return FieldAsFloat(FieldIndex(name)); }
    Number FieldByNameAsNumber(QAnyStringView name) const { return FieldAsNumber(FieldIndex(name)); }
    QDate FieldByNameAsDate(QAnyStringView name) const { return FieldAsDate(FieldIndex(name)); }
    QDateTime FieldByNameAsDateTime(QAnyStringView name) const { return FieldAsDateTime(FieldIndex(name)); }
    QByteArray FieldByNameAsBytes(QAnyStringView name) const { return FieldAsBytes(FieldIndex(name)); }
    Value FieldByNameAsVariant(QAnyStringView name) const { return FieldAsVariant(FieldIndex(name)); }

    // All rows, whatever the current one and the filter.
    const ResultTable& table() const { return *m_table; }

protected:
    FieldReader();
    explicit FieldReader(std::shared_ptr<const ResultTable> table);
    ~FieldReader() = default;
    FieldReader(const FieldReader&) = default;
    FieldReader(FieldReader&&) = default;
    FieldReader& operator=(const FieldReader&) = default;
    FieldReader& operator=(FieldReader&&) = default;

    void checkColumn(int index) const;

    std::shared_ptr<const ResultTable> m_table;
    int m_row = -1; // row of the table, -1 when there is none
};
