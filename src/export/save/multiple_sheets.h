#pragma once

#include <QStringList>

class TRecordSet;

// A result that is too large for one sheet of older programs, as a workbook with several.
class TExporttomultiplesheets
{
public:
    // Rows are written from the current one on.
    TExporttomultiplesheets(TRecordSet& recordSet, const QString& fileName, const QStringList& headings);

    [[nodiscard]] QString Export(); // empty when done, else why not

private:
    TRecordSet& m_rows;
    const QString m_fileName;
    const QStringList m_headings;
};
