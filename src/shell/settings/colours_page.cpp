#include "shell/settings/colours_page.h"

#include "core/colours/colour_scheme.h"
#include "core/session/session.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/guard.h"
#include "reports/tools/column_widths.h"
#include "shell/settings/widget_colours.h"
#include "ui_colours_page.h"

namespace {

GridDocument sample(const ColourScheme& colours)
{
    GridDocument grid(4, 0);
    grid.setFixedRows(1);
    grid.setFixedCols(1);
    const auto add = [&grid](const QStringList& texts, const QColor& background, bool bold = false) {
        grid.setRowFormat(grid.appendRow(texts), {.bold = bold, .background = background});
    };
    for (int column = 1; column < grid.colCount(); ++column)
        grid.setColumnFormat(column, {.align = Qt::AlignRight});
    grid.appendRow({"Rs. in Crores", "Mar 2026", "Mar 2025", "% Change"});
    add({"Income"}, colours.colour("SUBHEADING"), true);
    add({"Sales", "1,250.40", "1,136.73", "10.00"}, colours.colour("ALTERNATE_ROW"));
    add({"Other Income", "24.60", "20.50", "20.00"}, colours.colour("ALTERNATE_ROW1"));
    add({"Total Income", "1,275.00", "1,157.23", "10.18"}, colours.colour("TOTALCOLOR"), true);
    for (int row : {2, 3})
        grid.setBackground(3, row, colours.colour("VARIANCE"));
    grid.setColWidth(0, 150);
    return grid;
}

} // namespace

ColoursPage::ColoursPage(QWidget* parent) : SettingsPage(parent), ui(std::make_unique<Ui::ColoursPage>())
{
    ui->setupUi(this);
    mainButton = ui->btnok;
    setColours(*this, "ACTULDETAIL_BG");
    QStringList names, indices;
    for (const ColourSchemeName& scheme : colourSchemes(*g_Connection)) {
        names << scheme.name;
        indices << scheme.index;
    }
    ui->ComboColor->setEntries(names, indices);
    ui->ComboColor->selectCode(g_ColorIndex);
    showSample();
    connectGuarded(ui->ComboColor, &ListCombo::chosen, this, &ColoursPage::showSample);
    connectGuarded(ui->btnok, &QPushButton::clicked, this, &ColoursPage::apply);
    connect(ui->btnCancel, &QPushButton::clicked, this, &SettingsPage::finished);
}

ColoursPage::~ColoursPage() = default;

void ColoursPage::showSample()
{
    const ColourScheme colours(*g_Connection, ui->ComboColor->code());
    ui->imgCol->setScheme(colours.gridScheme());
    ui->imgCol->setDocument(sample(colours));
    fitToContents(*ui->imgCol);
    ui->imgCol->setFixedSize(ui->imgCol->minimumSize());
}

void ColoursPage::apply()
{
    if (ui->ComboColor->code().isEmpty())
        return;
    const BusyScope busy;
    emit finished();
    chooseColours(ui->ComboColor->code());
}
