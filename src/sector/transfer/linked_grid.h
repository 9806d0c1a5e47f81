#pragma once

#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"
#include "sector/transfer/screen_links.h"
#include "sector/transfer/window/frm_tp.h"

class TRecordSet;

// An opening routine of the transfer pricer. A window that shows the same already comes forward as it is,
// with the companies that are ticked in it.
void addLinkedScreen(ScreenRegistry& registry, const QString& routine, ScreenRegistry::Opener open);

// Calls for each row that shows a record of the result that the grid was made from; headings and averages lie
// between them.
void forEachRecord(const GridDocument& grid, TRecordSet& records, const std::function<void(int row)>& use);

// The cells of a column lead on, each as its record says.
void linkColumn(GridDocument& grid, int column, TRecordSet records,
                const std::function<ScreenLink(const FieldReader&)>& next);

// A row above a list, for a level that the user has come down: it leads back up.
struct Level
{
    QString code;
    QString name;
    ScreenLink back;
};
// `codes`: how many columns the codes take up.
void addLevels(GridDocument& grid, const QStringList& headings, const QList<Level>& levels, int codes = 1);
// Shows a list from within a classification.
ScreenResult showLevel(const QString& classification, const ScreenRequest& request, Desk& desk,
                       GridDocument grid);

// Columns that lists of companies begin with: a box to tick, and the name.
QList<ListField> companyFields();
void letTickCompanies(GridDocument& grid, TRecordSet records); // from CO_CODE and CO_NAME
