#include "core/currency/money_view.h"

#include "core/database/connection.h"
#include "platform/grid/grid_document.h"

namespace {

int monthNumber(int period)
{
    return period / 100 * 12 + period % 100 - 1;
}

int monthNumber(const QDate& date)
{
    return date.year() * 12 + date.month() - 1;
}

} // namespace

MoneyKind moneyKind(QStringView currOpt)
{
    const QStringView letter = currOpt.trimmed();
    if (letter.isEmpty() || letter.compare(u"N", Qt::CaseInsensitive) == 0 ||
        letter.compare(u"R", Qt::CaseInsensitive) == 0)
        return MoneyKind::Plain;
    return letter.compare(u"B", Qt::CaseInsensitive) == 0 ? MoneyKind::Amount : MoneyKind::PerUnit;
}

RateTable::RateTable(const QList<Entry>& entries, const QDate& today)
{
    const int thisMonth = monthNumber(today);
    for (const Entry& entry : entries) {
        const int month = monthNumber(entry.date);
        if (month > thisMonth)
            break;
        if (m_rates.empty())
            m_firstMonth = month;
        while (int(m_rates.size()) <= month - m_firstMonth)
            m_rates.push_back(entry.rate);
    }
    if (!m_rates.empty())
        m_rates.resize(thisMonth - m_firstMonth + 1, m_rates.back());
}

std::optional<double> RateTable::rateFor(int period) const
{
    if (m_rates.empty())
        return std::nullopt;
    const int last = int(m_rates.size()) - 1;
    int at = period == 0 ? last : std::clamp(monthNumber(period) - m_firstMonth, 0, last);
    while (at > 0 && m_rates[at] == 0)
        --at;
    return m_rates[at] == 0 ? std::nullopt : std::optional(m_rates[at]);
}

MoneyView::MoneyView(const QString& currency, const QString& label, const QString& unit, RateTable rates)
    : m_currency(currency.trimmed().toUpper()), m_label(label),
      m_unit(unit.startsWith("MN", Qt::CaseInsensitive) ? "Mn." : "Cr."),
      m_rates(std::make_shared<RateTable>(std::move(rates)))
{
}

std::optional<double> MoneyView::rateFor(int period) const
{
    if (isBaseCurrency())
        return 1;
    return m_rates ? m_rates->rateFor(period) : std::nullopt;
}

std::optional<double> MoneyView::shown(double stored, MoneyKind kind, int period) const
{
    if (kind == MoneyKind::Plain)
        return stored;
    const std::optional<double> rate = rateFor(period);
    if (!rate)
        return std::nullopt;
    return stored / *rate * (kind == MoneyKind::Amount ? unitFactor() : 1);
}

MoneyView loadMoneyView(TFIBXConnection& database, const QString& currency, const QString& unit,
                        const QDate& today)
{
    const QString code = currency.trimmed().toUpper();
    const bool isSystems = code.startsWith('S');
    const QString sql = isSystems ? "SELECT M.SHORTNAME, R.CURR_DATE, R.CURR_RATE FROM NEWCURRMAS M "
                                    "LEFT JOIN CURRENCYRATES R ON R.CURR_CODE = M.CURR_CODE "
                                    "WHERE M.CURR_CODE = ? ORDER BY R.CURR_DATE"
                                  : "SELECT M.CURR_NAME, R.CURR_DATE, R.CURR_RATE FROM USERCURRMAS M "
                                    "LEFT JOIN USERCURRENCYRATES R ON R.CURR_CODE = M.CURR_CODE "
                                    "WHERE M.CURR_CODE = ? ORDER BY R.CURR_DATE";
    bool isNumber = false;
    const int own = code.toInt(&isNumber);
    TRecordSet rows;
    if (isSystems || isNumber)
        rows = database.select(sql, {isSystems ? Value(code) : Value(own)});

    QList<RateTable::Entry> entries;
    const QString label = rows.RecordCount() > 0 ? rows.FieldAsString(0).trimmed() : QString();
    for (; !rows.Eof(); rows.MoveNext()) {
        if (!rows.FieldIsNull(1))
            entries << RateTable::Entry{rows.FieldAsDate(1), rows.FieldAsFloat(2)};
    }
    return MoneyView(code, label.isEmpty() ? code : label, unit, RateTable(entries, today));
}

int showMoney(GridDocument& grid, const MoneyView& money)
{
    return showMoney(grid, money, grid.fixedRows(), grid.rowCount() - grid.fixedRows());
}

int showMoney(GridDocument& grid, const MoneyView& money, int firstRow, int rowCount)
{
    struct Column
    {
        int index = 0;
        int period = 0;
        QString currOpt;
    };
    std::vector<Column> columns;
    for (int col = grid.fixedCols(); col < grid.colCount(); ++col) {
        const ColumnData data = grid.colData(col);
        if (data.currOpt.isEmpty() || moneyKind(data.currOpt) != MoneyKind::Plain)
            columns.push_back({col, data.period, data.currOpt});
    }

    const GridDocument::Batch batch(grid);
    int missing = 0;
    for (int row = firstRow; row < firstRow + rowCount; ++row) {
        const RowData data = grid.rowData(row);
        if (!data.currOpt.isEmpty() && moneyKind(data.currOpt) == MoneyKind::Plain)
            continue;
        for (const Column& column : columns) {
            const MoneyKind kind = moneyKind(data.currOpt.isEmpty() ? column.currOpt : data.currOpt);
            if (kind == MoneyKind::Plain)
                continue;
            if (money.isAsStored()) {
                grid.showBase(column.index, row);
                continue;
            }
            const std::optional<double> stored = grid.baseNumber(column.index, row);
            if (!stored)
                continue;
            const int period = column.period ? column.period : data.period;
            if (const std::optional<double> figure = money.shown(*stored, kind, period)) {
                grid.showNumber(column.index, row, *figure);
            } else {
                grid.showText(column.index, row, "NA");
                ++missing;
            }
        }
    }
    return missing;
}
