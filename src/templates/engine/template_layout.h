#pragma once

#include <QList>
#include <QRect>
#include <QString>

#include <optional>

class TFIBXConnection;

// The two tables of a template, as its node names them: "SCHEDULEFMTVOLK~SCHEDULEDETVOLK".
struct TemplateKey
{
    QString format; // sections
    QString detail; // their cells

    // Nothing for a text that doesn't name two tables of the database.
    static std::optional<TemplateKey> of(const QString& node, TFIBXConnection& database);
};

// What single templates do in their own way.
struct TemplateOptions
{
    bool byDisplayType = false; // other rows for banks
    bool centredHeadings = false;
    bool followsMoney = false;   // figures are shown in the user's currency, else in rupees
    bool hidesZero = false;      // of expressions
    bool growthToLoss = false;   // has a figure; else "NA"
    bool inMillions = false;     // and the oldest year first, whatever the rows say
    bool tellsMillions = false;  // its rows and its section are in millions as they are
    bool roundsTotals = false;   // the third row has no decimals
    bool shadesCaptions = false; // every fifth column
    bool isBordered = false;     // cells have frames in place of the grid's lines
    int columns = 0;             // of the grid; 0: as many as the rows need
    int rows = 0;

    bool oldestFirst = false; // of records side by side or one below the other
    // The last statement of a template.
    enum class Order { AsOthers, NewestFirst, ByFirstField };
    Order lastOrder = Order::AsOthers;
    int lastRecords = 0;       // 0: as many as its section says
    bool lastHasChange = true; // in per cent, when it has a condition
};
TemplateOptions templateOptions(const TemplateKey& key);

struct TemplateSection
{
    int id = 0;
    QString name; // in capitals
    QString caption;
    QRect cells; // of the caption; the rows of its fields count from there
    bool bold = false;
    QString format; // "GRID", "IMAGE", "CHART"
    QString periodColumn;
    int periods = 0; // 0: all
    QString condition;

    bool hasHeading() const { return cells.y() >= 0; }
};

// A table besides the field's own, joined where two columns are the same.
struct TemplateLink
{
    QString table;
    QString column;
    QString withTable;
    QString withColumn;
};

struct TemplateField
{
    int section = 0; // its index
    QString field;   // column or expression
    QString table;   // "AG~2": AG, in a statement of its own
    QString caption;
    QRect cells;
    int valueColumn = 0;
    int width = -1; // of the column; -1: not given
    QString currOpt;
    bool bold = false;
    bool isGrowth = false;  // over the period before
    bool goesAcross = true; // records stand side by side, else one below the other
    Qt::Alignment align = Qt::AlignRight;
    QList<TemplateLink> links;
    QString rule; // of an expression; with a table: which records
    QString expression;
    int graph = 0;
};

struct TemplateLayout
{
    QList<TemplateSection> sections;
    QList<TemplateField> fields; // in the order in which they are filled
    TemplateOptions options;

    QSize size() const;
};

// The rows in use. Where a template tells banks from others, those of the company's display type.
TemplateLayout readTemplate(TFIBXConnection& database, const TemplateKey& key, const TemplateOptions& options,
                            const QString& displayType = {});
