#include "core/database/connection.h"
#include "core/figures/per_share.h"
#include "core/prices/price_columns.h"
#include "core/session/session.h"
#include "platform/controls/date_picker.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "platform/text/format_number.h"
#include "platform/windows/guard.h"
#include "reports/list/list_grid.h"
#include "reports/list/list_screen.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_share_price.h"

#include <QLineEdit>

namespace {

// One contract on one day, beside the share as it was paid that day.
const QString ContractsSql =
    "SELECT D.\"TIMESTAMP\", D.EXPIRY_DT, D.\"OPEN\", D.HIGH, D.LOW, D.\"CLOSE\", D.STRIKE_PR, D.SETTLE_PR, "
    "D.CONTRACTS, D.VAL_INLAKH, D.OPEN_INT, D.CHG_IN_OI, " +
    knownPrices("P.\"CLOSE\"") + " * " + shareFactorSql("P") +
    " AS SHARE FROM DERIVATIVES D "
    "JOIN MASTER M ON M.CO_CODE = D.CO_CODE AND M.SYMBOL = D.SYMBOL "
    "JOIN %1 P ON P.CO_CODE = D.CO_CODE AND P.\"DATE\" = D.\"TIMESTAMP\" "
    "WHERE D.CO_CODE = ? AND D.INSTRUMENT STARTING WITH ? AND D.\"OPTION\" STARTING WITH ? "
    "AND D.\"TIMESTAMP\" BETWEEN ? AND ? AND CAST(D.STRIKE_PR AS DOUBLE PRECISION) BETWEEN ? AND ? AND "
    "D.EXPIRY_DT BETWEEN ? AND ? "
    "ORDER BY D.\"TIMESTAMP\" DESC, D.EXPIRY_DT DESC, D.STRIKE_PR";

// The strike price is part of a contract's name, and the same in every currency.
const ListScreen Contracts{.fields = {{"Date", "TIMESTAMP", "dd/MM/yyyy"},
                                      {"Expiry_Date", "EXPIRY_DT", "dd/MM/yyyy"},
                                      {"Open", "OPEN", "0.00", "S"},
                                      {"High", "HIGH", "0.00", "S"},
                                      {"Low", "LOW", "0.00", "S"},
                                      {"Close", "CLOSE", "0.00", "S"},
                                      {"Strike_price", "STRIKE_PR", "0.00"},
                                      {"Settle_price", "SETTLE_PR", "0.00", "S"},
                                      {"Contracts", "CONTRACTS", "0.00"},
                                      {"Val\nin Lakh", "VAL_INLAKH", "0.00", "S"},
                                      {"Open\nInterest", "OPEN_INT", "0.00"},
                                      {"Chg in\nOpen Interest", "CHG_IN_OI", "0.00"},
                                      {"Close Price", "SHARE", "0.00", "S"}},
                           .periodField = "TIMESTAMP",
                           .missing = "NA"};

const QString Future = "Future", Option = "Option", Put = "Put", Call = "Call";

// The contracts that are asked for.
struct Filters
{
    Filters(const QVariantMap& options, const DateRange& chosen)
        : instrument(options.value("instrument", Future).toString()),
          option(options.value("option", Put).toString()),
          strike(options.value("strike").toString().trimmed()), year(options.value("year").toInt()),
          month(options.value("month").toInt()), dates(chosen)
    {
    }

    // Of a year all months, unless one is chosen.
    DateRange expiry() const
    {
        if (year == 0)
            return {{1900, 1, 1}, {2999, 12, 31}};
        const QDate first(year, month > 0 ? month : 1, 1);
        return {first, first.addMonths(month > 0 ? 1 : 12).addDays(-1)};
    }
    std::pair<double, double> strikes() const
    {
        const std::optional<double> price = cellNumber(strike);
        return price ? std::pair(*price, *price) : std::pair(-1e15, 1e15);
    }
    QString optionType() const { return instrument == Future ? "X" : option == Call ? "C" : "P"; }

    QString instrument;
    QString option;
    QString strike; // as typed; empty: any
    int year;       // of the expiry; 0: any
    int month;
    DateRange dates;
};

TRecordSet readContracts(int company, Exchange exchange, const Filters& filters)
{
    const auto [least, most] = filters.strikes();
    const DateRange expiry = filters.expiry();
    return g_Connection->select(ContractsSql.arg(priceTable(exchange)),
                                {company, filters.instrument == Future ? "FUT" : "OPT", filters.optionType(),
                                 filters.dates.first, filters.dates.last, least, most, expiry.first,
                                 expiry.last});
}

QStringList expiries(int company, const QString& part, int year = 0)
{
    QStringList entries{""}; // any
    for (TRecordSet row = g_Connection->select("SELECT DISTINCT EXTRACT(" + part +
                                                   " FROM EXPIRY_DT) FROM DERIVATIVES WHERE CO_CODE = ? AND "
                                                   "EXTRACT(YEAR FROM EXPIRY_DT) BETWEEN ? AND ? ORDER BY 1",
                                               {company, year, year > 0 ? year : 9999});
         !row.Eof(); row.MoveNext())
        entries << row.FieldAsString(0).rightJustified(2, '0');
    return entries;
}

// The bar below the list: it shows the filters of the contracts above it.
class FilterBar
{
public:
    explicit FilterBar(TfrmSharePrice& window) : m_window(window), m_bar(*window.pnlBottom)
    {
        if (m_bar.control("edtstr"))
            return;
        for (const auto& [name, text] : {std::pair("lblins", "Instrument"),
                                         {"lblopt", "Option"},
                                         {"lblstrk", "Strike_price"},
                                         {"lblpr", "Date From"},
                                         {"lblex", "Expiry Year"},
                                         {"lblyr", "Month"}})
            m_bar.addLabel(name, text);
        m_bar.add("edtstr", new QLineEdit)->setMaximumWidth(80);
        list("cmbins")->setEntries({Future, Option});
        list("cmbopt")->setEntries({Put, Call});
        connectGuarded(list("cmbins"), &ListCombo::chosen, &m_window, [bar = *this] { bar.showControls(); });
        connectGuarded(list("cmbmth"), &ListCombo::chosen, &m_window, [bar = *this] { bar.fillMonths(); });
    }

    void show(const Filters& filters) const
    {
        list("cmbins")->selectText(filters.instrument);
        list("cmbopt")->selectText(filters.option);
        strike()->setText(filters.strike);
        m_window.DateTimePickerFrom->setDate(filters.dates.first);
        m_window.DateTimePickerTo->setDate(filters.dates.last);
        list("cmbmth")->setEntries(expiries(company(), "YEAR"));
        list("cmbmth")->selectText(filters.year > 0 ? QString::number(filters.year) : QString());
        fillMonths();
        list("cmbyr")->selectText(filters.month > 0 ? QString::number(filters.month).rightJustified(2, '0')
                                                    : QString());
        showControls();
    }

    QVariantMap chosen() const
    {
        return {{"instrument", list("cmbins")->currentText()},
                {"option", list("cmbopt")->currentText()},
                {"strike", list("cmbins")->currentText() == Option ? strike()->text() : QString()},
                {"from", m_window.DateTimePickerFrom->date()},
                {"to", m_window.DateTimePickerTo->date()},
                {"year", list("cmbmth")->currentText()},
                {"month", list("cmbyr")->currentText()}};
    }

private:
    int company() const { return m_window.identity().code.toInt(); }
    ListCombo* list(const char* name) const { return m_bar.get<ListCombo>(name); }
    QLineEdit* strike() const { return qobject_cast<QLineEdit*>(m_bar.control("edtstr")); }

    void fillMonths() const
    {
        const int year = list("cmbmth")->currentText().toInt();
        list("cmbyr")->setEntries(year > 0 ? expiries(company(), "MONTH", year) : QStringList(""));
        list("cmbyr")->setCurrentIndex(0);
    }

    void showControls() const
    {
        QStringList controls{"lblins", "cmbins"};
        if (list("cmbins")->currentText() == Option)
            controls << "lblopt"
                     << "cmbopt"
                     << "lblstrk"
                     << "edtstr";
        m_bar.showControls(controls + QStringList{"lblpr", "DateTimePickerFrom", "lblToYear",
                                                  "DateTimePickerTo", "lblex", "cmbmth", "lblyr", "cmbyr",
                                                  "BtnGo"});
    }

    TfrmSharePrice& m_window;
    OptionBar& m_bar;
};

// Futures or options of a company, day by day. Options: "instrument" ("Future", "Option"), "option" ("Put",
// "Call"), "strike", "from", "to", and "year" and "month" of the expiry.
ScreenResult ShowDerivatives(const ScreenRequest& request, Desk& desk)
{
    const int company = request.code.trimmed().toInt();
    const std::optional<Listing> listing = findListing(company);
    const TRecordSet ends = g_Connection->select(
        "SELECT MIN(\"TIMESTAMP\"), MAX(\"TIMESTAMP\") FROM DERIVATIVES WHERE CO_CODE = ?", {company});
    const DateRange allDates{ends.FieldAsDate(0), ends.FieldAsDate(1)};
    if (!listing || allDates.isEmpty())
        return ScreenResult::noData();
    const Filters filters(request.options, chosenDays(request.options, allDates.lastYear(),
                                                      desk.findWindow<TfrmSharePrice>(request)));
    if (!filters.strike.isEmpty() && !cellNumber(filters.strike))
        return ScreenResult::message("The strike price has to be a number");
    const TRecordSet contracts = readContracts(company, listing->exchange, filters);
    if (contracts.Eof())
        return ScreenResult::noData();

    auto* window = openGrid<TfrmSharePrice>(request, desk, listGrid(Contracts, request, contracts));
    window->setViewCaption(" " + window->identity().hParent + "  >>  " + window->identity().hChild + " >> " +
                           exchangeName(listing->exchange) + " >> " + request.coName + " ");
    window->ProfGrid1->fitRow(0); // headings of two lines
    const FilterBar bar(*window);
    window->setGo([window, bar, filters] {
        const ScreenResult result = window->openAgain(bar.chosen());
        if (!result)
            bar.show(filters); // of what is still there
        return result;
    });
    window->setUsualDays(allDates.lastYear());
    for (DatePicker* picker : {window->DateTimePickerFrom, window->DateTimePickerTo})
        picker->setLimits(allDates.first, allDates.last);
    bar.show(filters);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowDerivatives", ShowDerivatives); });

} // namespace
