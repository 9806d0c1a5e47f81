#pragma once

#include "core/database/field_reader.h"

#include <functional>

class TFIBXConnection;

// A result that is read once from the first row to the last:
//
//   TFBQuery query;
//   if (g_Connection->OpenQuery(query, "SELECT CO_NAME FROM MASTER ORDER BY CO_NAME"))
//       for (; !query.Eof(); query.Next())
//           ... query.FieldAsString(0) ...
class TFBQuery : public FieldReader
{
public:
    TFBQuery() = default;

    // Past the last row, its values can still be read. On an empty result everything is Null.
    bool Eof() const;
    void Next();
    void Close();
    // Runs the statement again with the same values and stands on the first row.
    void ExecQuery();
    int FetchedCount() const;
    int RecordCount() const;

    // As a column definition for CREATE TABLE: "VARCHAR(40)", "DOUBLE PRECISION".
    QString FieldTypeName(int index) const;

private:
    friend class TFIBXConnection;

    int m_next = 0;
    std::function<std::shared_ptr<const ResultTable>()> m_run;
};
