#include "finance/finance_fixture.h"

#include "platform/text/format_number.h"
#include "reports/windows/frm_popup.h"

namespace {

class LatestResults : public FinanceScreens
{
protected:
    GridWindow* openLatest(int company) { return openBelow("QUARTERLY", "LATEST RESULTS", company); }

    static QString heading(const GridWindow* window, int line)
    {
        const GridDocument& grid = window->ProfGrid1->document();
        QStringList texts;
        for (int col = 1; col < grid.colCount(); ++col)
            texts << grid.text(col, line);
        return texts.join('|');
    }
};

struct Period
{
    const char* table;
    int end;
    int kind = 0; // of a half or a year
};

// The results themselves, not the record that sums them up.
std::optional<double> published(TFIBXConnection& database, int company, const Period& period,
                                const QString& field)
{
    const QString kind = period.kind ? QString(" AND NOOFMONTHS = %1").arg(period.kind) : QString();
    return database
        .selectValue("SELECT " + field + " FROM " + period.table + " WHERE CO_CODE = ? AND YRC = ?" + kind,
                     {company, period.end})
        .toDouble();
}

QString change(double now, double before, bool isHalf)
{
    QString mark;
    if (before == 0)
        mark = "  -  ";
    else if (before < 0 && now > 0)
        mark = "  LP  ";
    else if (before > 0 && now < 0)
        mark = "  PL  ";
    if (isHalf)
        return mark.isEmpty() ? formatNumber((now - before) / std::abs(before) * 100, u"0.00") : "0.00";
    return mark.isEmpty() ? formatNumber((now - before) / std::abs(before) * 100, u"0.0") : mark;
}

// A profit that became a loss and the reverse, among others.
TEST_F(LatestResults, AgreeWithTheResultsPublished)
{
    const Period periods[] = {{"QUARTERLY", 202609},     {"QUARTERLY", 202509},
                              {"HYREPORTED", 202609, 1}, {"HYREPORTED", 202603, 2},
                              {"HYREPORTED", 202603, 3}, {"HYREPORTED", 202503, 3}};
    const std::pair<const char*, const char*> items[] = {{"Net Sales", "STOHYL"},
                                                         {"Operating Income", "TOTINCHYL"},
                                                         {"Other Income", "OINCHYL"},
                                                         {"Operating Profit (PBIDT)", "OPHYL"},
                                                         {"Operating Profit", "OPHYL"},
                                                         {"Interest", "INTHYL"},
                                                         {"Interest Expended", "INTHYL"},
                                                         {"Gross Profit (PBDT)", "GPHYL"},
                                                         {"Gross Profit", "GPHYL"},
                                                         {"Depreciation", "DEPNHYL"},
                                                         {"Profit Before Tax", "GPHYL - DEPNHYL"},
                                                         {"Tax", "TAXHYL"},
                                                         {"Deferred Tax", "DEFTAX"},
                                                         {"Net Profit", "NPHYL"}};
    for (const int company : {6, 11, 29, 77}) {
        GridWindow* window = openLatest(company);
        EXPECT_EQ(heading(window, 0), "Quarter Ended|Quarter Ended|Quarter Ended|YTD / Latest Half|"
                                      "YTD / Latest Half|YTD / Latest Half|Year Ended|Year Ended|Year Ended");
        EXPECT_EQ(heading(window, 1), "(Sep 26)|(Sep 25)|(% Var)|(Sep 26)|(Mar 26)|(% Var)|"
                                      "(Mar 26)  (12)|(Mar 25)  (12)|(%Var)");
        int rows = 0;
        for (const auto& [caption, field] : items) {
            if (window->document().findRow(QString(caption), 0) < 0)
                continue;
            ++rows;
            QStringList expected;
            for (int i = 0; i < 6; i += 2) {
                const double now = *published(database(), company, periods[i], field);
                const double before = *published(database(), company, periods[i + 1], field);
                expected << formatNumber(now, u"0.00") << formatNumber(before, u"0.00")
                         << change(now, before, i == 2);
            }
            EXPECT_EQ(figures(window, caption), expected.join(' ')) << company << " " << caption;
        }
        const bool isBank = company == 11;
        EXPECT_EQ(rows, isBank ? 9 : 10);
        EXPECT_EQ(window->document().dump().contains("Operating Income includes other income."), isBank);
        delete window;
    }
}

TEST_F(LatestResults, ComparesOnlyWhatIsEquallyLong)
{
    const struct
    {
        int company;
        const char* change;
        const char* headings;
    } cases[] = {
        {23, "", "(Sep 26)|(Sep 25)|(% Var)|(Dec 25)  (12)|(Dec 24)  (12)|(%Var)"}, // its half ended in June
        {41, "", "(Sep 26)"},
        {53, "", "(Sep 26)|(Mar 25)  (12)"},
        {17, "PFYNOM = 15",
         "(Sep 26)|(Sep 25)|(% Var)|(Sep 26)|(Mar 26)|(% Var)|(Mar 26)  (12)|(Mar 25)  (15)"},
        {17, "PFHNOM = 9", "(Sep 26)|(Sep 25)|(% Var)|(Mar 26)  (12)|(Mar 25)  (15)"},
        {17, "PQYRC = 0", "(Sep 26)|(Mar 26)  (12)|(Mar 25)  (15)"},
    };
    for (const auto& expected : cases) {
        if (*expected.change)
            database().execute(QString("UPDATE LATRES SET %1 WHERE CO_CODE = 17").arg(expected.change));
        GridWindow* window = openLatest(expected.company);
        EXPECT_EQ(heading(window, 1), expected.headings);
        delete window;
    }
    EXPECT_EQ(openLatest(35), nullptr);
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
}

TEST_F(LatestResults, OtherOperatingIncomeOfABankStaysEmpty)
{
    const QString before = figures(openLatest(11), "Interest Expended");
    database().execute(
        "UPDATE GENDISPFMT SET ROWCOLNO = ROWCOLNO + 20 WHERE SUBMODULE = 'LATEST RESULTS' AND "
        "DISPTYPE = 'BN' AND ROWCOLNO > 1");
    database().execute(
        "INSERT INTO GENDISPFMT (MAINMODULE, MODULE, SUBMODULE, SCREENERNODE, DISPTYPE, "
        "DISPLAY_DETAILED, ROWCOLNO, DISPLAYORDER, DISPLAYNAME, CURROPT) VALUES ('COMPANY', "
        "'QUARTERLY', 'LATEST RESULTS', ' ', 'BN', 'T', 2, 'R', 'Other Operating Income', 'B')");
    const GridWindow* window = openLatest(11);
    EXPECT_EQ(figures(window, "Other Operating Income").trimmed(), "");
    EXPECT_EQ(figures(window, "Interest Expended"), before);
}

TEST_F(LatestResults, OpenTheNotesOfTheirPeriod)
{
    const QString update =
        "UPDATE HYREPORTED SET NOTES = ? WHERE CO_CODE = 6 AND YRC = 202603 AND NOOFMONTHS = ?";
    database().execute(update, {"Notes of the half", 2});
    database().execute(update, {"Notes of the year", 3});
    GridWindow* window = openLatest(6);
    const int notes = window->document().findRow(u"Notes", 0);
    const auto opened = [&](int column) {
        clickCell(window, column, notes);
        return TFrmPopup::current() ? TFrmPopup::current()->text() : QString();
    };
    EXPECT_EQ(opened(5), "Notes of the half");
    EXPECT_EQ(opened(7), "Notes of the year");
}

} // namespace
