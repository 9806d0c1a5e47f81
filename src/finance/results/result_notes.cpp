#include "finance/results/result_notes.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "finance/results/result_columns.h"
#include "reports/report_window.h"
#include "reports/windows/frm_popup.h"

void ShowResultNotesPopup(ReportWindow& window, const BookPeriod& period)
{
    const QString notes = g_Connection
                              ->selectValue("SELECT NOTES FROM " + period.table +
                                                " WHERE CO_CODE = ? AND YRC = ? AND NOOFMONTHS = ?",
                                            {window.identity().code.trimmed(), period.period, period.number})
                              .toString()
                              .trimmed();
    TFrmPopup::open(window.desk(), window, window.identity().coName + " - " + resultHeading(period),
                    notes.isEmpty() ? "No Data" : notes);
}
