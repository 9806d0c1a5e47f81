#include "platform/grid/prof_grid.h"
#include "platform/text/format_number.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "tree_screens.h"

#include <gtest/gtest.h>

#include <QRegularExpression>

namespace {

const Selection Company{"COMPANY", "6", "Company 6"};

// What the company leaves out of its latest accounts and results.
constexpr std::pair<const char*, const char*> NotPublished[] = {
    {"AG", "GP"},
    {"AG", "NP"},
    {"AG", "RESTOT"},
    {"AG", "SLOAN"},
    {"AG", "GBL"},
    {"CAG", "NP"},
    {"CAG", "RMC"},
    {"QUARTERLY", "NPHYL"},
    {"QUARTERLY", "GPHYL"},
    {"QUARTERLY", "EMC"},
    {"CONQUARTERLY", "STO"},
    {"HYREPORTED", "NPHYL"},
    {"HY3", "OPHYL"},
    {"FINPROD", "SALEQTY"},
    {"RAWPROD", "QTY"},
    {"SEGMENTRESULT", "STO2"},
    {"SEGMENTRESULT", "OTHEXP"},
    {"CONSEGMENTRESULT", "PBT1"},
};

void leaveOut(TFIBXConnection& database)
{
    for (const auto& [table, column] : NotPublished)
        database.execute(
            QString("UPDATE %1 SET %2 = NULL WHERE CO_CODE = 6 AND YRC = (SELECT MAX(L.YRC) FROM "
                    "%1 L WHERE L.CO_CODE = 6)")
                .arg(table, column));
}

bool isChange(const QString& caption)
{
    static const QRegularExpression words("\\bVAR|growth|change|increase|CAGR|yoy|Y on Y|Q on Q",
                                          QRegularExpression::CaseInsensitiveOption);
    return caption.contains(words);
}

// The caption of a row, and the words nearest above a cell.
QString captionOf(const GridDocument& grid, int column, int row)
{
    static const QRegularExpression letters("[A-Za-z]{3}");
    QString caption = grid.text(0, row).trimmed();
    int words = 0;
    for (int above = row - 1; above >= 0 && words < 2; --above) {
        const QString text = grid.text(column, above).trimmed();
        if (text.contains(letters)) {
            caption += " / " + text;
            ++words;
        }
    }
    return caption;
}

// Of all screens, the cells that tell how something has changed.
QMap<QString, QString> allChanges(RoutingDesk& desk)
{
    QMap<QString, QString> changes;
    for (const ScreenRequest& request : screensOfTree(desk)) {
        if (request.module != "COMPANY")
            continue;
        const FakeMessages messages;
        const std::unique_ptr<ReportWindow> window(openFor(Company, request, desk).window());
        for (const TProfGrid* shown : window ? window->grids() : QList<TProfGrid*>()) {
            const GridDocument& grid = shown->document();
            for (int row = 0; row < grid.rowCount(); ++row) {
                for (int column = 1; column < grid.colCount(); ++column) {
                    const QString caption = captionOf(grid, column, row);
                    if (isChange(caption))
                        changes.insert(QString("%1 > %2: %3 (%4, %5)")
                                           .arg(request.hParent, request.hChild, caption)
                                           .arg(column)
                                           .arg(row),
                                       grid.text(column, row).trimmed());
                }
            }
        }
    }
    return changes;
}

} // namespace

// Nothing has fallen to 0, or otherwise changed, because the company doesn't tell it.
TEST(Screens, CompareNothingWithAFigureThatWasNotPublished)
{
    TestSession session;
    RoutingDesk desk;
    const QMap<QString, QString> whole = allChanges(desk);
    leaveOut(session.connection());
    const QMap<QString, QString> withGaps = allChanges(desk);
    int gone = 0;
    for (auto change = withGaps.begin(); change != withGaps.end(); ++change) {
        const QString before = whole.value(change.key());
        const std::optional<double> number = cellNumber(change.value());
        gone += change.value() != before && !number;
        EXPECT_TRUE(change.value() == before || !number || *number == 0)
            << (change.key() + ": " + change.value() + " for " + before).toStdString();
    }
    EXPECT_GT(gone, 100);
}
