#pragma once

#include "platform/grid/grid_document.h"

class CompanyFigures;

// What counts of a company's accounts, results and shares, on one page; money follows the currency. What
// cannot be worked out reads "-".
GridDocument figureGrid(CompanyFigures& company);
