#include "company/factsheets/fact_sheet_grid.h"
#include "core/database/connection.h"
#include "core/session/session.h"
#include "reports/company_from_grid.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_share_price.h"

namespace {

const char* const PartnersSql = R"(
    SELECT DISTINCT C.CO_CODE, M.CO_NAME, C.COLL_NAME, COALESCE(C.PERC_SH, 0) AS SHARES
    FROM COLLABORATOR C JOIN MASTER M ON M.CO_CODE = C.CO_CODE
    WHERE C.COLL_CTRY = ? ORDER BY M.CO_NAME, C.COLL_NAME)";

// Partners that hold shares, and those that help without.
const QString Equity = "Equity", Technical = "Technical";

struct Partner
{
    int company; // its place on the score board
    QString name;
    double shares;
};

QList<Partner> partnersFrom(const QString& country, const QString& view, const ScoreBoard& board)
{
    QList<Partner> partners;
    for (TRecordSet rows = g_Connection->select(PartnersSql, {country.trimmed()}); !rows.Eof();
         rows.MoveNext()) {
        const Partner partner{board.placeOf(rows.FieldAsInteger(0)), rows.FieldAsString(2).trimmed(),
                              rows.FieldAsFloat(3)};
        if (partner.company >= 0 && (partner.shares > 0) == (view == Equity))
            partners << partner;
    }
    return partners;
}

Members companiesOf(const QList<Partner>& partners)
{
    Members companies;
    for (const Partner& partner : partners)
        companies.push_back(partner.company);
    return eachOnce(std::move(companies));
}

// A company has a row for each of its partners, but counts once. Null: none is listed.
TfrmSharePrice* openPartners(const QString& view, ScreenRequest request, Desk& desk,
                             const std::shared_ptr<const ScoreBoard>& board)
{
    const QList<Partner> partners = partnersFrom(request.code, view, *board);
    QStringList headings{"Collabrator's name"};
    if (view == Equity)
        headings << "% of shares";
    FactSheetGrid sheet(board, factSheetLayout(), headings);
    const Members listed = sheet.listed(companiesOf(partners));
    if (listed.empty())
        return nullptr;

    sheet.addTotals("Composite", withFigure(*board, board->all(), "YRC"));
    const Members companies = withFigure(*board, companiesOf(partners), "YRC");
    sheet.showPriceEarnings(sheet.addTotals(request.coName, companies), companies,
                            {.profit = "NP", .profitAbove = 1});
    sheet.endHeadings();
    for (const Partner& partner : partners) {
        if (!std::binary_search(listed.begin(), listed.end(), partner.company))
            continue;
        const int row = sheet.addCompany(partner.company);
        sheet.grid().setText(1, row, partner.name);
        sheet.grid().setAlign(1, row, Qt::AlignLeft);
        if (view == Equity)
            sheet.grid().setNumber(2, row, partner.shares);
    }

    request.options.insert("view", view);
    request.dChild = "Fact Sheet";
    auto* window = openInRupees<TfrmSharePrice>(request, desk, sheet);
    window->setWindowTitle("COUNTRY - Fact Sheet - " + request.coName);
    window->setViewCaption("COUNTRY >> " + request.coName +
                           " >> Fact Sheet  [No. of Cos: " + QString::number(listed.size()) + "]");
    return window;
}

// What was asked for, else what the window shows, else the first that there is.
QStringList viewsToTry(const ScreenRequest& request, const TfrmSharePrice* window)
{
    QString view = request.options.value("view").toString();
    if (view.isEmpty() && window)
        view = window->identity().options.value("view").toString();
    return view.isEmpty() ? QStringList{Equity, Technical} : QStringList(view);
}

ScreenResult ShowCountryCollaboratorFactSheet(const ScreenRequest& request, Desk& desk)
{
    const std::shared_ptr<const ScoreBoard> board = ScoreBoard::ofDatabase();
    TfrmSharePrice* window = nullptr;
    QString shown;
    for (const QString& view : viewsToTry(request, desk.findWindow<TfrmSharePrice>(request))) {
        window = openPartners(view, request, desk, board);
        shown = view;
        if (window)
            break;
    }
    if (!window)
        return ScreenResult::noData();
    followCompanies(*window);
    window->showFactSheetBar({Equity, Technical}, shown, [window](const QString& view) {
        return window->openAgain({{"view", view}});
    });
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCountryCollaboratorFactSheet", ShowCountryCollaboratorFactSheet);
});

} // namespace
