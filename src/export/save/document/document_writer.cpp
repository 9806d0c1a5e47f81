#include "export/save/document/document_writer.h"

#include "export/save/document/document_text.h"
#include "export/save/document/word_body.h"
#include "export/save/export_grid.h"
#include "export/save/office_file.h"
#include "platform/chart/chart_drawing.h"
#include "platform/grid/column_headings.h"
#include "platform/page/page_view.h"
#include "platform/system/saved_file.h"
#include "platform/text/control_signs.h"

namespace {

constexpr double PointsPerPixel = 0.75;
constexpr WordBody::Page Upright{}, Across{Upright.height, Upright.width};

double pointsOf(const QFont& font)
{
    return font.pixelSize() > 0 ? font.pixelSize() * PointsPerPixel : font.pointSizeF();
}

double textWidth(const WordBody::Page& page)
{
    return page.width - 2 * page.margin;
}

// A grid, chart or page, ready to be written.
struct Block
{
    std::variant<GridDocument, QImage, const QTextDocument*> content;
    double width = 0; // points that it would like to have
};

double widthOf(const GridDocument& grid)
{
    int width = 0;
    for (int col = 0; col < grid.colCount(); ++col)
        width += grid.colWidth(col) + 1;
    return width * PointsPerPixel;
}

Block blockOf(const Printable& item)
{
    if (std::holds_alternative<const GridDocument*>(item.content)) {
        GridDocument shown = exportGrid(item);
        const double width = widthOf(shown);
        return {std::move(shown), width};
    }
    if (const auto* chart = std::get_if<const ChartDocument*>(&item.content)) {
        constexpr QSize hidden(960, 540);
        constexpr double finer = 2;
        const QSize size = item.size.isEmpty() ? hidden : item.size;
        return {chartImage(**chart, size, finer),
                std::min(size.width() * PointsPerPixel, textWidth(Upright))};
    }
    return {std::get<const PageView*>(item.content)->pageDocument(), textWidth(Upright)};
}

class DocumentWriter
{
public:
    DocumentWriter(WordBody& body, const GridScheme& scheme) : m_body(body), m_scheme(scheme) {}

    void write(const Block& block, double room)
    {
        if (const auto* grid = std::get_if<GridDocument>(&block.content))
            writeGrid(*grid, std::min(1.0, room / block.width));
        else if (const auto* chart = std::get_if<QImage>(&block.content))
            writePicture(*chart, std::min(room, block.width));
        else
            writePage(*std::get<const QTextDocument*>(block.content), m_body, room);
    }

private:
    void writePicture(const QImage& picture, double width)
    {
        m_body.beginParagraph();
        m_body.addPicture(picture, {width, width * picture.height() / picture.width()});
        m_body.endParagraph();
    }

    // A grid wider than its room gets smaller letters, too, so that no figure breaks.
    void writeGrid(const GridDocument& grid, double scale)
    {
        const double points = scale * PointsPerPixel;
        QList<double> widths;
        for (int col = 0; col < grid.colCount(); ++col)
            widths << (grid.colWidth(col) + 1) * points;
        QList<ColumnHeadings::Table> tables = ColumnHeadings(grid).tables();
        int headingsEnd = grid.fixedRows();
        m_body.beginTable(widths, true, scale);
        for (int row = 0; row < grid.rowCount(); ++row) {
            if (!tables.isEmpty() && tables.first().row == row) {
                headingsEnd = row + tables.takeFirst().headings;
                if (row > 0 && !grid.isJoinedToRowAbove(row))
                    beginNextTable(widths, scale);
            }
            m_body.beginRow(row < headingsEnd);
            for (int col = 0; col < grid.colCount();) {
                const QRect span = grid.span(col, row);
                writeCell(
                    grid, span, row, scale,
                    std::accumulate(widths.begin() + span.left(), widths.begin() + span.right() + 1, 0.0));
                col = span.right() + 1;
            }
            m_body.endRow();
        }
        m_body.endTable();
    }

    // Only the first rows of a table can be repeated on each page.
    void beginNextTable(const QList<double>& widths, double scale)
    {
        constexpr double hair = 1;
        m_body.endTable();
        m_body.beginParagraph(Qt::AlignLeft, 0, hair); // else the two would grow together
        m_body.endParagraph();
        m_body.beginTable(widths, true, scale);
    }

    void writeCell(const GridDocument& grid, const QRect& span, int row, double scale, double width)
    {
        const int col = span.left();
        const CellStyle style = grid.style(col, row);
        const QColor background =
            style.background.isValid() || !grid.isFixed(col, row) ? style.background : m_scheme.fixed;
        const auto joined = span.height() == 1  ? WordBody::Joined::No
                            : span.top() == row ? WordBody::Joined::Starts
                                                : WordBody::Joined::GoesOn;
        m_body.beginCell(width, span.width(), joined, background);
        const double size = scale * (style.fontSize > 0 ? style.fontSize : pointsOf(m_scheme.font));
        m_body.beginParagraph(style.align, 0, size);
        if (span.top() == row) {
            const QImage picture = grid.picture(col, row);
            const PicturePlace place = grid.picturePlace(col, row);
            const bool isBelow = place == PicturePlace::Below;
            if (!picture.isNull() && !isBelow)
                addPicture(picture, place, width, scale);
            m_body.addText(grid.text(col, row), {.size = size,
                                                 .bold = style.bold,
                                                 .italic = style.italic,
                                                 .underline = style.underline,
                                                 .colour = style.colour});
            if (!picture.isNull() && isBelow)
                addPicture(picture, place, width, scale);
        }
        m_body.endParagraph();
        m_body.endCell();
    }

    void addPicture(const QImage& picture, PicturePlace place, double width, double scale)
    {
        const double own = picture.width() / picture.devicePixelRatio() * PointsPerPixel * scale;
        const double shown = place == PicturePlace::Fill ? width : std::min(own, width);
        m_body.addPicture(picture, {shown, shown * picture.height() / picture.width()});
    }

    WordBody& m_body;
    const GridScheme& m_scheme;
};

// The smallest paper on which the letters of the widest grid stay readable.
WordBody::Page pageFor(double width)
{
    constexpr double smallestScale = 0.7, widest = 1584; // of any paper
    if (width * smallestScale <= textWidth(Upright))
        return Upright;
    WordBody::Page page = Across;
    page.width = std::clamp(width * smallestScale + 2 * page.margin, page.width, widest);
    return page;
}

constexpr double BetweenBlocks = 10;

// Of more than two blocks the first two stand side by side.
double widthOf(const std::vector<Block>& blocks)
{
    double widest = blocks.size() > 2 ? blocks[0].width + BetweenBlocks + blocks[1].width : 0;
    for (const Block& block : blocks)
        widest = std::max(widest, block.width);
    return widest;
}

void writeBlocks(WordBody& body, const std::vector<Block>& blocks, const GridScheme& scheme, double room)
{
    DocumentWriter writer(body, scheme);
    size_t next = 0;
    if (blocks.size() > 2) {
        const double both = blocks[0].width + BetweenBlocks + blocks[1].width;
        const double scale = std::min(1.0, room / both);
        const QList<double> widths{(blocks[0].width + BetweenBlocks) * scale, blocks[1].width * scale};
        body.beginTable(widths, false);
        body.beginRow();
        for (; next < 2; ++next) {
            body.beginCell(widths[next]);
            writer.write(blocks[next], blocks[next].width * scale);
            body.addEmptyParagraph();
            body.endCell();
        }
        body.endRow();
        body.endTable();
        body.addEmptyParagraph();
    }
    for (; next < blocks.size(); ++next) {
        writer.write(blocks[next], room);
        body.addEmptyParagraph();
    }
}

// What stands above or below every page.
QByteArray edge(const char* kind, const QString& text)
{
    return QString("<w:%1 "
                   "xmlns:w=\"http://schemas.openxmlformats.org/wordprocessingml/2006/main\"><w:p><w:r><w:t "
                   "xml:space=\"preserve\">%2</w:t></w:r></w:p></w:%1>")
        .arg(kind, withoutControlSigns(text).toHtmlEscaped())
        .toUtf8();
}

} // namespace

QString saveDocument(const DocumentReport& report, const QString& path)
{
    std::vector<Block> blocks;
    for (const Printable& item : report.objects.items) {
        blocks.push_back(blockOf(item));
        constexpr int mostColumns = 63; // of a table
        const auto* grid = std::get_if<GridDocument>(&blocks.back().content);
        if (grid && grid->colCount() > mostColumns)
            return QString(
                       "A document holds tables of up to %1 columns. A workbook has room for all of them.")
                .arg(mostColumns);
    }
    const QString text = "word/document.xml";
    const QString type = "application/vnd.openxmlformats-officedocument.wordprocessingml.%1+xml";
    OfficeFile file;
    file.addLink("", "officeDocument", text);
    file.write("word/header.xml", edge("hdr", report.title), type.arg("header"));
    file.write("word/footer.xml", edge("ftr", report.footer), type.arg("footer"));
    const WordBody::Page page = pageFor(widthOf(blocks));
    WordBody body([&](const QByteArray& picture) {
        const QString name = file.freeName("word/media/picture%1.png");
        file.write(name, picture);
        return file.addLink(text, "image", name);
    });
    writeBlocks(body, blocks, report.scheme, textWidth(page));
    const QString header = file.addLink(text, "header", "word/header.xml");
    const QString footer = file.addLink(text, "footer", "word/footer.xml");
    file.write(text, body.finish(page, header, footer), type.arg("document.main"));

    QByteArray content;
    const QString failure = file.finish(content);
    return failure.isEmpty() ? saveFile(path, content) : failure;
}
