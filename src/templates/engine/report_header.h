#pragma once

#include <QByteArray>
#include <QRect>
#include <QString>

class GridDocument;
class TFIBXConnection;

// Logo and message above a report. People save their own; those that came with the data stay beside them.
struct ReportHeader
{
    static constexpr int WholeWidth = 9; // of a logo that leaves no room for a message

    bool isOwn = false;
    QByteArray logo;   // a JPEG or bitmap file
    int logoWidth = 5; // its last column
    QString message;
    QString comment; // of the glance page
};

ReportHeader readHeader(TFIBXConnection& database); // that is in force
ReportHeader readSuppliedHeader(TFIBXConnection& database);
void saveHeader(TFIBXConnection& database, const ReportHeader& header, bool withComment);
void useSuppliedHeader(TFIBXConnection& database);

// Where a report has room for it.
struct HeaderPlace
{
    QRect logo = {};         // its cells; none: there is no header
    bool hasMessage = false; // beside the logo, where no other texts stand
    bool hasComment = false; // below it, on the glance page
    bool hasWidth = false;   // of a logo that came with the data; people choose that of their own

    int rows() const; // they stay while the rest is scrolled
};
void showHeader(GridDocument& grid, const HeaderPlace& place, const ReportHeader& header);
