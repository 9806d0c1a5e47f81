#pragma once

#include "export/save/office_file.h"

#include <QRect>

// Pictures of reports on a worksheet. Those that people put there stay.
void removeReportPictures(OfficeFile& book, const QString& sheet, const QRect& cells);
void copyPictures(OfficeFile& from, const QString& fromSheet, OfficeFile& to, const QString& toSheet);
