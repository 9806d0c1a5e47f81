#include "screener/model/run/screener_reader.h"

#include "screener/model/fields/field_catalogue.h"
#include "screener/model/run/company_table.h"
#include "screener/model/statement/screener_money.h"

#include <QRegularExpression>

namespace {

// Somebody may have written one.
bool hasLimit(const QString& sql)
{
    static const QRegularExpression limit(R"(\b(FIRST|ROWS|FETCH)\b|;\s*$)",
                                          QRegularExpression::CaseInsensitiveOption);
    return sql.contains(limit);
}

} // namespace

ScreenerReader::ScreenerReader(TFIBXConnection& database, const ScreenerDefinition& screen,
                               const QString& user, QObject& run, const QString& suffix)
    : m_screen(screen), m_user(user), m_suffix(suffix), m_reader(database, run)
{
}

void ScreenerReader::prepare(const ScreenerSqlOptions& wanted, const QString& editedSql)
{
    const ScreenerCatalogue catalogue(m_reader.snapshot());
    ScreenerSqlOptions options = wanted;
    if (m_screen.aggregate) {
        findGroups();
        selected = int(groups.size());
    } else if (m_screen.hasChosenCompanies()) {
        QStringList codes;
        for (const DomainEntry& company : m_screen.domain)
            codes << company.code;
        options.companyTable = m_reader.makeTable(codes, m_user, m_suffix);
        selected = int(codes.size());
    } else {
        const QString companies =
            BuildDomainCodeSql(m_reader.snapshot(), m_screen.domain[0].code, m_user).sql;
        selected =
            int(m_reader.snapshot()
                    .selectValue(m_screen.isAllCompanies() ? "SELECT COUNT(CO_NAME) FROM MASTER"
                                                           : "SELECT COUNT(*) FROM (" + companies + ")")
                    .toInteger());
    }
    options.isForLater = true;
    query = GenerateScreenerSql(m_screen, catalogue, options);
    const TScreenerCurrConv money(m_reader.snapshot(), m_screen.currencyCode, m_screen.valuesIn);
    hasRates = money.hasRates();
    const QString text = editedSql.trimmed().isEmpty() ? query.sql : editedSql.trimmed();
    sql =
        QString(text)
            .replace(CompanyTableMark, options.companyTable)
            .replace(PeriodRates::LastMonthMark,
                     PeriodRates(m_reader.snapshot(), m_screen.currencyCode, m_screen.valuesIn).lastMonth());
    sql = money.withFactors(sql);
    const bool isForToday =
        !editedSql.trimmed().isEmpty() && m_screen.currencyCode != MoneyView::BaseCurrency;
    keptSql = isForToday ? QString() : text;
    if (!options.companyTable.isEmpty())
        keptSql.replace(options.companyTable, CompanyTableMark);
}

// A set of groups stands for the groups in it.
void ScreenerReader::findGroups()
{
    for (const DomainEntry& entry : m_screen.domain) {
        const QString kind = entry.code.left(3).toUpper();
        const QString set = entry.code.mid(4);
        if ((kind != "PEE" && kind != "CPE") || !set.startsWith("AGG", Qt::CaseInsensitive)) {
            groups << DomainItem{entry.name, entry.code};
            continue;
        }
        TRecordSet members =
            kind == "PEE" ? m_reader.snapshot().select(
                                "SELECT CO_NAME, CO_CODE FROM PEERSET WHERE PS_TYPE = 'AGG' AND PS_NAME = ? "
                                "AND UPPER(USERID) = ?",
                                {set.mid(3), m_user.toUpper()})
                          : m_reader.snapshot().select(
                                "SELECT CO_NAME, CO_CODE FROM COMMONPEERSET WHERE PS_TYPE = 'AGG' AND "
                                "PS_NAME = ?",
                                {set.mid(3)});
        for (; !members.Eof(); members.MoveNext())
            groups << DomainItem{members.FieldAsString(0).trimmed(), members.FieldAsString(1).trimmed()};
    }
}

TRecordSet ScreenerReader::rowsOf(int group, int most)
{
    const QString limit = most > 0 ? " ROWS " + QString::number(most) : QString();
    if (!m_screen.aggregate)
        return m_reader.snapshot().select(hasLimit(sql) ? sql : sql + limit);
    const QString codes = BuildDomainCodeSql(m_reader.snapshot(), groups[group].code, m_user).sql;
    if (codes.isEmpty())
        throw std::runtime_error("There are no companies for " + groups[group].name.toStdString() + ".");
    // Each once: the name may hold the other mark.
    const qsizetype name = sql.indexOf("000");
    const qsizetype companies = sql.indexOf("AGGMASTER", 0, Qt::CaseInsensitive);
    QString text = sql;
    if (companies >= 0)
        text.replace(companies, 9, "(" + codes + ")");
    if (name >= 0 && name < companies)
        text.replace(name, 3, sqlLiteral(groups[group].name));
    return m_reader.snapshot().select(hasLimit(text) ? text : text + limit);
}

QList<PriceFigures> ScreenerReader::pricesOf(const QStringList& companies)
{
    const QString table = m_reader.makeTable(companies, m_user, m_suffix);
    QList<PriceFigures> figures;
    for (const TStockReturn& wanted : query.returns)
        figures << readStockReturns(m_reader.snapshot(), wanted, table);
    for (const TBeta& wanted : query.betas)
        figures << readRisk(m_reader.snapshot(), wanted, companies, [this] { return m_reader.isEnding(); });
    return figures;
}
