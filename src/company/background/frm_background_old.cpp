#include "company/background/frm_background_old.h"

#include "platform/grid/prof_grid.h"

#include <QVBoxLayout>

TfrmBackgroundOld::TfrmBackgroundOld(Desk& desk)
    : PageWindow(desk), GrdBackData(makePart("GrdBackData", {1, 2})),
      grdStockData(makePart("grdStockData", {1, 2})), grdListings(makePart("grdListings", {1})),
      grdRegistrar(makePart("grdRegistrar", {1}))
{
    auto* columns = new QHBoxLayout;
    for (TProfGrid* grid : {GrdBackData, grdStockData})
        columns->addWidget(grid, 1, Qt::AlignTop);
    auto* lines = new QVBoxLayout(page);
    lines->setContentsMargins(6, 6, 6, 6);
    lines->addLayout(columns);
    lines->addWidget(grdListings);
    lines->addWidget(grdRegistrar);
    lines->addStretch();
}
