#include "platform/web_engine/pdf_sheets.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>
#include <QPdfDocument>

void drawSheets(QPromise<QList<QByteArray>>& sheets, const QByteArray& pdf)
{
    constexpr double dotsPerPoint = 300 / 72.0; // small print stays sharp
    constexpr int quick = 80;                   // compression that takes little time
    QBuffer file;
    file.setData(pdf);
    file.open(QBuffer::ReadOnly);
    QPdfDocument document;
    document.load(&file);
    QList<QByteArray> files;
    for (int page = 0; page < document.pageCount() && !sheets.isCanceled(); ++page) {
        QImage sheet((document.pagePointSize(page) * dotsPerPoint).toSize(), QImage::Format_RGB32);
        sheet.fill(Qt::white);
        QPainter(&sheet).drawImage(0, 0, document.render(page, sheet.size()));
        QBuffer picture(&files.emplaceBack());
        sheet.save(&picture, "png", quick);
    }
    sheets.addResult(files);
}
