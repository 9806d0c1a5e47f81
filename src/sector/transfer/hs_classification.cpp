#include "core/database/connection.h"
#include "core/session/session.h"
#include "reports/list/list_grid.h"
#include "sector/transfer/linked_grid.h"

namespace {

const char* const Title = "HS";
const char* const NoData = "No data Found";

QString nameOf(const QString& code)
{
    return g_Connection->selectValue("SELECT \"DESC\" FROM ITCNEW WHERE CODE = ?", {code})
        .toString()
        .trimmed();
}

const ListScreen Chapters{
    .sql = "SELECT CODE, \"DESC\" FROM ITCNEW WHERE SECT = :CODE AND CODE LIKE '%000000' ORDER BY CODE",
    .fields = {{"Prod. Code", "CODE"}, {"Description", "DESC"}},
};

ScreenResult showChapters(const ScreenRequest& request, Desk& desk)
{
    const SearchTaken search = request.options.value("search").toMap();
    const TRecordSet chapters = readList(Chapters.sql, request);
    if (chapters.RecordCount() == 0)
        return ScreenResult::message(NoData);
    GridDocument grid = listGrid(Chapters, request, chapters);
    linkColumn(grid, 1, chapters, [&](const FieldReader& chapter) {
        return tradedProducts(chapter.FieldByNameAsString("CODE"), search);
    });
    addLevels(grid, {"Section", "Description"}, {{request.code, nameOf(request.code), backTo(search, "HS")}});
    return showLevel(Title, request, desk, std::move(grid));
}

const ListScreen Products{
    .fields = {{"Prod. Code", "CODE"},
               {"Description", "DESC"},
               {"Sellers", "SELCOUNT", "0"},
               {"Buyers", "BUYCOUNT", "0"},
               {"Above 50% Sellers", "SEL50COUNT", "0"}},
};

ScreenResult showProducts(const ScreenRequest& request, Desk& desk)
{
    const QString code = request.options.value("code").toString(), chapter = chapterOf(code);
    const SearchTaken search = request.options.value("search").toMap();
    const QString condition = code == chapter
                                  ? "CODE STARTING WITH SUBSTRING(:CODE FROM 1 FOR 2) AND CODE <> :CODE"
                                  : "CODE = :CODE";
    const TRecordSet products = g_Connection->select(
        "SELECT SECT, CODE, \"DESC\", SELCOUNT, BUYCOUNT, SEL50COUNT FROM ITCNEW WHERE " + condition +
            " ORDER BY CODE",
        {{"CODE", code}});
    if (products.RecordCount() == 0)
        return ScreenResult::message(NoData);
    GridDocument grid = listGrid(Products, request, products);
    for (const auto& [column, side] : {std::pair(1, ProductSide::Both),
                                       {2, ProductSide::Sellers},
                                       {3, ProductSide::Buyers},
                                       {4, ProductSide::LargeSellers}}) {
        linkColumn(grid, column, products, [&, side = side](const FieldReader& product) {
            return companiesOf(product.FieldByNameAsString("CODE"), side, search);
        });
    }
    const QString section = products.FieldByNameAsString("SECT").trimmed();
    addLevels(grid, {"Code", "Description"},
              {{section, nameOf(section), backTo(search, "HS")},
               {chapter, nameOf(chapter), chaptersOf(section, search)}});
    return showLevel(Title, request, desk, std::move(grid));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    addLinkedScreen(registry, "HS_Step2", showChapters);
    addLinkedScreen(registry, "HS_Step3", showProducts);
});

} // namespace
