#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"

namespace {

// What rating agencies think of a company's loans and deposits.
const ListScreen CreditRatings{
    .sql = R"(
        SELECT D.RATDATE, I.SECTYPE, D.AMOUNT, R.RATING, R.NOTES
        FROM RATINGDATA D
        JOIN INSTRUMENT I ON I.SECTYPECOD = D.SECTYPE
        LEFT JOIN RATINGMASTER R ON R.RATINGCODE = D.RATINGCODE
        WHERE D.CO_CODE = :CODE ORDER BY D.RATDATE DESC, D.RATINGBY, I.SECTYPE)",
    .fields = {{.column = "RATDATE", .pattern = "dd/MM/yyyy"},
               {.column = "RATDATE", .pattern = "yyyyMM", .hidden = true},
               {.column = "SECTYPE"},
               {.column = "AMOUNT", .pattern = "0.00"},
               {.column = "RATING"},
               {.column = "NOTES"}},
    .periodField = "RATDATE",
};

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCompanyCreditRatings", CreditRatings);
});

} // namespace
