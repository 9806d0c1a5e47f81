#include "platform/chart/chart_drawing.h"

#include "platform/chart/chart_plot.h"
#include "platform/chart/painter_device.h"

void drawChart(QPainter& painter, const QRectF& rect, const ChartDocument& document, double pixel)
{
    const QSize size = (rect.size() / pixel).toSize();
    if (size.isEmpty())
        return;
    painter.save();
    painter.setClipRect(rect, Qt::IntersectClip);
    painter.translate(rect.topLeft());
    painter.scale(rect.width() / size.width(), rect.height() / size.height());
    {
        ChartPlot plot;
        plot.setDocument(document);
        PainterDevice device(painter, size);
        QCPPainter plotPainter(&device);
        plotPainter.setMode(QCPPainter::pmVectorized);
        plot.toPainter(&plotPainter, size.width(), size.height());
    }
    painter.restore();
}

QImage chartImage(const ChartDocument& document, const QSize& size, double devicePixelRatio)
{
    if (size.isEmpty())
        return {};
    ChartPlot plot;
    plot.setDocument(document);
    QImage image(size * devicePixelRatio, QImage::Format_ARGB32_Premultiplied);
    image.setDevicePixelRatio(devicePixelRatio);
    QCPPainter painter(&image);
    plot.toPainter(&painter, size.width(), size.height());
    return image;
}
