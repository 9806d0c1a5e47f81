#pragma once

#include "platform/grid/grid_document.h"

// The latest prices of a company on both exchanges and how they have changed; they follow the currency.
GridDocument quoteGrid(int company);
