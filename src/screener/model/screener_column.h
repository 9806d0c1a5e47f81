#pragma once

#include <QStringList>

// One column of a screen: a field, a formula or a share's return or risk. Texts are kept as they are stored,
// so that a saved screen comes back to the letter.
struct ScreenerColumn
{
    // What the user reads and changes.
    QString header;       // where the field comes from: "FINANCE - PROFIT AND LOSS ACCOUNT"
    QString caption;      // "[Net Sales]"
    QString alias;        // "AG_FINANCE"; with a number behind it, a further use of the same table
    bool display = true;  // shown in the output
    QString order;        // "", "Asc", "Desc"
    QString period;       // "", "Latest", "Latest1" (the period before), "202603", "Between #...# And #...#"
    QString proximity;    // days that a price may be older than the day asked for
    QStringList criteria; // one of them must hold; an empty one ends the list

    // What its statement needs. Lists with one entry for each table are joined by ",".
    QString field;               // "[TAG].[STO]-[TAG].[EXD]"
    QString table;               // "AG"
    QString keys;                // "AG.co_code"
    QString type;                // "N" number, "C" text, "D" date, "M" long text
    QString latestColumns;       // "YRC_LATEST"
    QString periodColumns;       // "AG.YRC"; ",": none
    QString actualField;         // kept for those who read the document
    QString database;            // the same
    QString linkTable;           // tables in which a code is looked up: "ANCMTNEW"
    QString linkField;           // "ANCMTNEW.ANC_CODE"
    QString displayField;        // what is shown in place of the code
    QString linkDatabase;        // kept
    QString sqlAlias;            // "TAG", or the alias when that has a number
    QStringList formulaCriteria; // "formula-Growth|([TAG].[NP]/...)": the formulas that criteria name
    QString extraSelect;         // "(Select ...)" that takes the place of the table
    QString formulaAliases;      // of a formula
    QString linkAlias;           // "TANCMTNEW"
    QString currOpt;             // how figures follow the currency: "S", "B", "N"
    QString priority;            // whether consolidated figures may come first: "T", "F"

    QString formulaText; // of a formula, as its author wrote it; not stored with the screen

    enum class Kind { Field, Formula, StockReturn, Beta, Deviation };
    Kind kind() const;
    bool isFormula() const { return kind() == Kind::Formula; }
    bool isNumber() const; // and no text or date
    bool isRisk() const { return kind() == Kind::Beta || kind() == Kind::Deviation; }
    QString shownCaption() const;     // "Net Sales"
    QStringList usedCriteria() const; // trimmed, up to the first empty one

    bool operator==(const ScreenerColumn&) const = default;
};
