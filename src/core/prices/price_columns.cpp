#include "core/prices/price_columns.h"

#include <QRegularExpression>
#include <QSet>

namespace {

const QStringList& priceColumns()
{
    static const QStringList columns = {
        // of a day, and what the database's procedures make of days
        "OPEN", "HIGH", "LOW", "CLOSE", "DMCAP", "OFIRST_OF_OPEN", "OMAX_OF_HIGH", "OMIN_OF_LOW",
        "OLAST_OF_CLOSE", "OLAST_OF_DMCAP", "OLAST_OF_INDEX_CLOSE", "OAVG_OF_CLOSE",
        // the latest
        "DLYPRICE", "NSEPRICE", "MCAP", "NSEMCAP", "HIGH52", "LOW52", "NHIGH52", "NLOW52", "DLYPERAT", "CMPR",
        "HI52", "LO52", "MKTCAP", "PCEPS", "APE", "RLFYPE", "TPRICE", "TMCAP",
        // of years and quarters
        "CLOSEPE", "PE", "PBV", "MCAPSALES", "EVEBIDTA", "TTMPE", "TTMPCE", "TTMPBV", "TTMEVPBIDT",
        "TTMMCAPSTO"};
    return columns;
}

// What is told of both exchanges.
constexpr struct
{
    const char* bse;
    const char* nse;
} Exchanges[] = {{"DLYPRICEBSE.CLOSE", "DLYPRICENSE.CLOSE"},   {"DLYPRICEBSE.DMCAP", "DLYPRICENSE.DMCAP"},
                 {"LATESTEQC.DLYPRICE", "LATESTEQC.NSEPRICE"}, {"LATESTEQC.MCAP", "LATESTEQC.NSEMCAP"},
                 {"LATESTEQC.HIGH52", "LATESTEQC.NHIGH52"},    {"LATESTEQC.LOW52", "LATESTEQC.NLOW52"},
                 {"AVGVOL.WBAVGVOL", "AVGVOL.WNAVGVOL"},       {"AVGVOL.YBAVGMVOL", "AVGVOL.YNAVGMVOL"}};

} // namespace

bool isPrice(const QString& column)
{
    static const QSet<QString> columns(priceColumns().begin(), priceColumns().end());
    return columns.contains(column.section('.', -1).remove('"').trimmed().toUpper());
}

QString knownPrices(const QString& sql)
{
    // Neither a text nor the name that a column is given.
    static const QRegularExpression column(
        R"re('[^']*'(*SKIP)(*FAIL)|(?<!\bAS )(?<![\w."])((?:\w+\.)?("?)(?:)re" + priceColumns().join('|') +
            R"re()\2)(?![\w."]|\s*\())re",
        QRegularExpression::CaseInsensitiveOption);
    return QString(sql).replace(column, "NULLIF(\\1, 0)");
}

QString onOtherExchange(const QString& column)
{
    for (const auto& [bse, nse] : Exchanges) {
        if (column == QLatin1String(bse))
            return nse;
        if (column == QLatin1String(nse))
            return bse;
    }
    return column;
}
