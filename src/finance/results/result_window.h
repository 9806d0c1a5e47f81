#pragma once

#include "core/figures/books.h"
#include "core/figures/segment_figures.h"
#include "reports/statement/statement_column.h"
#include "reports/windows/frm_bs_pl.h"

// Shows columns of one or more books, whose rows are the same; null when there is nothing to show.
TFrmBsPL* showResults(const ScreenRequest& request, Desk& desk, const QList<std::shared_ptr<Books>>& books,
                      const QList<StatementColumn>& columns);

// Go shows the results anew, or those of the segments chosen. The kind of these is the one that the window
// shows now; 0: none.
void offerSegments(TFrmBsPL& window, const SegmentTable& segments);
