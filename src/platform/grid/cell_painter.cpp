#include "platform/grid/cell_painter.h"

#include "platform/grid/cell_signs.h"

#include <QCoreApplication>
#include <QFontMetricsF>
#include <QGlyphRun>
#include <QHash>
#include <QPaintEngine>
#include <QPainter>
#include <QRawFont>
#include <QThread>

#include <array>

namespace {

constexpr int Padding = 5;
constexpr int Gap = 5; // between sign and text

// A figure cut off on one side reads as another figure, so these texts are shown whole or not at all.
bool isFigure(const QString& text)
{
    bool hasDigit = false;
    for (const QChar c : text) {
        if (c >= '0' && c <= '9')
            hasDigit = true;
        else if (!QStringView(u".,-+/()% ").contains(c))
            return false;
    }
    return hasDigit;
}

QString withPlainBreaks(QString text)
{
    if (text.contains('\r'))
        text.replace("\r\n", "\n").replace('\r', '\n');
    return text;
}

double luminance(const QColor& colour)
{
    const auto linear = [](double c) { return c <= 0.04 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4); };
    return 0.2126 * linear(colour.redF()) + 0.7152 * linear(colour.greenF()) +
           0.0722 * linear(colour.blueF());
}

// Cells bring colours that were chosen for another scheme, such as white headings for a dark one.
QColor legible(const QColor& text, const QColor& background)
{
    const double a = luminance(text);
    const double b = luminance(background);
    const double contrast = (std::max(a, b) + 0.05) / (std::min(a, b) + 0.05);
    if (contrast >= 1.7)
        return text;
    return b > 0.35 ? QColor(0x1f2933) : QColor(Qt::white);
}

} // namespace

// A font with the widths of its commonest characters, since measuring is most of the work of painting.
struct CellPainter::Face
{
    Face(const CellStyle& style, const QFont& base)
        : name(style.fontName), size(style.fontSize), bold(style.bold), italic(style.italic),
          underline(style.underline), font(style.font(base)), metrics(font), raw(QRawFont::fromFont(font))
    {
        for (int c = 0; c < int(advance.size()); ++c) {
            advance[c] = metrics.horizontalAdvance(QChar(c));
            glyph[c] = raw.glyphIndexesForString(QChar(c)).value(0);
        }
        if (bold) { // captions indented by blanks begin alike, bold or not
            QFont regular = font;
            regular.setBold(false);
            advance[' '] = QFontMetricsF(regular).horizontalAdvance(' ');
        }
    }

    bool fits(const CellStyle& style) const
    {
        return size == style.fontSize && bold == style.bold && italic == style.italic &&
               underline == style.underline && name == style.fontName;
    }

    double width(QStringView text) const
    {
        double sum = 0;
        for (const QChar c : text) {
            if (c.unicode() >= advance.size())
                return metrics.horizontalAdvance(text.toString());
            sum += advance[c.unicode()];
        }
        return sum;
    }

    int lineHeight() const { return int(std::ceil(metrics.height())); }

    // A size in points would grow with the resolution of a printer, where all is laid out in pixels already.
    QFont fontOn(const QPaintDevice& device) const
    {
        const double points = raw.pixelSize() * 72 / device.logicalDpiY();
        if (font.pixelSize() > 0 || qFuzzyCompare(points, font.pointSizeF()))
            return font;
        QFont same = font;
        same.setPointSizeF(points);
        return same;
    }

    // Laying out text is most of the work of painting a grid, and plain characters need none.
    void draw(QPainter& painter, const QPointF& position, const QString& text) const
    {
        const auto isPlain = [this](QChar c) {
            return c.unicode() < glyph.size() && glyph[c.unicode()] != 0;
        };
        if (underline || painter.paintEngine()->type() != QPaintEngine::Raster ||
            !std::all_of(text.begin(), text.end(), isPlain)) {
            painter.drawText(position, text);
            return;
        }
        QList<quint32> glyphs(text.size());
        QList<QPointF> places(text.size());
        double x = 0;
        for (qsizetype i = 0; i < text.size(); ++i) {
            glyphs[i] = glyph[text[i].unicode()];
            places[i] = {x, 0};
            x += advance[text[i].unicode()];
        }
        QGlyphRun run;
        run.setRawFont(raw);
        run.setGlyphIndexes(glyphs);
        run.setPositions(places);
        painter.drawGlyphRun(position, run);
    }

    // Lines of the text, broken between words (and within words that are too long) when a width is given.
    QStringList lines(const QString& text, double room) const
    {
        QStringList found;
        for (const QString& paragraph : text.split('\n')) {
            if (room <= 0 || width(paragraph) <= room) {
                found << paragraph;
                continue;
            }
            qsizetype start = 0;
            while (start < paragraph.size()) {
                qsizetype end = start;
                qsizetype lastBlank = -1;
                for (double used = 0; end < paragraph.size(); ++end) {
                    if (paragraph[end] == ' ')
                        lastBlank = end;
                    used += width(QStringView(paragraph).mid(end, 1));
                    if (used > room && end > start)
                        break;
                }
                if (end < paragraph.size() && lastBlank > start)
                    end = lastBlank;
                found << paragraph.mid(start, end - start);
                start = end;
                while (start < paragraph.size() && paragraph[start] == ' ')
                    ++start;
            }
        }
        return found;
    }

    QString name;
    int size;
    bool bold;
    bool italic;
    bool underline;
    QFont font;
    QFontMetricsF metrics;
    QRawFont raw;
    std::array<double, 128> advance;
    std::array<quint32, 128> glyph;
};

struct CellPainter::Parts
{
    QRect picture;
    QRect check;
    QRect mark;
    QRect text;
};

CellPainter::CellPainter(const QFont& font, const QPalette& palette)
    : m_font(font), m_palette(palette), m_faces(facesFor(font))
{
}

CellPainter::~CellPainter() = default;

// Measuring the characters of a font takes longer than filling most grids. The painters of the GUI thread
// share what they know.
std::shared_ptr<CellPainter::Faces> CellPainter::facesFor(const QFont& font)
{
    if (!qApp || QThread::currentThread() != qApp->thread())
        return std::make_shared<Faces>();
    static QHash<QString, std::shared_ptr<Faces>> known;
    if (known.isEmpty())
        qAddPostRoutine([] { known.clear(); });
    std::shared_ptr<Faces>& faces = known[font.toString()];
    if (!faces)
        faces = std::make_shared<Faces>();
    return faces;
}

const CellPainter::Face& CellPainter::face(const CellStyle& style) const
{
    for (const auto& known : *m_faces) {
        if (known->fits(style))
            return *known;
    }
    m_faces->push_back(std::make_unique<Face>(style, m_font));
    return *m_faces->back();
}

CellPainter::Parts CellPainter::parts(const QRect& area, const GridDocument& grid, int col, int row,
                                      const CellStyle& style, bool hasText) const
{
    Parts parts;
    const int padding = area.width() > 4 * Padding ? Padding : 1;
    QRect rest = area.adjusted(padding, 0, -padding, 0);

    const auto take = [&](const QSize& size, Qt::Alignment alone) {
        const QRect found = alignedIn(rest, size, hasText ? Qt::AlignLeft | Qt::AlignVCenter : alone);
        rest.setLeft(found.right() + 1 + Gap);
        return found;
    };
    const QImage picture = grid.picture(col, row);
    if (!picture.isNull()) {
        const PicturePlace place = grid.picturePlace(col, row);
        const QSize size = picture.size() / picture.devicePixelRatio();
        if (place == PicturePlace::Fill) {
            parts.picture = area;
        } else if (place == PicturePlace::Beside) {
            parts.picture = take(size.boundedTo(rest.size()), style.align);
        } else {
            const int height = std::min(size.height(), rest.height());
            const bool above = place == PicturePlace::Above;
            parts.picture =
                QRect(rest.left(), above ? rest.top() : rest.bottom() + 1 - height, rest.width(), height);
            above ? rest.setTop(parts.picture.bottom() + 1) : rest.setBottom(parts.picture.top() - 1);
        }
    }
    if (grid.check(col, row) != CellCheck::None)
        parts.check = take(CheckSize, Qt::AlignCenter);
    if (const CellMark mark = grid.mark(col, row); mark != CellMark::None)
        parts.mark = take(markSize(mark), style.align);
    parts.text = rest;
    return parts;
}

void CellPainter::paint(QPainter& painter, const QRect& area, const GridDocument& grid, int col, int row,
                        const QRect& shown) const
{
    if (area.isEmpty())
        return;
    CellStyle style = grid.style(col, row);
    const GridLook look = grid.look();
    const bool fixed = grid.isFixed(col, row);
    if (!style.background.isValid())
        style.background = fixed ? look.fixedBackground : look.background;
    if (!style.background.isValid())
        style.background = m_palette.color(fixed ? QPalette::Button : QPalette::Base);
    if (!style.colour.isValid())
        style.colour =
            look.text.isValid() ? look.text : m_palette.color(fixed ? QPalette::ButtonText : QPalette::Text);
    painter.fillRect(area, style.background);

    if (area.width() > GridDocument::HairSize && area.height() > GridDocument::HairSize) {
        const QString text = withPlainBreaks(grid.text(col, row));
        QRect room = shown.isEmpty() ? area : shown & area;
        // A heading over many columns stays readable while it is scrolled out, as long as there is room.
        if (room != area && room.width() < face(style).width(text) + 2 * Padding)
            room = area;
        Parts parts = this->parts(room, grid, col, row, style, !text.isEmpty());
        if (!parts.mark.isEmpty())
            parts.text.setLeft(parts.text.left() -
                               sharedWithMark(text, style, parts.text.left() - parts.mark.left()));
        if (!parts.picture.isEmpty())
            drawPicture(painter, grid.picturePlace(col, row) == PicturePlace::Fill ? area : parts.picture,
                        grid.picture(col, row));
        const QColor signs = legible(m_palette.color(QPalette::Mid), style.background);
        if (!parts.check.isEmpty())
            drawCheck(painter, parts.check, grid.isTicked(col, row), signs,
                      m_palette.color(QPalette::Highlight));
        if (!parts.mark.isEmpty())
            drawMark(painter, parts.mark, grid.mark(col, row), signs);
        if (!text.isEmpty() && parts.text.width() > 0) {
            if (fixed)
                style.colour = legible(style.colour, style.background);
            paintText(painter, parts.text, text, style);
        }
    }
    if (style.borderWidth > 0 && style.borderColour.isValid()) {
        painter.save();
        painter.setPen(
            QPen(style.borderColour, style.borderWidth, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
        painter.setBrush(Qt::NoBrush);
        const double half = style.borderWidth / 2.0;
        painter.drawRect(QRectF(area).adjusted(half, half, -half, -half));
        painter.restore();
    }
}

// Captions are indented by blanks; a mark stands in them, so that captions with and without one begin alike.
int CellPainter::sharedWithMark(const QString& text, const CellStyle& style, int width) const
{
    qsizetype blanks = 0;
    while (blanks < text.size() && text.at(blanks) == ' ')
        ++blanks;
    return std::min(int(face(style).width(QStringView(text).first(blanks))), width);
}

void CellPainter::paintText(QPainter& painter, const QRect& area, const QString& text,
                            const CellStyle& style) const
{
    const Face& face = this->face(style);
    QStringList lines{text};
    if (style.wrap || text.contains('\n'))
        lines = face.lines(text, style.wrap ? area.width() : 0);
    const int lineHeight = face.lineHeight();
    const qsizetype room = std::max(1, (area.height() + 2) / lineHeight);
    if (lines.size() > room) {
        lines.resize(room);
        lines.last() += QChar(0x2026);
    }

    const int height = int(lines.size()) * lineHeight;
    // Capitals and figures stand in the middle, whatever room a font leaves above and below them.
    double baseline = area.top() + (area.height() - height + lineHeight + face.metrics.capHeight()) / 2;
    if (height <= area.height() && style.align & Qt::AlignTop)
        baseline = area.top() + 1 + face.metrics.ascent();
    else if (height <= area.height() && style.align & Qt::AlignBottom)
        baseline = area.bottom() - height + face.metrics.ascent();

    const bool cut = height > area.height() + 4;
    if (cut) {
        painter.save();
        painter.setClipRect(area, Qt::IntersectClip);
    }
    painter.setFont(face.fontOn(*painter.device()));
    painter.setPen(style.colour);
    for (QString& line : lines) {
        double width = face.width(line);
        if (width > area.width() + 1) {
            if (isFigure(line))
                line = QString(qsizetype(area.width() / face.advance['#']), '#');
            else
                line = face.metrics.elidedText(line, Qt::ElideRight, area.width());
            width = face.width(line);
        }
        double left = area.left();
        if (style.align & Qt::AlignRight)
            left = area.left() + area.width() - width;
        else if (style.align & Qt::AlignHCenter)
            left = area.left() + (area.width() - width) / 2;
        face.draw(painter, {std::round(left), std::round(baseline)}, line);
        baseline += lineHeight;
    }
    if (cut)
        painter.restore();
}

QRect CellPainter::checkRect(const QRect& area, const GridDocument& grid, int col, int row) const
{
    return parts(area, grid, col, row, grid.style(col, row), !grid.isEmpty(col, row)).check;
}

QSize CellPainter::contentSize(const GridDocument& grid, int col, int row, int width) const
{
    const CellStyle style = grid.style(col, row);
    const Face& face = this->face(style);
    QSize signs(0, 0);
    const auto add = [&](const QSize& size) {
        signs = {signs.width() + size.width() + Gap, std::max(signs.height(), size.height())};
    };
    if (grid.check(col, row) != CellCheck::None)
        add(CheckSize);
    if (const CellMark mark = grid.mark(col, row); mark != CellMark::None)
        add(markSize(mark));
    QSize above(0, 0);
    if (const QImage picture = grid.picture(col, row); !picture.isNull()) {
        const QSize size = picture.size() / picture.devicePixelRatio();
        const PicturePlace place = grid.picturePlace(col, row);
        if (place == PicturePlace::Beside)
            add(size);
        else if (place != PicturePlace::Fill)
            above = size;
    }

    const QString text = withPlainBreaks(grid.text(col, row));
    if (const CellMark mark = grid.mark(col, row); mark != CellMark::None)
        signs.rwidth() -= sharedWithMark(text, style, markSize(mark).width() + Gap);
    double textWidth = 0;
    int textHeight = 0;
    if (!text.isEmpty()) {
        const double room = style.wrap && width > 0 ? std::max(1, width - 2 * Padding - signs.width()) : 0;
        textWidth = face.width(text);
        textHeight = face.lineHeight();
        if ((room > 0 && textWidth > room) || text.contains('\n')) {
            const QStringList lines = face.lines(text, room);
            textWidth = 0;
            for (const QString& line : lines)
                textWidth = std::max(textWidth, face.width(line));
            textHeight *= int(lines.size());
        }
    } else if (signs.width() > 0) {
        signs.rwidth() -= Gap;
    }
    const int contents = std::max(signs.width() + int(std::ceil(textWidth)), above.width());
    if (contents == 0)
        return {0, 0};
    return {contents + 2 * Padding, std::max(signs.height(), textHeight) + above.height() + 2};
}
