#pragma once

#include "core/figures/books.h"
#include "reports/statement/statement_column.h"
#include "reports/windows/frm_bs_pl.h"

// Shows columns of one or more books, whose rows are the same; null when there is nothing to show.
TFrmBsPL* showResults(const ScreenRequest& request, Desk& desk, const QList<std::shared_ptr<Books>>& books,
                      const QList<StatementColumn>& columns);

// Which results of segments a screen leads on to.
struct SegmentChoice
{
    QString table;   // "SEGMENTRESULT"
    QString results; // its RTYPE: "Q"
};

// Go shows the results anew, or those of the segments chosen.
void offerSegments(TFrmBsPL& window, const QString& routine, const SegmentChoice& segments);
