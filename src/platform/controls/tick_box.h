#pragma once

#include <QRect>

class QAbstractItemView;
class QModelIndex;

// Where the tick box of an entry is painted; empty when it has none or isn't in sight.
QRect tickBoxOf(const QAbstractItemView& view, const QModelIndex& entry);

// Two quick clicks on a tick box are two clicks, and open or choose nothing as a double click does.
void clickBoxesSingly(QAbstractItemView& view);
