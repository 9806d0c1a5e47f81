#include "reports/blocks/holders.h"

#include "core/database/connection.h"

namespace {

// With those who hold less.
TRecordSet readAll(TFIBXConnection& database, int company, int latestDates)
{
    return database.select(
        "SELECT S.\"DATE\", S.NAME, S.NOOFSHARES, S.PERSTAKE FROM SHP1PER S JOIN (SELECT FIRST (?) DISTINCT "
        "D.\"DATE\" AS HELD FROM SHP1PER D WHERE D.CO_CODE = ? ORDER BY 1 DESC) L ON L.HELD = S.\"DATE\" "
        "WHERE S.CO_CODE = ? ORDER BY S.\"DATE\" DESC, S.PERSTAKE DESC, S.NAME",
        {latestDates, company, company});
}

} // namespace

TRecordSet holderRecords(TFIBXConnection& database, int company)
{
    TRecordSet records = readAll(database, company, 1);
    records.SetFilter("PERSTAKE > 1");
    return records;
}

Holders readHolders(TFIBXConnection& database, int company, int latestDates)
{
    Holders holders;
    for (TRecordSet row = readAll(database, company, latestDates); !row.Eof(); row.MoveNext()) {
        if (holders.dates.isEmpty() || holders.dates.last() != row.FieldAsDate(0))
            holders.dates << row.FieldAsDate(0);
        if (row.FieldAsFloat(3) <= 1)
            continue;
        const QString name = row.FieldAsString(1).trimmed();
        auto holder = std::ranges::find(holders.all, name, &Holder::name);
        if (holder == holders.all.end())
            holder = holders.all.insert(holder, Holder{name, {}});
        holder->holdings.resize(holders.dates.size());
        holder->holdings.last() = {row.FieldAsFloat(2), row.FieldAsFloat(3)};
    }
    for (Holder& holder : holders.all)
        holder.holdings.resize(holders.dates.size());
    return holders;
}
