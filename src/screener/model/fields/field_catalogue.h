#pragma once

#include "core/database/connection.h"

#include <QHash>
#include <QSet>

// What the database says about the tables that screens take their figures from. Read once, when a screen is
// opened.
class ScreenerCatalogue
{
public:
    explicit ScreenerCatalogue(TFIBXConnection& database);

    TFIBXConnection& database() const { return m_database; }

    // The table with each company's latest periods: "LATFIN" for "AG" and for its aliases. Empty: it has
    // none.
    QString GetYrcTableName(const QString& tableOrAlias) const;
    // What periods of such a table are: "F" financial years, "H" half-years, all others quarters.
    QString intervalType(const QString& yrcTable) const;
    QString GetPeriodColumn(const QString& yrcTable) const; // for groups: "\"YEAR\"" or "YRC"
    QString GetYrcLatest(const QString& table) const;       // "YRC_LATEST"; empty: no periods
    QString periodColumn(const QString& table) const;       // "YRC", "\"DATE\""
    int markCode(const QString& markName) const;            // of a corporate event; 0: unknown

    // "AG" for "TAG" and "AG_FINANCE1"; empty: no table of screens.
    QString tableOfAlias(const QString& alias) const;
    QString prefixOf(const QString& table) const; // "AG"

    bool hasColumn(const QString& table, const QString& column) const; // with or without quotes

private:
    struct Table
    {
        QString name;
        QString prefix;
        QString yrcTable;
        QString intervalType;
    };
    const Table* findTable(const QString& tableOrAlias) const;

    TFIBXConnection& m_database;
    QList<Table> m_tables;
    QHash<QString, QString> m_latestColumns;
    QHash<QString, int> m_marks;
};

// The period so many steps before one: years for "F", half-years for "H", else quarters. Four digits are a
// year.
QString ShiftPeriodCode(const QString& period, const QString& intervalType, int steps);
