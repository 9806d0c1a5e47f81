#include "export/save/document/word_body.h"

#include "platform/text/control_signs.h"

#include <QBuffer>
#include <QColor>
#include <QImage>

namespace {

constexpr const char* Word = "http://schemas.openxmlformats.org/wordprocessingml/2006/main";
constexpr const char* Links = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";
constexpr const char* Drawing = "http://schemas.openxmlformats.org/drawingml/2006/main";
constexpr const char* Picture = "http://schemas.openxmlformats.org/drawingml/2006/picture";
constexpr const char* Place = "http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing";

QString twips(double points)
{
    return QString::number(qRound(points * 20));
}

QString halfPoints(double size)
{
    return QString::number(qRound(size * 2));
}

QString colourText(const QColor& colour)
{
    return colour.name().sliced(1).toUpper();
}

} // namespace

WordBody::WordBody(PictureStore store) : m_xml(&m_content), m_store(std::move(store))
{
    m_xml.writeStartDocument("1.0", true);
    m_xml.writeNamespace(Word, "w");
    m_xml.writeNamespace(Links, "r");
    m_xml.writeNamespace(Drawing, "a");
    m_xml.writeNamespace(Picture, "pic");
    m_xml.writeNamespace(Place, "wp");
    begin("w:document");
    begin("w:body");
}

void WordBody::begin(const char* name, Attributes attributes)
{
    m_xml.writeStartElement(name);
    for (const auto& [key, value] : attributes)
        m_xml.writeAttribute(key, value);
}

void WordBody::empty(const char* name, Attributes attributes)
{
    begin(name, attributes);
    end();
}

void WordBody::beginParagraph(Qt::Alignment align, double indent, double sizeWithoutGap)
{
    begin("w:p");
    begin("w:pPr");
    empty("w:spacing", {{"w:before", "0"}, {"w:after", sizeWithoutGap > 0 ? "0" : "120"}});
    if (indent > 0)
        empty("w:ind", {{"w:left", twips(indent)}});
    empty("w:jc", {{"w:val", align & Qt::AlignRight     ? "right"
                             : align & Qt::AlignHCenter ? "center"
                             : align & Qt::AlignJustify ? "both"
                                                        : "left"}});
    if (sizeWithoutGap > 0) {
        begin("w:rPr");
        empty("w:sz", {{"w:val", halfPoints(sizeWithoutGap)}});
        end();
    }
    end();
}

void WordBody::addText(const QString& text, const WordText& look)
{
    begin("w:r");
    begin("w:rPr");
    const QString font = look.fixedPitch ? "Courier New" : "Arial";
    empty("w:rFonts", {{"w:ascii", font}, {"w:hAnsi", font}, {"w:cs", font}});
    if (look.bold)
        empty("w:b");
    if (look.italic)
        empty("w:i");
    if (look.strikeOut)
        empty("w:strike");
    if (look.colour.isValid())
        empty("w:color", {{"w:val", colourText(look.colour)}});
    empty("w:sz", {{"w:val", halfPoints(look.size)}});
    if (look.underline)
        empty("w:u", {{"w:val", "single"}});
    end();
    bool first = true;
    for (const QString& line :
         QString(text).replace("\r\n", "\n").replace(QChar::LineSeparator, '\n').split('\n')) {
        if (!std::exchange(first, false))
            empty("w:br");
        begin("w:t", {{"xml:space", "preserve"}});
        m_xml.writeCharacters(withoutControlSigns(line));
        end();
    }
    end();
}

void WordBody::addPicture(const QImage& picture, const QSizeF& size)
{
    QByteArray content;
    QBuffer buffer(&content);
    picture.save(&buffer, "PNG");
    const QString number = QString::number(++m_pictures);
    const auto length = [](double points) { return QString::number(qRound64(points * 12700)); };
    const QString width = length(size.width()), height = length(size.height());

    begin("w:r");
    begin("w:drawing");
    begin("wp:inline");
    empty("wp:extent", {{"cx", width}, {"cy", height}});
    empty("wp:docPr", {{"id", number}, {"name", "Picture " + number}});
    begin("a:graphic");
    begin("a:graphicData", {{"uri", Picture}});
    begin("pic:pic");
    begin("pic:nvPicPr");
    empty("pic:cNvPr", {{"id", number}, {"name", "Picture " + number}});
    empty("pic:cNvPicPr");
    end();
    begin("pic:blipFill");
    empty("a:blip", {{"r:embed", m_store(content)}});
    begin("a:stretch");
    empty("a:fillRect");
    end();
    end();
    begin("pic:spPr");
    begin("a:xfrm");
    empty("a:off", {{"x", "0"}, {"y", "0"}});
    empty("a:ext", {{"cx", width}, {"cy", height}});
    end();
    begin("a:prstGeom", {{"prst", "rect"}});
    empty("a:avLst");
    for (int open = 0; open < 8; ++open)
        end();
}

void WordBody::endParagraph()
{
    end();
}

void WordBody::addEmptyParagraph()
{
    constexpr double usualSize = 10;
    beginParagraph(Qt::AlignLeft, 0, usualSize);
    endParagraph();
}

void WordBody::beginTable(const QList<double>& widths, bool lines, double scale)
{
    constexpr double besideText = 3;
    begin("w:tbl");
    begin("w:tblPr");
    empty("w:tblW", {{"w:w", twips(std::accumulate(widths.begin(), widths.end(), 0.0))}, {"w:type", "dxa"}});
    if (lines) {
        begin("w:tblBorders");
        for (const char* line : {"w:top", "w:left", "w:bottom", "w:right", "w:insideH", "w:insideV"})
            empty(line, {{"w:val", "single"}, {"w:sz", "4"}, {"w:space", "0"}, {"w:color", "CFD6DF"}});
        end();
    }
    empty("w:tblLayout", {{"w:type", "fixed"}});
    begin("w:tblCellMar");
    for (const char* side : {"w:left", "w:right"})
        empty(side, {{"w:w", twips(lines ? scale * besideText : 0)}, {"w:type", "dxa"}});
    end();
    end();
    begin("w:tblGrid");
    for (const double width : widths)
        empty("w:gridCol", {{"w:w", twips(width)}});
    end();
}

void WordBody::beginRow(bool isHeading)
{
    begin("w:tr");
    begin("w:trPr");
    empty("w:cantSplit");
    if (isHeading)
        empty("w:tblHeader");
    end();
}

void WordBody::beginCell(double width, int columns, Joined joined, const QColor& background)
{
    begin("w:tc");
    begin("w:tcPr");
    empty("w:tcW", {{"w:w", twips(width)}, {"w:type", "dxa"}});
    if (columns > 1)
        empty("w:gridSpan", {{"w:val", QString::number(columns)}});
    if (joined != Joined::No)
        empty("w:vMerge", {{"w:val", joined == Joined::Starts ? "restart" : "continue"}});
    if (background.isValid())
        empty("w:shd", {{"w:val", "clear"}, {"w:color", "auto"}, {"w:fill", colourText(background)}});
    end();
}

void WordBody::endCell()
{
    end();
}

void WordBody::endRow()
{
    end();
}

void WordBody::endTable()
{
    end();
}

QByteArray WordBody::finish(const Page& page, const QString& header, const QString& footer)
{
    begin("w:sectPr");
    empty("w:headerReference", {{"w:type", "default"}, {"r:id", header}});
    empty("w:footerReference", {{"w:type", "default"}, {"r:id", footer}});
    empty("w:pgSz", {{"w:w", twips(page.width)},
                     {"w:h", twips(page.height)},
                     {"w:orient", page.width > page.height ? "landscape" : "portrait"}});
    const QString margin = twips(page.margin), edge = twips(page.margin / 2), body = twips(page.margin * 1.5);
    empty("w:pgMar", {{"w:top", body},
                      {"w:right", margin},
                      {"w:bottom", body},
                      {"w:left", margin},
                      {"w:header", edge},
                      {"w:footer", edge},
                      {"w:gutter", "0"}});
    m_xml.writeEndDocument();
    return m_content;
}
