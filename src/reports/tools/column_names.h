#pragma once

#include <QStringList>

class GridDocument;

struct NamedColumn
{
    int column;
    QString name;
};

// The columns of a grid that are shown, as a user would call them: by their headings, one below the other, or
// by their number.
QList<NamedColumn> namedColumns(const GridDocument& grid);
