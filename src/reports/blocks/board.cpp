#include "reports/blocks/board.h"

#include "core/database/connection.h"

TRecordSet boardRecords(TFIBXConnection& database, int company)
{
    return database.select(
        "SELECT B.\"YEAR\", B.DIR_NAME, B.DIR_DESG FROM BOARDNEW B WHERE B.CO_CODE = ? AND "
        "B.\"YEAR\" = (SELECT MAX(L.\"YEAR\") FROM BOARDNEW L WHERE L.CO_CODE = ?)",
        {company, company});
}

Board readBoard(TFIBXConnection& database, int company)
{
    Board board;
    for (TRecordSet director = boardRecords(database, company); !director.Eof(); director.MoveNext()) {
        board.year = director.FieldAsInteger(0);
        board.directors << Director{director.FieldAsString(1).trimmed(), director.FieldAsString(2).trimmed()};
    }
    return board;
}
