#pragma once

#include "core/figures/books.h"
#include "core/figures/strict_formula.h"
#include "core/groups/company_groups.h"

#include <span>

// Which tables a screen of groups reads.
struct GroupTables
{
    BookTables books;
    // Of results there are many, so only those are read that are shown. This table has the latest periods of
    // each company (LATEST, LATEST1, ... LATEST9), all of so many months.
    QString latestPeriods = {};
    int months = 12;
};

// Balance sheets ("B") or profit and loss accounts ("P").
GroupTables statementTables(const QString& statement);

// The books of one company for one year, or for one period of results.
struct GroupEntry
{
    int company = 0;
    int year = 0; // results: their period
    int period = 0;
    int months = 0;
    int place = 0; // among all entries

    bool operator==(const GroupEntry&) const = default;
};
using GroupEntries = std::vector<GroupEntry>;

// What the companies of a group have published. Each table is read once; a column of a screen is then any
// choice of entries, added up.
class GroupBooks
{
public:
    // count: how many years or periods are shown.
    GroupBooks(TFIBXConnection& database, const CompanyCodes& companies, const QString& displayType,
               const GroupTables& tables, int count);
    GroupBooks(const GroupBooks&) = delete;
    GroupBooks& operator=(const GroupBooks&) = delete;

    const BookTables& tables() const { return m_tables.books; }
    const QString& displayType() const { return m_displayType; }

    // As groups show them: INDFIELDNAME takes the place of FIELDNAME.
    const QList<LayoutRow>& rows();
    QList<LayoutRow> subItems(const LayoutRow& parent);

    // The latest ones that any company has, newest first.
    const QList<int>& years() const { return m_years; }

    // One for each company and year, the later where a year has two; a company's newest first.
    const GroupEntries& entries() const { return m_entries; }
    GroupEntries latest() const; // of each company, however old
    GroupEntries ofYear(int year) const;

    struct Company
    {
        int code;
        QString name;
    };
    const QList<Company>& companies(); // by name
    std::span<const GroupEntry> entriesOf(int company) const;

    // An empty part counts 0 in a figure, unless something is taken off it. A figure without any part is
    // missing, and so is a sum of such.
    std::optional<double> sum(const LayoutRow& row, std::span<const GroupEntry> entries,
                              bool annualised = false);

private:
    // A row's formula over the table that has its figures.
    struct Source
    {
        StrictFormula formula;
        const ResultTable* table;
        std::vector<int> columns;
        const std::vector<int>* records; // of each entry; -1: none
        bool isLevel;                    // which nothing annualises
    };

    QString selectFrom(const QString& table) const;
    TRecordSet readYears(int count);
    TRecordSet readResults(int count);
    void addEntries(const TRecordSet& records);
    const Source& sourceOf(const LayoutRow& row);
    const std::vector<int>& recordsIn(const QString& name, const ResultTable& table);
    Number figure(const Source& source, const GroupEntry& entry);

    TFIBXConnection& m_database;
    CompanyCodes m_members;
    QString m_displayType;
    GroupTables m_tables;
    FigureTables m_records;
    GroupEntries m_entries;
    QList<int> m_years;
    std::optional<QList<Company>> m_companies;
    std::optional<QList<LayoutRow>> m_rows;
    std::optional<QList<LayoutRow>> m_subItems;
    std::map<QString, std::vector<int>> m_places;
    std::map<std::pair<QString, QString>, Source> m_sources;
    std::vector<Number> m_parts;
};
