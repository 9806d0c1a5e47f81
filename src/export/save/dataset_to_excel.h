#pragma once

#include <QString>

class TRecordSet;

// Writes the rows of a result straight into a spreadsheet file of the oldest format (.xls), which every
// program reads and which takes no memory. It holds up to 65,535 rows and 256 fields.
class Tdatasettoexcel
{
public:
    // The file gets the ending .xls. Rows are written from the current one on.
    Tdatasettoexcel(TRecordSet& recordSet, const QString& fileName);

    const QString& fileName() const { return m_fileName; }
    bool SaveToFile(); // false: not all of it could be written, and an older file is still there

private:
    TRecordSet& m_rows;
    QString m_fileName;
};
