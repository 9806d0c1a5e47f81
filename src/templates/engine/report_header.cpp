#include "templates/engine/report_header.h"

#include "core/database/connection.h"
#include "platform/grid/grid_document.h"

#include <QImage>

namespace {

// Rows of SCHEDULEFMT that are no sections.
enum Row { Own = 1, Supplied = 12, Comment = 13, SuppliedComment = 14 };

constexpr int CommentRow = 4;
constexpr int CommentColumn = 2;
constexpr int CommentRows = 3;

// The logo takes the left of its rows, the message the rest.
void showMessage(GridDocument& grid, const QRect& logo, const ReportHeader& header)
{
    const int last = grid.colCount() - 1;
    const int lastOfLogo = std::min(header.logoWidth, last);
    for (int row = logo.top(); row <= logo.bottom(); ++row) {
        grid.unmergeRow(row);
        for (int column = 0; column <= last; ++column) {
            grid.setText(column, row, {});
            grid.setPicture(column, row, {});
        }
    }
    grid.merge(0, logo.top(), lastOfLogo, logo.bottom());
    if (lastOfLogo == last)
        return;
    grid.merge(lastOfLogo + 1, logo.top(), last, logo.bottom());
    grid.setText(lastOfLogo + 1, logo.top(), header.message);
    grid.setFormat(lastOfLogo + 1, logo.top(), {.wrap = true});
}

// Behind the company's name, or behind a caption where the page has no name there.
void showComment(GridDocument& grid, const QString& comment)
{
    const QString caption = "COMMENT"; // and the value of the cell with the text, by which it is found again
    if (grid.findValue(caption).x() < 0) {
        const int lastRow = CommentRow + CommentRows - 1;
        grid.merge(0, CommentRow, CommentColumn - 1, lastRow);
        grid.merge(CommentColumn, CommentRow, grid.colCount() - 1, lastRow);
        grid.setValue(CommentColumn, CommentRow, caption);
    }
    const QPoint text = grid.findValue(caption);
    if (const QString name = grid.text(0, text.y()); name.isEmpty() || name == caption) {
        grid.setText(0, text.y(), comment.isEmpty() ? QString() : caption);
        grid.setBold(0, text.y());
    }
    grid.setText(text.x(), text.y(), comment);
    for (const int column : {0, text.x()})
        grid.setFormat(column, text.y(), {.wrap = true});
}

// All four at once: every report has them.
class HeaderRows
{
public:
    explicit HeaderRows(TFIBXConnection& database)
        : m_rows(database.select(
              "SELECT SCHID, RAW, QUERY, COLMERGE, ACTIVE FROM SCHEDULEFMT WHERE SCHID IN (1, 12, 13, 14)"))
    {
    }

    bool isOwnInForce()
    {
        return find(Supplied) && m_rows.FieldByNameAsString("ACTIVE").trimmed().toUpper() != "F";
    }

    ReportHeader header(Row from, Row comment)
    {
        ReportHeader header;
        header.isOwn = from == Own;
        header.comment = find(comment) ? m_rows.FieldByNameAsString("QUERY") : QString();
        if (!find(from))
            return header;
        header.logo = m_rows.FieldByNameAsBytes("RAW");
        header.message = m_rows.FieldByNameAsString("QUERY");
        if (!m_rows.FieldByNameIsNull("COLMERGE"))
            header.logoWidth =
                std::clamp(m_rows.FieldByNameAsInteger("COLMERGE"), 1, ReportHeader::WholeWidth);
        return header;
    }

private:
    bool find(Row row) { return m_rows.RecordCount() > 0 && m_rows.MoveTo({{"SCHID", int(row)}}); }

    TRecordSet m_rows;
};

} // namespace

ReportHeader readHeader(TFIBXConnection& database)
{
    HeaderRows rows(database);
    if (!rows.isOwnInForce())
        return rows.header(Supplied, Comment);
    ReportHeader header = rows.header(Own, Comment);
    if (header.logo.isEmpty())
        header.logo = rows.header(Supplied, Comment).logo;
    return header;
}

ReportHeader readSuppliedHeader(TFIBXConnection& database)
{
    return HeaderRows(database).header(Supplied, SuppliedComment);
}

void saveHeader(TFIBXConnection& database, const ReportHeader& header, bool withComment)
{
    Transaction save(database);
    database.execute("UPDATE OR INSERT INTO SCHEDULEFMT (SCHID, RAW, COLMERGE, QUERY) VALUES (?, ?, ?, ?) "
                     "MATCHING (SCHID)",
                     {int(Own), header.logo, header.logoWidth, header.message});
    if (withComment)
        database.execute("UPDATE OR INSERT INTO SCHEDULEFMT (SCHID, QUERY) VALUES (?, ?) MATCHING (SCHID)",
                         {int(Comment), header.comment});
    database.execute("UPDATE SCHEDULEFMT SET ACTIVE = 'T' WHERE SCHID = ?", {int(Supplied)});
    save.commit();
}

void useSuppliedHeader(TFIBXConnection& database)
{
    database.execute("UPDATE SCHEDULEFMT SET ACTIVE = 'F' WHERE SCHID = ?", {int(Supplied)});
}

int HeaderPlace::rows() const
{
    return logo.isNull() ? 0 : hasComment ? CommentRow + CommentRows : logo.bottom() + 1;
}

void showHeader(GridDocument& grid, const HeaderPlace& place, const ReportHeader& header)
{
    if (place.logo.isNull())
        return;
    const GridDocument::Batch batch(grid);
    if (place.hasMessage)
        showMessage(grid, place.logo, header);
    grid.setPicture(place.logo.x(), place.logo.y(), QImage::fromData(header.logo), PicturePlace::Fill);
    if (place.hasComment)
        showComment(grid, header.comment.trimmed());
}
