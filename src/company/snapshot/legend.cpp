#include "company/snapshot/legend.h"

#include <QList>

namespace {

struct Term
{
    const char* term;
    const char* explanation;
};
struct Section
{
    const char* title;
    QList<Term> terms;
};

const QList<Section>& sections()
{
    static const QList<Section> all = {
        {"Price Info",
         {{"Last", "Last traded price"},
          {"Previous", "Previous day close price"},
          {"Open", "Last traded day open"},
          {"High", "Last traded day high"},
          {"Low", "Last traded day low"},
          {"Traded date", "Last traded date"},
          {"Volume", "Last traded Volume"},
          {"52 week High/Low", "High and low price in last 52 weeks"}}},
        {"Financials",
         {{"Year End", "Latest Financial Year End"},
          {"Sales", "Latest Audited Sales"},
          {"Adj. NP", "Reported Net Profit minus Extradinary items"},
          {"Enterprise Value",
           "Latest Market Cap + Total Debt of the year - Cash and  Bank bal of the Year "},
          {"EPS(Adjusted)", "Latest Year End Earnings Per Share  (Adjusted) "},
          {"P/E", "Year end Price/Year End EPS"},
          {"Equity Dividend", "Proposed Diviend by the company for latest financial year"}}},
        {"TTM Figures",
         {{"TTM", "Trailing Twelve Months I.e. cumulative of last 4 Quarters "},
          {"Sales", "Cumulative of last 4 Quarters Net Sales"},
          {"Adj. NP", "Cumulative of Last 4 Quarters Adj. Net Profit"},
          {"PBIDT", "Cumulative of last 4 Quarters PBIDT after deducting other income"},
          {"EPS(TTM)", "TTM Adj.NP / Latest Equity * Face Value"},
          {"P/E (TTM)", "Last Traded Price/EPS(TTM)  "},
          {"EV/EBIDTA (TTM)", "(Last Traded Market Cap + Total Debt of the year - Cash and bank bal of the "
                              "year)/TTM EBIDTA excluding Other income "},
          {"EV/Sales (TTM)", "(Last Traded Market Cap + Total Debt of the year - Cash and bank bal of the "
                             "year)/TTM Net Sales"}}},
        {"Stock Cues",
         {{"Equity", "Latest equity of the company"},
          {"Market Capitalization", "Last traded price *  Latest Equity/Face value "},
          {"Promoters Holdings-(%)",
           "% of stake held by promoters as on latest quarterly Share holding pattern"},
          {"Book value", "Net worth/(Latest Equity * Face value)"},
          {"P/BV", "Last Traded Price/Book Value"},
          {"Dividend Yield -%", "(Equity Dividend %  *  Face value) / Latest Traded Price"},
          {"Sensex", "Last traded Sensex value along with % Change "},
          {"Face  Value", "Face Value of the company"},
          {"1 year Return",
           "Absolute return for one year.(Last traded price - One year back date price)/ One "
           "Year Back Date price * 100 "},
          {"TSR-(Total Share Holders Return)",
           "Total Share Holders Return:Stock Return(1 Year)+Dividend Yied "},
          {"Beta-Sensex",
           "Beta-Sensex is for one year which is calculated to through Covarience between scrip "
           "return and sensex return divided by  varience of Sensex return "},
          {"Beta-Nifty", "Beta-Nifty is for one year which is calculated to through Covarient  between scrip "
                         "return and Nifty return divided by varience of Nifty return "},
          {"Sector P/E", "Agg.Sector Market Cap/TTM Net Profit (Those companies having EPS value as Zero are "
                         "not considered here)"},
          {"Nifty", "Last traded Nifty value along with % change "}}},
    };
    return all;
}

} // namespace

QString snapshotLegend()
{
    QString page = "<table>";
    for (const Section& section : sections()) {
        page += QString("<tr><th colspan=2 align=left>%1</th></tr>").arg(section.title);
        for (const Term& term : section.terms)
            page += QString("<tr><td><b>%1</b></td><td>%2</td></tr>").arg(term.term, term.explanation);
    }
    return page + "</table>";
}
