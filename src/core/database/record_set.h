#pragma once

#include "core/database/field_reader.h"

#include <vector>

// A whole result in memory, moved through both ways, filtered and searched. It stays as it was read, whatever
// is changed or committed meanwhile.
//
//   TRecordSet set;
//   if (!g_Connection->OpenRecordSet(set, "SELECT YRC, SALES FROM AG WHERE CO_CODE = :CODE", {{"CODE",
//   code}}))
//       return;
//   for (; !set.Eof(); set.MoveNext())
//       ... set.FieldByNameAsFloat("SALES") ...
class TRecordSet : public FieldReader
{
public:
    TRecordSet() = default;
    explicit TRecordSet(std::shared_ptr<const ResultTable> table);

    void Close();

    // Past the last row, its values can still be read. On an empty result everything is Null.
    bool Eof() const { return m_position >= count(); }
    bool Bof() const { return m_position < 0 || count() == 0; }
    void MoveFirst();
    void MoveNext();
    void MovePrevious();
    void MoveLast();
    int MoveBy(int distance); // returns how far it went
    // Rows that the moves see: all, or those that pass the filter.
    int RecordCount() const { return count(); }

    // "YRC = 200903 AND NOOFMONTHS = 3", "RTYPE= 'Q'": comparisons joined by AND, with =, <>, <, <=, >, >=.
    // Texts compare as in the database, without letter case. Set at once; an empty text shows all rows. The
    // current row stays when it passes, else the first one that does becomes current.
    void SetFilter(const QString& text);
    QString Filter() const { return m_filter; }
    // Switches the filter off and on without forgetting it.
    void SetFiltered(bool on);
    bool Filtered() const { return m_filtered; }
    int FilteredCount() const;

    // The same for given values: FilterBy({{"YRC", 200903}, {"NOOFMONTHS", 3}}). Uses an index, so it costs
    // little even once per cell.
    void FilterBy(const SqlValues& key);
    // Goes to the first row with these values; without one it stays and gives false.
    bool MoveTo(const SqlValues& key);
    // By these columns, {"SRDT DESC", "CO_NAME"}, until the next filter. The server takes long to sort rows
    // that may hold long texts.
    void SortBy(const QStringList& columns);

    FieldCategory FieldType(int index) const;
    int FieldDisplayWidth(int index) const;

    int RowNo = 0; // counts from 1, follows the moves

private:
    int count() const;
    void moveTo(int position);
    void applyFilter(std::vector<int> rows);
    int passingPosition(int row) const; // -1: the filter keeps it out
    std::vector<int> rowsWith(const SqlValues& key) const;

    int m_position = 0; // among the visible rows
    bool m_filtered = false;
    QString m_filter;
    std::vector<int> m_passing; // rows that the filter keeps
    bool m_isSorted = false;    // else they are in the order in which they were read
};
