#include "news/industry_code.h"

#include "core/database/connection.h"
#include "core/session/session.h"

QString industryOfTexts(const QString& code)
{
    return g_Connection
        ->selectValue("SELECT FIRST 1 NEW109 FROM INDCDATA WHERE NEW335 = ?",
                      {code.section('-', 1).trimmed()})
        .toString()
        .trimmed();
}
