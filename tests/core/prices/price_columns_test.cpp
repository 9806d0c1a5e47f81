#include "core/prices/price_columns.h"

#include "support/print_text.h"

#include <gtest/gtest.h>

TEST(PriceColumns, AreKnownInAnySql)
{
    const std::pair<const char*, const char*> cases[] = {
        {"COALESCE(DLYPRICE,NSEPRICE)", "COALESCE(NULLIF(DLYPRICE, 0),NULLIF(NSEPRICE, 0))"},
        {"P.\"CLOSE\" * 2 AS HIGH", "NULLIF(P.\"CLOSE\", 0) * 2 AS HIGH"},
        {"CAST(E.high52 AS DECIMAL(16,2))", "CAST(NULLIF(E.high52, 0) AS DECIMAL(16,2))"},
        {"PRICEDATE || 'LOW' || HIGHDATE || LOWER(MCAP)",
         "PRICEDATE || 'LOW' || HIGHDATE || LOWER(NULLIF(MCAP, 0))"},
    };
    for (const auto& [sql, known] : cases)
        EXPECT_EQ(knownPrices(sql), known);
}
