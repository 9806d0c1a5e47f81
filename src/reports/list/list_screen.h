#pragma once

#include "core/database/value.h"
#include "reports/screen_result.h"

#include <QList>
#include <QStringList>

#include <functional>
#include <optional>

class Desk;
class FieldReader;
class GridWindow;
struct ScreenRequest;

struct ListField
{
    QString heading = {};
    QString column = {};      // of the result; "#" counts the records; "*" in a name is the key of the line
    QString pattern = {};     // of a number or a date; none: as stored
    QString currOpt = {};     // how figures follow the currency: "B" amounts, "S" prices; none: no money
    QString over = {};        // a caption above the heading, shared with the neighbours that have the same
    Qt::Alignment align = {}; // none: numbers right, all else left
    QString colour = {};      // a name of the user's colour scheme
    std::optional<QString> zero = {}; // what 0 reads as
    bool isList = false;              // one name below the other; of any other text, the lines run on
    bool hidden = false;
    // Money of today, whatever the record's period: the latest rate converts it. Not with recordsAcross.
    bool isLatest = false;
    // What a click on a cell with a text does. The record has all that the SQL selects.
    std::function<ScreenResult(GridWindow& window, const FieldReader& record)> open = {};
    QString hint = {}; // over a cell with a text, for which "$TEXT" stands
};

// One of the rows that a record fills.
struct ListLine
{
    QString key = {};     // none: a heading, with nothing but its caption
    QString caption = {}; // for a field without a column
    bool isTotal = false;
};

// A list in the option bar. What the user takes there becomes an option of the request, and the screen opens
// again with it.
struct ListChoice
{
    QString list = {};   // name of the control: "scbcombo3"
    QString option = {}; // "product"; an entry's code becomes "productCode"
    QString prompt = {}; // a first entry that chooses nothing; without one the first entry holds at once
    QStringList entries = {};
    QString sql = {}; // further entries and, in a second column, their codes
};

// A screen with a row for each record of a result and a column for each field:
//
//     registry.add("ShowCompanyCreditRatings", ListScreen{
//         .sql = "SELECT RATDATE, AMOUNT, RATING FROM ... WHERE CO_CODE = :CODE ORDER BY RATDATE $ORDER",
//         .fields = {{"Date", "RATDATE", "dd/MM/yyyy"},
//                    {"Amount", "AMOUNT", "0.00", "B"},
//                    {"Rating", "RATING"}},
//         .periodField = "RATDATE"});
//
// :CODE is that of the company or group, :PRODUCT the request's option "product". $ORDER is DESC or ASC, as
// the user wants to see years, and $YEARS their number.
//
// When no field has a heading, headings and currencies are those of the display formats, column by column.
struct ListScreen
{
    QString sql = {};
    SqlValues values = {}; // that the SQL names besides those of the request
    QList<ListField> fields = {};
    QString key = {};         // column with what a row stands for, kept as the key of its data
    QString periodField = {}; // period or date whose rates convert a record's money
    int fixedColumns = 1;
    QString missing = {};    // what Null reads as
    bool opensEmpty = false; // without records the headings alone; else nothing opens
    QString layout = {};     // of the display formats, where the screen has several
    QStringList order = {};  // by which the program sorts the records: {"SRDT DESC", "CO_NAME"}; else the SQL

    QStringList sections = {};  // a heading row wherever one of these columns changes
    QList<ListLine> lines = {}; // a row for each from one record; those without a text are left out
    QStringList totals = {};    // columns that a last row adds up, those of the latest period alone
    bool recordsAcross = false; // a column for each record; fields down to the period are headings
    QList<ListChoice> choices = {};
    QString go = "BtnGo"; // the button beside the choices; none: a choice is followed at once

    // Opens it in the generic window; openList() does in others.
    ScreenResult operator()(const ScreenRequest& request, Desk& desk) const;
};
