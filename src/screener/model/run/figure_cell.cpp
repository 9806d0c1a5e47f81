#include "screener/model/run/figure_cell.h"

#include "platform/grid/grid_document.h"
#include "platform/text/colour.h"
#include "screener/model/statement/screener_twins.h"

static constexpr quint32 standAloneColour = 0x000376C2;

void writeFigure(GridDocument& grid, int column, int row, double figure)
{
    grid.setNumber(column, row, figure, figure == std::floor(figure) ? "0" : "0.00");
}

void writePriceFigure(GridDocument& grid, int column, int row, std::optional<double> figure)
{
    if (figure)
        grid.setNumber(column, row, *figure, "0.0000");
    else
        grid.setText(column, row, "NA");
}

QString takeMark(GridDocument& grid, int column, int row, QString text)
{
    if (text.endsWith(StandAloneMark)) {
        text.chop(int(qstrlen(StandAloneMark)));
        grid.setColour(column, row, colourFromBgr(standAloneColour));
    }
    return text;
}

void writeMarkedText(GridDocument& grid, int column, int row, QString text, bool isFigure)
{
    text = takeMark(grid, column, row, text);
    bool isNumber = false;
    const double figure = text.toDouble(&isNumber);
    if (isFigure && isNumber)
        writeFigure(grid, column, row, figure);
    else
        grid.setText(column, row, text);
}
