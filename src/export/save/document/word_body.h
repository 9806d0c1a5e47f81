#pragma once

#include <QByteArray>
#include <QList>
#include <QXmlStreamWriter>

#include <functional>

class QColor;
class QImage;
class QSizeF;

// How a piece of text looks in a document.
struct WordText
{
    double size = 9; // points
    bool bold = false;
    bool italic = false;
    bool underline = false;
    bool strikeOut = false;
    bool fixedPitch = false; // columns are made of blanks
    QColor colour = {};

    bool operator==(const WordText&) const = default;
};

// The paragraphs, tables and pictures of a document for word processors, written one after the other.
// Lengths are in points.
class WordBody
{
public:
    // Keeps a picture (PNG) beside the text and gives the id by which that shows it.
    using PictureStore = std::function<QString(const QByteArray& picture)>;
    explicit WordBody(PictureStore store);

    // One in a table, or a line of text with fixed pitch, takes no more room than its text. An empty one is
    // as high as text of the size would be.
    void beginParagraph(Qt::Alignment align = Qt::AlignLeft, double indent = 0, double sizeWithoutGap = 0);
    void addText(const QString& text, const WordText& look); // line ends break the line
    void addPicture(const QImage& picture, const QSizeF& size);
    void endParagraph();
    void addEmptyParagraph(); // also between tables, which would become one

    void beginTable(const QList<double>& widths, bool lines, double scale = 1); // of the room beside texts
    void beginRow(bool isHeading = false);
    enum class Joined { No, Starts, GoesOn }; // with the cells below it, or above
    void beginCell(double width, int columns = 1, Joined joined = Joined::No, const QColor& background = {});
    void endCell();
    void endRow();
    void endTable();

    struct Page
    {
        double width = 595; // A4
        double height = 842;
        double margin = 40;
    };
    QByteArray finish(const Page& page, const QString& header, const QString& footer); // ids of these

private:
    using Attributes = std::initializer_list<std::pair<const char*, QString>>;
    void empty(const char* name, Attributes attributes = {});
    void begin(const char* name, Attributes attributes = {});
    void end() { m_xml.writeEndElement(); }

    QByteArray m_content;
    QXmlStreamWriter m_xml;
    PictureStore m_store;
    int m_pictures = 0;
};
