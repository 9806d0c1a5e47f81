#include "screener/model/saved/screener_store.h"

#include "core/database/connection.h"
#include "screener/model/fields/column_of_field.h"
#include "screener/model/fields/field_catalogue.h"
#include "screener/model/saved/screener_document.h"

namespace {

// Where each kind is kept, and what its name and document are called there.
struct StoreTable
{
    StoreKind kind;
    StoreOwner owner;
    const char* table;
    const char* name;
    const char* document;
    const char* terms = ""; // of a formula
};

const StoreTable tables[] = {
    {StoreKind::Screen, StoreOwner::User, "SCREENERDETAILS", "QRY_NAME", "QRY_DETAIL"},
    {StoreKind::Screen, StoreOwner::Common, "COMMONSCREENERDETAILS", "QRY_NAME", "QRY_DETAIL"},
    {StoreKind::Screen, StoreOwner::Supplied, "QXSCREENERDETAILS", "QRY_NAME", "QRY_DETAIL"},
    {StoreKind::Template, StoreOwner::User, "TEMPLATES", "TMPLNAME", "QRYDETAIL"},
    {StoreKind::Template, StoreOwner::Common, "COMMONTEMPLATES", "TMPLNAME", "QRYDETAIL"},
    {StoreKind::Formula, StoreOwner::User, "FORMDEF", "FORMNAME", "DISPLAYFORMDEF", "FORMULANODES"},
    {StoreKind::Formula, StoreOwner::Common, "COMMONFORMDEF", "FORMNAME", "DISPLAYFORMDEF",
     "COMMONFORMULANODES"},
    {StoreKind::Formula, StoreOwner::Supplied, "QXFORMDEF", "FORMNAME", "DISPLAYFORMDEF", "QXFORMULANODES"}};

const StoreTable& tableOf(StoreKind kind, StoreOwner owner)
{
    const auto found = std::ranges::find_if(
        tables, [&](const StoreTable& table) { return table.kind == kind && table.owner == owner; });
    if (found == std::end(tables))
        throw std::runtime_error("Templates are not supplied."); // the only pair without a table
    return *found;
}

struct Condition
{
    QString sql;
    SqlValues values;
};

Condition conditionFor(const StoreTable& table, const SavedItem& item, const QString& user)
{
    Condition condition{" WHERE UPPER(" + QString(table.name) + ") = UPPER(?)", {item.name.trimmed()}};
    if (table.kind != StoreKind::Formula) {
        condition.sql += " AND UPPER(FOLDERNAME) = UPPER(?)";
        condition.values.add(item.folder);
    }
    if (table.owner == StoreOwner::User) {
        condition.sql += " AND USERID = ?";
        condition.values.add(user);
    }
    return condition;
}

QString flag(bool on)
{
    return on ? "T" : "F";
}

Value textOrNull(const QString& text)
{
    return text.trimmed().isEmpty() ? Value() : Value(text);
}

} // namespace

struct ScreenerStore::Column
{
    const char* name;
    Value value;
};

bool ScreenerStore::exists(StoreKind kind, const SavedItem& item) const
{
    const StoreTable& table = tableOf(kind, item.owner);
    const Condition condition = conditionFor(table, item, m_user);
    return m_database
               .selectValue("SELECT COUNT(*) FROM " + QString(table.table) + condition.sql, condition.values)
               .toInteger() > 0;
}

std::optional<SavedItem> ScreenerStore::find(StoreKind kind, const QString& name) const
{
    for (const StoreTable& table : tables) {
        if (table.kind != kind)
            continue;
        QString sql = "SELECT FIRST 1 FOLDERNAME, " + QString(table.name) + " FROM " + table.table +
                      " WHERE UPPER(" + table.name + ") = UPPER(?)";
        SqlValues values{name.trimmed()};
        if (table.owner == StoreOwner::User) {
            sql += " AND USERID = ?";
            values.add(m_user);
        }
        const TRecordSet found = m_database.select(sql, values);
        if (!found.Eof())
            return SavedItem{table.owner, found.FieldAsString(0).trimmed(), found.FieldAsString(1).trimmed()};
    }
    return std::nullopt;
}

QString ScreenerStore::document(StoreKind kind, const SavedItem& item) const
{
    const StoreTable& table = tableOf(kind, item.owner);
    const Condition condition = conditionFor(table, item, m_user);
    return m_database
        .selectValue("SELECT FIRST 1 " + QString(table.document) + " FROM " + table.table + condition.sql,
                     condition.values)
        .toString();
}

std::optional<SavedTemplate> ScreenerStore::savedTemplate(const SavedItem& item) const
{
    const StoreTable& table = tableOf(StoreKind::Template, item.owner);
    const Condition condition = conditionFor(table, item, m_user);
    const TRecordSet row = m_database.select(
        "SELECT QRYDETAIL, ACTUALFLD, ROWCOL FROM " + QString(table.table) + condition.sql, condition.values);
    if (row.Eof())
        return std::nullopt;
    return SavedTemplate{ReadScreenerXml(row.FieldAsString(0)),
                         row.FieldAsString(1).split('|', Qt::SkipEmptyParts),
                         row.FieldAsString(2).trimmed().toUpper() == "R"};
}

QList<SavedItem> ScreenerStore::formulas(StoreOwner owner, bool aggregate) const
{
    const StoreTable& table = tableOf(StoreKind::Formula, owner);
    QString sql = "SELECT FOLDERNAME, FORMNAME, FORMDESC FROM " + QString(table.table) +
                  " WHERE COALESCE(AGGRFORMULA, 'F') = ?";
    SqlValues values{flag(aggregate)};
    if (owner == StoreOwner::User) {
        sql += " AND USERID = ?";
        values.add(m_user);
    }
    QList<SavedItem> items;
    for (TRecordSet rows = m_database.select(sql + " ORDER BY FOLDERNAME DESC, FORMNAME", values);
         !rows.Eof(); rows.MoveNext())
        items << SavedItem{owner, rows.FieldAsString(0).trimmed(), rows.FieldAsString(1).trimmed(),
                           rows.FieldAsString(2).trimmed()};
    return items;
}

std::optional<ScreenerFormula> ScreenerStore::savedFormula(const SavedItem& item) const
{
    const StoreTable& table = tableOf(StoreKind::Formula, item.owner);
    const Condition condition = conditionFor(table, item, m_user);
    const TRecordSet row = m_database.select("SELECT DISPLAYFORMDEF, AGGRFORMULA, CURROPT, DUMMYTBL FROM " +
                                                 QString(table.table) + condition.sql,
                                             condition.values);
    if (row.Eof())
        return std::nullopt;
    ScreenerFormula formula{row.FieldAsString(0).trimmed(),
                            {},
                            row.FieldAsString(1).trimmed() == "T",
                            row.FieldAsString(2).trimmed() == "B"};
    // The compound growth of what is written: each table stands there once more, so many years earlier.
    if (formula.text.startsWith("CAGR<", Qt::CaseInsensitive)) {
        const QStringList aliases = row.FieldAsString(3).split(',', Qt::SkipEmptyParts);
        formula.text = formula.text.mid(5).chopped(1);
        formula.growthYears = aliasNumber(aliases.value(aliases.size() / 2)) - aliasNumber(aliases.value(0));
    }
    for (TRecordSet terms = m_database.select("SELECT NODEINFO FROM " + QString(table.terms) + condition.sql,
                                              condition.values);
         !terms.Eof(); terms.MoveNext())
        formula.terms << termFrom(terms.FieldAsString(0));
    return formula;
}

QString ScreenerStore::folderId(StoreKind kind, StoreOwner owner, const QString& folderName) const
{
    if (folderName.trimmed().isEmpty() || folderName.trimmed().compare("General", Qt::CaseInsensitive) == 0)
        return "General";
    const QString what = kind == StoreKind::Screen     ? "Screener"
                         : kind == StoreKind::Template ? "Templates"
                                                       : "Formula";
    QString sql = "SELECT FIRST 1 FOLDERID FROM SCREENERFOLDERS WHERE UPPER(FOLDERNAME) = UPPER(?) AND "
                  "UPPER(NODEPARENT) = UPPER(?)";
    SqlValues values{folderName.trimmed(), (owner == StoreOwner::User ? "User " : "Common ") + what};
    if (owner == StoreOwner::User) {
        sql += " AND USERID = ?";
        values.add(m_user);
    }
    const Value id = m_database.selectValue(sql, values);
    return id.isNull() ? folderName.trimmed() : id.toString().trimmed();
}

// What is replaced leaves its creator and its mark to the new item.
void ScreenerStore::save(StoreKind kind, const SavedItem& place, const QList<Column>& columns)
{
    const StoreTable& table = tableOf(kind, place.owner);
    if (place.owner == StoreOwner::Supplied)
        throw std::runtime_error("What is supplied with the data can't be changed.");
    const Condition condition = conditionFor(table, place, m_user);
    const TRecordSet before = m_database.select(
        "SELECT USERID, IMPGRP FROM " + QString(table.table) + condition.sql, condition.values);
    m_database.execute("DELETE FROM " + QString(table.table) + condition.sql, condition.values);

    QList<Column> all = columns;
    all << Column{"USERID", before.Eof() ? Value(m_user) : before.FieldAsVariant(0)}
        << Column{"IMPGRP", before.FieldAsVariant(1)} << Column{table.name, place.name.trimmed()}
        << Column{"FOLDERNAME", place.folder};
    if (place.owner == StoreOwner::Common)
        all << Column{"LASTMODIFIEDBY", m_user};
    QStringList names;
    QStringList marks;
    SqlValues values;
    for (const Column& column : std::as_const(all)) {
        names << column.name;
        marks << "?";
        values.add(column.value);
    }
    m_database.execute("INSERT INTO " + QString(table.table) + " (" + names.join(", ") + ") VALUES (" +
                           marks.join(", ") + ")",
                       values);
}

void ScreenerStore::saveDocuments(StoreKind kind, const QList<SavedItem>& places,
                                  const QList<Column>& columns)
{
    Transaction transaction(m_database);
    for (const SavedItem& place : places) {
        QList<Column> own = columns;
        if (kind == StoreKind::Screen)
            own << Column{"DESCRIPTION", textOrNull(place.description)};
        save(kind, place, own);
    }
    transaction.commit();
}

void ScreenerStore::saveScreen(const QList<SavedItem>& places, const ScreenerDefinition& screen)
{
    saveDocuments(StoreKind::Screen, places,
                  {{"QRY_DETAIL", WriteScreenerXml(screen)},
                   {"QRY_AGG", flag(screen.aggregate)},
                   {"OUTPUT_FLAG", flag(false)},
                   {"TRANSOUTPUT", flag(false)},
                   {"ACTUALNAME", Value()},
                   {"SHORTNAME", Value()}});
}

void ScreenerStore::saveOutput(const QList<SavedItem>& places, const ScreenerSheet& sheet)
{
    const SheetFields fields = fieldsOf(sheet);
    saveDocuments(StoreKind::Screen, places,
                  {{"QRY_DETAIL", OutputSheetToXml(sheet)},
                   {"QRY_AGG", flag(sheet.screen.aggregate)},
                   {"OUTPUT_FLAG", flag(true)},
                   {"TRANSOUTPUT", flag(sheet.transposed)},
                   {"ACTUALNAME", textOrNull(fields.actual)},
                   {"SHORTNAME", textOrNull(fields.shown)}});
}

void ScreenerStore::saveTemplate(const QList<SavedItem>& places, const ScreenerSheet& sheet, bool byRows)
{
    const SheetFields fields = fieldsOf(sheet);
    saveDocuments(StoreKind::Template, places,
                  {{"QRYDETAIL", OutputSheetToXml(sheet)},
                   {"AGGTMPL", flag(sheet.screen.aggregate)},
                   {"ROWCOL", byRows || sheet.transposed ? "R" : "C"},
                   {"ACTUALFLD", textOrNull(fields.actual)},
                   {"SHORTFLD", textOrNull(fields.shown)}});
}

void ScreenerStore::saveFormula(const QList<SavedItem>& places, const ScreenerFormula& formula)
{
    const FormulaDefinition definition = definitionOf(formula, ScreenerCatalogue(m_database));
    Transaction transaction(m_database);
    for (const SavedItem& place : places) {
        save(StoreKind::Formula, place,
             {{"TABLENAMES", definition.tables},
              {"DBASENAMES", definition.databases},
              {"FORMDEF", definition.expression},
              {"DISPLAYFORMDEF", definition.text},
              {"FORMDESC", textOrNull(place.description)},
              {"DUMMYTBL", definition.aliases},
              {"TBLYRC", definition.periods},
              {"DENOFLD", definition.selects},
              {"CURROPT", formula.isMoney ? "B" : "N"},
              {"AGGRFORMULA", flag(formula.aggregate)}});
        const StoreTable& table = tableOf(StoreKind::Formula, place.owner);
        const Condition condition = conditionFor(table, place, m_user);
        m_database.execute("DELETE FROM " + QString(table.terms) + condition.sql, condition.values);
        QSet<QString> stored; // a field may stand in the formula more than once
        for (const TFldNodeInfo& term : formula.terms) {
            const QString text = termText(term);
            if (stored.contains(text))
                continue;
            stored << text;
            m_database.execute("INSERT INTO " + QString(table.terms) +
                                   " (USERID, FORMNAME, NODENAME, NODEINFO) VALUES (?, ?, ?, ?)",
                               {m_user, place.name.trimmed(), term.DisplayName.trimmed(), text});
        }
    }
    transaction.commit();
}

void ScreenerStore::remove(StoreKind kind, const SavedItem& item)
{
    const StoreTable& table = tableOf(kind, item.owner);
    if (item.owner == StoreOwner::Supplied)
        throw std::runtime_error("What is supplied with the data can't be changed.");
    const Condition condition = conditionFor(table, item, m_user);
    Transaction transaction(m_database);
    m_database.execute("DELETE FROM " + QString(table.table) + condition.sql, condition.values);
    if (*table.terms)
        m_database.execute("DELETE FROM " + QString(table.terms) + condition.sql, condition.values);
    transaction.commit();
}

void UpgradeScreenerDetails(TFIBXConnection& database)
{
    constexpr int columnsBefore = 6;
    if (database.select("SELECT FIRST 1 * FROM SCREENERDETAILS").FieldCount() == columnsBefore)
        database.execute("ALTER TABLE SCREENERDETAILS ADD QRY_AGG VARCHAR(5)");
}
