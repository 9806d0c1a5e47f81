#pragma once

#include <QString>

// What the captions of a snapshot mean, as a page.
QString snapshotLegend();
