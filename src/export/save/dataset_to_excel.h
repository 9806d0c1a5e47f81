#pragma once

#include <QStringList>

class TRecordSet;

// Writes the rows of a result straight into a spreadsheet file of the oldest format (.xls), which every
// program reads and which takes no memory.
class Tdatasettoexcel
{
public:
    static constexpr int MostRows = 65535, MostFields = 256; // that such a file holds

    // The file gets the ending .xls. Rows are written from the current one on. Without headings the fields'
    // names stand above them.
    Tdatasettoexcel(TRecordSet& recordSet, const QString& fileName, const QStringList& headings = {});

    const QString& fileName() const { return m_fileName; }
    bool SaveToFile(); // false: not all of it could be written, and an older file is still there

private:
    TRecordSet& m_rows;
    QString m_fileName;
    QStringList m_headings;
};
