#pragma once

#include <QString>

#include <optional>

// By what the records of a view are told apart in time; None: it has no periods.
enum class Step { None, Day, Week, Month, Year };

// One view of a commodity, as the database describes it.
struct SubModule
{
    int id = 0;          // of its layout
    QString module = {}; // "PRICE", as in the tree
    QString name = {};   // "PRICE", "YEARLY", "TIME SERIES"

    QString table = {};
    QString time = {}; // of a record: a column, or FORMATDATETIME(column,'yyyymm')
    Step step = Step::None;
    bool isComparison = false; // of the latest period with those of years before
    QString periods = {};      // how many are shown at first: months or years, "1.5" too

    QString order = {}; // of the rows, before that of the layout
    int fixedRows = 0;
    int fixedCols = 0;
    int chart = 0;  // 0: none
    int panel = 0;  // 0: none
    int levels = 0; // that open below a row

    bool operator==(const SubModule&) const = default;
};

std::optional<SubModule> findSubModule(const QString& commodity, const QString& module, const QString& name);
std::optional<SubModule> findSubModule(const QString& commodity, int id);
