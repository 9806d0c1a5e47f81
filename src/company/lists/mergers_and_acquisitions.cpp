#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"

namespace {

// The companies that a company has taken over, and what their owners were given for it.
const ListScreen Mergers{
    .sql = R"(
        SELECT A.*, NULLIF(TRIM(COALESCE(ACQ_RATIO, '')) || ':' || TRIM(COALESCE(TAR_RATIO, '')), ':') AS RATIO,
               NULLIF(TRIM(COALESCE(ACQ_INST, '')) || ':' || TRIM(COALESCE(TAR_INST, '')), ':') AS INSTRUMENTS
        FROM AMALGNEW A WHERE CO_CODE = :CODE ORDER BY SRDT DESC, TAR_NAME)",
    .fields = {{.column = "SRDT", .pattern = "dd/MM/yyyy"},
               {.column = "RATIO"},
               {.column = "ACQ_FV", .pattern = "0.00"},
               {.column = "ACQ_ISSPR", .pattern = "0.00"},
               {.column = "ACQ_INT"},
               {.column = "TAR_NAME"},
               {.column = "TAR_FV", .pattern = "0.00"},
               {.column = "PREMIUM", .pattern = "0.00"},
               {.column = "ALLOTDATE", .pattern = "dd/MM/yyyy"},
               {.column = "INSTRUMENTS"}},
    .periodField = "SRDT",
};

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowMergersAcquisitions", Mergers); });

} // namespace
