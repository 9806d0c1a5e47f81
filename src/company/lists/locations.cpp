#include "core/database/record_set.h"
#include "reports/list/chained_choices.h"
#include "reports/list/list_grid.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_bs_pl.h"

namespace {

const char* const Kinds = "SELECT DISTINCT T.DETAIL, A.TYPE FROM COMAD A JOIN COMADTYP T ON T.TYPE = A.TYPE "
                          "WHERE A.CO_CODE = :CODE ORDER BY A.TYPE";
const char* const Addresses = R"(
    SELECT DISTINCT A.ADD1, A.ADD2, A.ADD3, A.CITY, A.PIN, A.TEL1, A.FAX1, R.LEVEL2 AS STATE
    FROM COMAD A LEFT JOIN REGION R ON R.CODE2 = A.ST_CODE
    WHERE A.CO_CODE = :CODE AND A.TYPE = :ADDRESSCODE)";

const char* const RegisteredOffice = "RGO";

QStringList linesOf(const FieldReader& address)
{
    const auto text = [&address](const char* column) {
        return address.FieldByNameAsString(column).trimmed();
    };
    QStringList street{text("ADD1"), text("ADD2")};
    street.removeAll(QString());
    QStringList lines{street.join(", "), text("ADD3"), text("CITY")};
    if (const QString state = text("STATE"), pin = text("PIN"); !state.isEmpty() && !pin.isEmpty())
        lines << (pin == "0" ? state : state + ",  " + pin);
    if (const QString number = text("TEL1"); !number.isEmpty())
        lines << "Tel : " + number;
    if (const QString number = text("FAX1"); !number.isEmpty())
        lines << "Fax : " + number;
    lines.removeAll(QString());
    return lines;
}

// A block of lines for each address, with its number.
GridDocument addressGrid(TRecordSet addresses)
{
    GridDocument grid(2, 1);
    grid.setFixedRows(1);
    grid.setRowTexts(0, {"Sr.No", "Address"});
    grid.setFormat(QRect(0, 0, 2, 1), {.bold = true});
    grid.setColumnFormat(0, {.align = Qt::AlignRight});
    int count = 0;
    for (; !addresses.Eof(); addresses.MoveNext()) {
        const QStringList lines = linesOf(addresses);
        if (lines.isEmpty())
            continue;
        if (count++ > 0)
            grid.setRowData(grid.appendRow(), {.level = 1});
        for (int i = 0; i < lines.size(); ++i) {
            const int row = grid.appendRow({i == 0 ? QString::number(count) : QString(), lines.at(i)});
            grid.setRowData(row, {.level = i == 0 ? 0 : 1}); // a block stays whole when it is sorted
        }
    }
    return grid;
}

// The addresses of a company, those of one kind at a time.
ScreenResult ShowCompanyLocations(const ScreenRequest& asked, Desk& desk)
{
    ChoiceEntries kinds = ChoiceEntries::from(readList(Kinds, asked));
    if (kinds.texts.isEmpty())
        return ScreenResult::noData();
    ScreenRequest request = asked;
    if (!request.options.contains("addressCode"))
        request.options.insert("addressCode", RegisteredOffice);
    kinds.chosen = int(kinds.codes.indexOf(request.options.value("addressCode").toString()));

    auto* window = openGrid<TFrmBsPL>(request, desk, addressGrid(readList(Addresses, request)));
    if (const QString kind = kinds.texts.value(kinds.chosen); !kind.isEmpty()) {
        window->setWindowTitle(window->windowTitle() + " - " + kind);
        window->setCaption(window->caption() + " - " + kind);
    }
    showChoices(*window, {{.list = "cmbLocations", .option = "address", .entries = kinds.always()}}, {});
    window->list("cmbLocations")->setPlaceholderText("Kind of address"); // while none is chosen
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCompanyLocations", ShowCompanyLocations);
});

} // namespace
