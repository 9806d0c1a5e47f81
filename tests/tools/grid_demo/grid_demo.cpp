// Every kind of cell and editor in one window, to look at and to try by hand.
// grid_demo --save FOLDER writes a picture of each page instead.

#include "platform/grid/prof_grid.h"

#include <QApplication>
#include <QCommandLineParser>
#include <QLabel>
#include <QMainWindow>
#include <QMenu>
#include <QPainter>
#include <QStatusBar>
#include <QTabWidget>

namespace {

const QColor totalRow(0xeef3fb);

void fillStatement(GridDocument& grid)
{
    const GridDocument::Batch batch(grid);
    const QStringList years{"Mar 2023", "Mar 2022", "Mar 2021", "Mar 2020", "Mar 2019", "Mar 2018"};
    grid.reset(2 + 3 * int(years.size()), 2);
    grid.setFixedRows(2);
    grid.setFixedCols(2);
    grid.setColWidth(0, 0); // keys
    grid.setColWidth(1, 210);
    grid.setText(1, 0, "Rs. in Crores");
    grid.merge(1, 0, 1, 1);
    for (int i = 0; i < years.size(); ++i) {
        const int column = 2 + 3 * i;
        grid.merge(column, 0, column + 2, 0);
        grid.setText(column, 0, years[i]);
        grid.setFormat(column, 0, {.bold = true, .align = Qt::AlignHCenter});
        const QStringList kinds{"Amount", "% Sales", "Growth %"};
        for (int k = 0; k < 3; ++k) {
            grid.setColumnFormat(column + k, {.align = Qt::AlignRight});
            grid.setText(column + k, 1, kinds[k]);
            grid.setColWidth(column + k, 72);
        }
    }
    struct Line
    {
        const char* caption;
        double share;
        CellMark mark;
        bool total;
    };
    const Line lines[] = {{"Net Sales", 100, CellMark::Plus, false},
                          {"Other Income", 3.1, CellMark::None, false},
                          {"Total Income", 103.1, CellMark::None, true},
                          {"Raw Material Consumed", 46.8, CellMark::Plus, false},
                          {"Employee Cost", 9.6, CellMark::Plus, false},
                          {"Power & Fuel", 5.3, CellMark::None, false},
                          {"Other Expenses", 18.2, CellMark::Plus, false},
                          {"Operating Profit", 23.2, CellMark::None, true},
                          {"Interest", 2.4, CellMark::None, false},
                          {"Depreciation", 4.1, CellMark::None, false},
                          {"Profit Before Tax", 16.7, CellMark::None, true},
                          {"Tax", 4.2, CellMark::Plus, false},
                          {"Exceptional Items", -0.9, CellMark::None, false},
                          {"Reported Net Profit", 11.6, CellMark::None, true}};
    for (int block = 0; block < 4; ++block) {
        for (const Line& line : lines) {
            const int row = grid.appendRow();
            grid.setText(0, row, QString("KEY%1").arg(row));
            grid.setText(1, row, line.caption);
            grid.setMark(1, row, line.mark);
            for (int i = 0; i < years.size(); ++i) {
                const double sales = 128450.37 / std::pow(1.13, i);
                grid.setNumber(2 + 3 * i, row, sales * line.share / 100);
                grid.setNumber(3 + 3 * i, row, line.share, "0.0");
                grid.setNumber(4 + 3 * i, row, 13 - i * 1.7 - line.share / 20, "0.0");
                if (grid.number(4 + 3 * i, row).value_or(0) < 0)
                    grid.setColour(4 + 3 * i, row, QColor(0xb42318));
            }
            if (line.total)
                grid.setRowFormat(row, {.bold = true, .background = totalRow});
        }
        const int separator = grid.appendRow();
        grid.setRowHeight(separator, 3);
        grid.setRowFormat(separator, {.background = QColor(0xb9c6d8)});
    }
}

QImage logo()
{
    QImage image(160, 60, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    for (int i = 0; i < 5; ++i) {
        painter.setBrush(QColor::fromHsv(210, 120 + 25 * i, 220 - 20 * i));
        painter.drawRoundedRect(QRectF(10 + 30 * i, 45 - 9 * i, 22, 12 + 9 * i), 3, 3);
    }
    return image;
}

void fillKinds(TProfGrid& widget)
{
    GridDocument& grid = widget.document();
    const GridDocument::Batch batch(grid);
    grid.reset(7, 14);
    grid.setFixedRows(1);
    grid.setFixedCols(1);
    grid.setRowTexts(0, {"", "Company", "Listed", "Period", "Price (Rs.)", "Remark", "Tick"});
    grid.setRowFormat(0, {.bold = true});
    const int widths[] = {34, 190, 90, 90, 84, 200, 44};
    for (int column = 0; column < 7; ++column)
        grid.setColWidth(column, widths[column]);
    grid.setColumnFormat(4, {.align = Qt::AlignRight});
    grid.setColumnFormat(5, {.wrap = true});
    grid.setColumnFormat(6, {.align = Qt::AlignHCenter});
    const QStringList names{"Asha Textiles Ltd.", "Bharani Cement Company Limited (Formerly Bharani Lime)",
                            "Chenab Power",       "Deccan Foods",
                            "Everest Pharma",     "Falcon Steel",
                            "Godavari Paper"};
    for (int row = 1; row < 10; ++row) {
        grid.setText(0, row, QString::number(row));
        grid.setText(1, row, names[(row - 1) % names.size()]);
        grid.setText(2, row, QString("%1/0%2/199%3").arg(10 + row).arg(row).arg(row % 10));
        grid.setText(3, row, row % 2 ? "1 YEAR" : "3 YEAR");
        grid.setNumber(4, row, 1234567.891 / row / row);
        grid.setCheck(6, row, row % 3 ? CellCheck::Unticked : CellCheck::Ticked);
    }
    grid.setText(5, 2,
                 "Pays interim dividends in November; the final one follows the annual general meeting.");
    grid.setRowHeight(2, 48);
    grid.setText(5, 3, "Two lines,\nset by hand");
    grid.setRowHeight(3, 34);
    grid.setFormat(1, 4, {.underline = true, .colour = QColor(0x1d4ed8)});
    grid.setHint(1, 4, "Opens the company's page");
    grid.setFormat(4, 5, {.background = QColor(0xf3f4f6), .readOnly = true});
    grid.setFormat(1, 6, {.borderColour = QColor(0xd97706), .borderWidth = 2});
    grid.setMark(5, 0, CellMark::Sort);
    grid.setMark(1, 7, CellMark::Plus);
    grid.setMark(1, 8, CellMark::Minus);
    grid.merge(1, 10, 2, 13);
    grid.setPicture(1, 10, logo(), PicturePlace::Fill);
    grid.merge(3, 10, 5, 10);
    grid.setText(3, 10, "A merged cell over three columns");
    grid.setAlign(3, 10, Qt::AlignHCenter);
    widget.setEditable(true);
    widget.setLinkTest([](int column, int row) { return column == 1 && row == 4; });
    widget.setEditorFor([&grid](int column, int row) {
        if (grid.check(column, row) != CellCheck::None)
            return GridEditor::none();
        return column == 2   ? GridEditor::date()
               : column == 3 ? GridEditor::choice({"1 YEAR", "3 YEAR", "5 YEAR"})
               : column == 4 ? GridEditor::number()
                             : GridEditor();
    });
}

void fillLarge(GridDocument& grid)
{
    const GridDocument::Batch batch(grid);
    grid.reset(20, 100'000);
    grid.setFixedRows(1);
    grid.setFixedCols(1);
    grid.setColWidth(0, 150);
    grid.setText(0, 0, "Company");
    for (int column = 1; column < 20; ++column) {
        grid.setColumnFormat(column, {.align = Qt::AlignRight});
        grid.setText(column, 0, QString("Ratio %1").arg(column));
    }
    for (int row = 1; row < grid.rowCount(); ++row) {
        grid.setText(0, row, QString("Company %1").arg(row));
        for (int column = 1; column < 20; ++column)
            grid.setNumber(column, row, (row * 37 % 10007) / 3.7 / column);
    }
}

} // namespace

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    QCommandLineParser parser;
    parser.addOption({"save", "Writes pictures instead of showing the window.", "folder"});
    parser.addHelpOption();
    parser.process(app);

    QMainWindow window;
    auto* tabs = new QTabWidget;
    tabs->setDocumentMode(true);
    window.setCentralWidget(tabs);
    const auto add = [&](const QString& title) {
        auto* grid = new TProfGrid;
        tabs->addTab(grid, title);
        const auto tell = [&window](const QString& what, int column, int row) {
            window.statusBar()->showMessage(QString("%1 (%2, %3)").arg(what).arg(column).arg(row));
        };
        QObject::connect(grid, &TProfGrid::selectCell, [=](int c, int r, bool&) { tell("select", c, r); });
        QObject::connect(grid, &TProfGrid::cellActivated, [=](int c, int r) { tell("activated", c, r); });
        QObject::connect(grid, &TProfGrid::checkBoxChanged,
                         [=](int c, int r, bool) { tell("check box", c, r); });
        QObject::connect(grid, &TProfGrid::menuRequested, [](TProfGrid* on, int, int, const QPoint& at) {
            QMenu menu;
            menu.addAction("Copy", on, &TProfGrid::copy);
            menu.addAction("AutoSize Grid", on, &TProfGrid::autoSize);
            menu.addAction("SelectAll", on, &TProfGrid::selectAll);
            menu.exec(at);
        });
        return grid;
    };

    TProfGrid* statement = add("Statement");
    fillStatement(statement->document());
    statement->autoSize();
    QObject::connect(statement, &TProfGrid::cellActivated, [statement](int column, int row) {
        GridDocument& grid = statement->document();
        if (grid.mark(column, row) == CellMark::Minus) {
            grid.closeRow(row);
        } else if (grid.mark(column, row) == CellMark::Plus) {
            const GridDocument::Batch batch(grid);
            const int first = grid.openRow(row, 3);
            for (int child = first; child < first + 3; ++child) {
                grid.setText(1, child, QString("      Item %1").arg(child - first + 1));
                for (int c = 2; c < grid.colCount(); c += 3)
                    grid.setNumber(c, child, grid.number(c, row).value_or(0) / 3);
            }
        }
    });
    TProfGrid* kinds = add("Cells and editors");
    fillKinds(*kinds);
    TProfGrid* large = add("100,000 rows");
    large->setSortOnDoubleClick(true);
    fillLarge(large->document());

    window.resize(1180, 720);
    window.show();
    if (!parser.isSet("save"))
        return app.exec();

    const auto save = [&](TProfGrid* page, const QString& name) {
        tabs->setCurrentWidget(page);
        if (!page->isEditing())
            page->setFocus();
        QApplication::processEvents();
        window.grab().save(parser.value("save") + "/" + name + ".png");
    };
    statement->select(QRect(2, 5, 3, 4));
    save(statement, "statement");
    kinds->setCurrentCell(4, 3);
    save(kinds, "kinds");
    for (const auto& [column, row] :
         {std::pair(1, 2), std::pair(5, 2), std::pair(2, 4), std::pair(3, 5), std::pair(4, 3)}) {
        kinds->edit(column, row);
        save(kinds, QString("edit_%1").arg(column));
    }
    kinds->cancelEdit();
    large->showSorted(2, true);
    large->scrollToCell(4, 50'000);
    save(large, "large");
    return 0;
}
