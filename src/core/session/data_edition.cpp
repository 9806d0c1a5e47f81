#include "core/session/data_edition.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/text/today.h"

int dataEdition()
{
    static int edition = 0;
    static int timesOpened = 0;
    static QStringList known;

    if (!g_Connection)
        return edition;
    if (g_Connection->Connected() && g_Connection->timesOpened() == timesOpened)
        return edition; // nobody can replace what is open
    TFBQuery prices;
    if (!g_Connection->OpenQuery(prices, "SELECT * FROM EPRICEZELVAR"))
        return edition;
    timesOpened = g_Connection->timesOpened();
    QStringList now;
    for (; !prices.Eof(); prices.Next())
        now << prices.FieldAsString(0);
    TFBQuery news; // in the morning and on holidays they come without newer prices
    if (g_Connection->OpenQuery(news, "SELECT MAX(\"DATE\") FROM NEWSCODE WHERE \"DATE\" > ?",
                                {today().addMonths(-1)}))
        now << news.FieldAsString(0);
    if (now != known)
        ++edition;
    known = now;
    return edition;
}
