#include "export/save/document/document_text.h"

#include "export/save/document/word_body.h"

#include <QFontDatabase>
#include <QImage>
#include <QTextDocument>
#include <QTextList>
#include <QTextTable>

namespace {

QColor colourOf(const QBrush& brush)
{
    return brush.style() == Qt::NoBrush ? QColor() : brush.color();
}

class PageWriter
{
public:
    PageWriter(const QTextDocument& page, WordBody& body) : m_page(page), m_body(body) {}

    void write(QTextFrame::iterator at, double width)
    {
        for (; !at.atEnd(); ++at) {
            if (const auto* table = qobject_cast<const QTextTable*>(at.currentFrame()))
                write(*table, width);
            else if (const QTextFrame* frame = at.currentFrame())
                write(frame->begin(), width);
            else if (at.currentBlock().isValid())
                write(at.currentBlock(), width);
        }
    }

private:
    void write(const QTextTable& table, double width)
    {
        const double column = width / table.columns();
        m_body.beginTable(QList<double>(table.columns(), column), table.format().border() > 0);
        for (int row = 0; row < table.rows(); ++row) {
            m_body.beginRow(row < table.format().headerRowCount());
            for (int col = 0; col < table.columns();) {
                const QTextTableCell cell = table.cellAt(row, col);
                const bool isFirst = cell.row() == row;
                const auto joined = cell.rowSpan() == 1 ? WordBody::Joined::No
                                    : isFirst           ? WordBody::Joined::Starts
                                                        : WordBody::Joined::GoesOn;
                const double room = column * cell.columnSpan();
                m_body.beginCell(room, cell.columnSpan(), joined, colourOf(cell.format().background()));
                if (isFirst)
                    write(cell.begin(), room);
                else
                    m_body.addEmptyParagraph(); // which each cell needs
                m_body.endCell();
                col = cell.column() + cell.columnSpan();
            }
            m_body.endRow();
        }
        m_body.endTable();
    }

    void write(const QTextBlock& block, double width)
    {
        constexpr double step = 18;
        const QTextBlockFormat format = block.blockFormat();
        const QTextList* list = block.textList();
        const int depth = format.indent() + (list ? list->format().indent() : 0);
        const WordText text = look(block.charFormat());
        m_body.beginParagraph(format.alignment(), depth * step, text.fixedPitch ? text.size : 0);
        if (list) {
            const bool isNumbered = list->format().style() <= QTextListFormat::ListDecimal;
            m_body.addText((isNumbered ? list->itemText(block) : QString(QChar(0x2022))) + "  ", text);
        }
        for (auto piece = block.begin(); !piece.atEnd(); ++piece) {
            const QTextCharFormat format = piece.fragment().charFormat();
            if (format.isImageFormat())
                addPicture(format.toImageFormat(), width);
            else
                m_body.addText(piece.fragment().text(), look(format));
        }
        m_body.endParagraph();
    }

    WordText look(const QTextCharFormat& format) const
    {
        constexpr double usual = 10;
        constexpr double sizes[] = {0.7, 0.8, 1, 1.2, 1.5, 2, 2.4}; // of HTML
        const int adjusted = format.property(QTextFormat::FontSizeAdjustment).toInt();
        return {.size = format.fontPointSize() > 0 ? format.fontPointSize()
                                                   : usual * sizes[std::clamp(adjusted + 2, 0, 6)],
                .bold = format.fontWeight() > QFont::Normal,
                .italic = format.fontItalic(),
                .underline = format.fontUnderline(),
                .strikeOut = format.fontStrikeOut(),
                .fixedPitch = format.fontFamilies().toStringList() == m_fixedPitch,
                .colour = colourOf(format.foreground())};
    }

    void addPicture(const QTextImageFormat& format, double width)
    {
        constexpr double pointsPerPixel = 0.75;
        const QVariant resource = m_page.resource(QTextDocument::ImageResource, QUrl(format.name()));
        QImage picture = resource.value<QImage>();
        if (picture.isNull())
            picture = resource.value<QPixmap>().toImage();
        if (picture.isNull())
            picture.loadFromData(resource.toByteArray());
        if (picture.isNull())
            return;
        const double wanted = format.width() > 0 ? format.width() : picture.width();
        const double shown = std::min(wanted * pointsPerPixel, width);
        m_body.addPicture(picture, {shown, shown * picture.height() / picture.width()});
    }

    const QTextDocument& m_page;
    WordBody& m_body;
    const QStringList m_fixedPitch = QFontDatabase::systemFont(QFontDatabase::FixedFont).families();
};

} // namespace

void writePage(const QTextDocument& page, WordBody& body, double width)
{
    PageWriter(page, body).write(page.rootFrame()->begin(), width);
}
