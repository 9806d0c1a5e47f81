#pragma once

#include "core/database/record_set.h"
#include "core/figures/number.h"
#include "templates/engine/template_layout.h"

// Neighbouring fields of one table, which one statement reads.
struct TemplateBatch
{
    QString table;
    bool isGrowth = false;
    QString periodColumn;
    int periods = 0; // 0: all
    QString condition;
    QList<const TemplateField*> fields;

    bool accepts(const TemplateField& field) const
    {
        return !fields.isEmpty() && field.table == table && field.isGrowth == isGrowth;
    }
    void add(const TemplateField& field, const TemplateSection& section);
};

// What a batch found about a company, the newest record first. Empty when the server refused the statement.
class TemplateRecords
{
public:
    TemplateRecords(TFIBXConnection& database, int company, const TemplateBatch& batch);

    bool isRead() const { return m_isRead; }
    int count() const { return m_records.RecordCount(); }
    // YYYYMM; empty when the records tell no periods, or several have the same.
    const QList<int>& periods() const { return m_periods; }
    int recordBefore(int record) const; // of the period before; -1: it is missing

    Value value(int record, int field) const; // field: its index in the batch

private:
    void read(TFIBXConnection& database, int company, const TemplateBatch& batch);
    void findPeriods(const QString& column);

    TRecordSet m_records;
    bool m_isRead = false;
    QList<int> m_periods;
};

// How far neighbouring periods lie from each other: 3 for quarters, 12 for years.
int monthsApart(const QList<int>& periods);

// As a report shows it: figures with two decimals, but for periods and numbers of shares.
struct TemplateValue
{
    QString text;
    std::optional<double> figure = {};
};
TemplateValue templateValue(const Value& value, const QString& field);
// In per cent; "NA" from nothing and, unless a loss is wanted, between loss and profit.
TemplateValue templateGrowth(const Number& now, const Number& before, bool showLoss);
