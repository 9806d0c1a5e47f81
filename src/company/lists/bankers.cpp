#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"

namespace {

const ListScreen Bankers{
    .sql = "SELECT M.BNK_NAME FROM BANKERS B JOIN BANKMAS M ON M.BNK_CODE = B.BANK_CODE "
           "WHERE B.CO_CODE = :CODE",
    .fields = {{.column = "#"}, {"Bankers", "BNK_NAME"}},
};

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowBankers", Bankers); });

} // namespace
