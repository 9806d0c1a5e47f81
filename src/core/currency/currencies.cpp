#include "core/currency/currencies.h"

#include "core/currency/money_view.h"
#include "core/database/connection.h"

#include <algorithm>

namespace {

const QDate FirstMonth(1990, 1, 31);

QDate monthEnd(const QDate& date)
{
    return {date.year(), date.month(), date.daysInMonth()};
}

// Month ends after `last` up to that of `today`, newest first.
QList<CurrencyRate> monthsAfter(const QDate& last, const QDate& today)
{
    QList<CurrencyRate> months;
    for (QDate month = monthEnd(today); month > monthEnd(last); month = monthEnd(month.addMonths(-1)))
        months << CurrencyRate{month, {}};
    return months;
}

} // namespace

QList<Currency> currencies(TFIBXConnection& database, const QString& userId)
{
    QList<Currency> all;
    for (TRecordSet rows = database.select("SELECT CURR_CODE, CURR_NAME, SHORTNAME FROM NEWCURRMAS");
         !rows.Eof(); rows.MoveNext())
        all << Currency{rows.FieldAsString(0).trimmed().toUpper(), rows.FieldAsString(1).trimmed(),
                        rows.FieldAsString(2).trimmed()};
    for (TRecordSet rows =
             database.select("SELECT CURR_CODE, CURR_NAME FROM USERCURRMAS WHERE USERID = ?", {userId});
         !rows.Eof(); rows.MoveNext()) {
        const QString name = rows.FieldAsString(1).trimmed();
        all << Currency{rows.FieldAsString(0).trimmed(), name, name};
    }
    std::stable_sort(all.begin(), all.end(), [](const Currency& a, const Currency& b) {
        return a.name.compare(b.name, Qt::CaseInsensitive) < 0;
    });
    return all;
}

QList<CurrencyRate> currencyRates(TFIBXConnection& database, const QString& code)
{
    const bool isOwn = Currency{code, {}, {}}.isOwn();
    TRecordSet rows =
        isOwn ? database.select("SELECT CURR_DATE, CURR_RATE FROM USERCURRENCYRATES WHERE CURR_CODE = ? "
                                "ORDER BY CURR_DATE DESC",
                                {code.toInt()})
              : database.select("SELECT CURR_DATE, CURR_RATE FROM CURRENCYRATES "
                                "WHERE CURR_CODE = ? AND FLAG <> 'C' ORDER BY CURR_DATE DESC",
                                {code});
    QList<CurrencyRate> rates;
    for (; !rows.Eof(); rows.MoveNext())
        rates << CurrencyRate{rows.FieldAsDate(0), rows.FieldAsFloat(1)};
    return rates;
}

QList<CurrencyRate> rateMonths(const QDate& today)
{
    return monthsAfter(FirstMonth.addMonths(-1), today);
}

QList<CurrencyRate> withNewMonths(QList<CurrencyRate> rates, const QDate& today)
{
    return rates.isEmpty() ? rateMonths(today) : monthsAfter(rates.first().date, today) + rates;
}

QList<CurrencyRate> filledRates(QList<CurrencyRate> rates)
{
    std::optional<double> known;
    for (auto month = rates.rbegin(); month != rates.rend(); ++month) {
        if (month->rate)
            known = month->rate;
        month->rate = known;
    }
    for (CurrencyRate& month : rates) {
        if (month.rate)
            known = month.rate;
        month.rate = known;
    }
    return rates;
}

QString saveCurrency(TFIBXConnection& database, const QString& userId, const QString& code,
                     const QString& name, const QList<CurrencyRate>& newestFirst)
{
    Transaction save(database, "USERCURRMAS"); // two new ones would get the same number
    qint64 number = code.toInt();
    if (code.isEmpty()) {
        number = database.selectValue("SELECT MAX(CURR_CODE) FROM USERCURRMAS").toInteger() + 1;
        database.execute("INSERT INTO USERCURRMAS (CURR_CODE, CURR_NAME, USERID) VALUES (?, ?, ?)",
                         {number, name.trimmed(), userId});
    } else {
        database.execute("UPDATE USERCURRMAS SET CURR_NAME = ? WHERE CURR_CODE = ? AND USERID = ?",
                         {name.trimmed(), number, userId});
        database.execute("DELETE FROM USERCURRENCYRATES WHERE CURR_CODE = ?", {number});
    }
    for (const CurrencyRate& month : filledRates(newestFirst))
        database.execute("INSERT INTO USERCURRENCYRATES (CURR_CODE, CURR_DATE, CURR_RATE) VALUES (?, ?, ?)",
                         {number, month.date, month.rate.value_or(0)});
    save.commit();
    return QString::number(number);
}

void deleteCurrency(TFIBXConnection& database, const QString& userId, const QString& code)
{
    Transaction save(database);
    database.execute("DELETE FROM USERCURRENCYRATES WHERE CURR_CODE = ?", {code.toInt()});
    // Its number stays taken: what was saved in this currency would else show figures of the next one.
    database.execute("UPDATE USERCURRMAS SET USERID = NULL WHERE CURR_CODE = ? AND USERID = ?",
                     {code.toInt(), userId});
    database.execute("UPDATE USERMAS SET CURR_CODE = ? WHERE USERID = ? AND CURR_CODE = ?",
                     {MoneyView::BaseCurrency, userId, code});
    save.commit();
}

void saveDefaultMoney(TFIBXConnection& database, const QString& userId, const QString& code,
                      const QString& unit)
{
    database.execute("UPDATE USERMAS SET CURR_CODE = ?, VALUESIN = ? WHERE USERID = ?", {code, unit, userId});
}

bool followsCurrency(TFIBXConnection& database, const QString& mainModule, const QString& subModule)
{
    const Value active =
        database.selectValue("SELECT ACTIVE FROM APPLYCURRENCY WHERE MAINMODULE = ? AND SUBMODULE = ?",
                             {mainModule.toUpper(), QString(subModule).replace("&", "and").toUpper()});
    return active.toString().trimmed() == "T";
}
