#include "templates/sections/market/contracts.h"

#include "core/database/connection.h"

namespace {

const QString Sql =
    "SELECT D.\"TIMESTAMP\", D.INSTRUMENT, D.OPTION, D.STRIKE_PR, D.\"CLOSE\", D.CONTRACTS, "
    "D.OPEN_INT FROM DERIVATIVES D JOIN (SELECT FIRST (?) DISTINCT L.\"TIMESTAMP\" AS TRADED FROM "
    "DERIVATIVES L WHERE L.CO_CODE = ? ORDER BY 1 DESC) T ON T.TRADED = D.\"TIMESTAMP\" "
    "WHERE D.CO_CODE = ? ORDER BY D.\"TIMESTAMP\" DESC, D.EXPIRY_DT";

void addOption(ContractDay& day, const FieldReader& contract)
{
    const double open = contract.FieldByNameAsFloat("OPEN_INT");
    const double traded = contract.FieldByNameAsFloat("CONTRACTS");
    const bool isCall = contract.FieldByNameAsString("OPTION").startsWith('C');
    (isCall ? day.callsOpen : day.putsOpen) += open;
    ContractDay::Strike& strike = day.strikes[contract.FieldByNameAsFloat("STRIKE_PR")];
    Number& sum = isCall ? strike.calls : strike.puts;
    sum = sum.value() + traded;
}

} // namespace

QList<ContractDay> readContracts(TFIBXConnection& database, int company, int days)
{
    QList<ContractDay> all;
    for (TRecordSet contract = database.select(Sql, {days, company, company}); !contract.Eof();
         contract.MoveNext()) {
        const QDate date = contract.FieldAsDate(0);
        if (all.isEmpty() || all.last().date != date)
            all << ContractDay{.date = date};
        ContractDay& day = all.last();
        if (!contract.FieldByNameAsString("INSTRUMENT").startsWith("FUT")) {
            addOption(day, contract);
            continue;
        }
        const double open = contract.FieldByNameAsFloat("OPEN_INT");
        if (day.futureClose.isMissing()) {
            day.futureClose = contract.FieldByNameAsNumber("CLOSE");
            day.futureOpen = open;
        }
        day.futuresOpen += open;
    }
    return all;
}
