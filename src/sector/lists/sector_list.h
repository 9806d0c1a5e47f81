#pragma once

#include "reports/list/open_list.h"
#include "sector/frm_sector.h"

// Opens a list in a sector window. Its headings may have several lines. Null: it has no records.
TISectorForm* openSectorList(const ListScreen& list, const ScreenRequest& request, Desk& desk);
ScreenResult showSectorList(const ListScreen& list, const ScreenRequest& request, Desk& desk);

// What a record names: the commodity, sector or company whose code and name it has in these columns.
Selection subjectOf(const FieldReader& record, const QString& module, const QString& codeColumn,
                    const QString& nameColumn);

// Columns of names that lead on: to a commodity's fact sheet, a sector's market values, a company.
ListField commodityName(const QString& heading, const QString& column);
ListField sectorName(const QString& heading);
ListField companyName();

// A column of figures; neighbours with the same caption above them share it.
ListField figure(const QString& heading, const QString& column, const QString& over = {});
