#pragma once

#include <QSizeF>

#include <memory>

class QPainter;
class QPointF;
class QTextDocument;

// A document cut into sheets of paper, black on white. Sizes are in pixels of the screen; the painter is
// scaled.
class PageSheets
{
public:
    PageSheets(const QTextDocument& document, const QSizeF& sheet);
    ~PageSheets();

    int count() const;
    void draw(QPainter& painter, int sheet) const; // from 0; its top left corner at the painter's origin

private:
    std::unique_ptr<QTextDocument> m_document;
    QSizeF m_sheet;
};
