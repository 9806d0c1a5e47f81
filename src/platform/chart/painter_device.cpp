#include "platform/chart/painter_device.h"

#include <QFontInfo>
#include <QPainterPath>

int PainterDevice::metric(PaintDeviceMetric metric) const
{
    constexpr int dpi = 96;
    switch (metric) {
    case PdmWidth:
        return m_size.width();
    case PdmHeight:
        return m_size.height();
    case PdmWidthMM:
        return int(m_size.width() * 25.4 / dpi);
    case PdmHeightMM:
        return int(m_size.height() * 25.4 / dpi);
    case PdmDpiX:
    case PdmDpiY:
    case PdmPhysicalDpiX:
    case PdmPhysicalDpiY:
        return dpi;
    case PdmDevicePixelRatio:
        return 1;
    case PdmDevicePixelRatioScaled:
        return int(devicePixelRatioFScale());
    case PdmNumColors:
        return INT_MAX;
    case PdmDepth:
        return 32;
    default:
        return QPaintDevice::metric(metric);
    }
}

bool PainterDevice::Engine::begin(QPaintDevice*)
{
    m_base = m_target.transform();
    m_target.save();
    return true;
}

bool PainterDevice::Engine::end()
{
    m_target.restore();
    return true;
}

void PainterDevice::Engine::updateState(const QPaintEngineState& state)
{
    const DirtyFlags changed = state.state();
    // A new clip starts from the target's own one, which only restoring it brings back.
    const bool newClip =
        (changed & (DirtyClipPath | DirtyClipRegion) && state.clipOperation() != Qt::IntersectClip) ||
        (changed & DirtyClipEnabled && !state.isClipEnabled());
    if (newClip) {
        m_target.restore();
        m_target.save();
    }
    if (newClip || changed & DirtyTransform)
        m_target.setTransform(state.transform() * m_base);
    if (newClip || changed & DirtyPen)
        m_target.setPen(state.pen());
    if (newClip || changed & (DirtyBrush | DirtyBrushOrigin)) {
        m_target.setBrush(state.brush());
        m_target.setBrushOrigin(state.brushOrigin());
    }
    if (newClip || changed & DirtyHints) {
        m_target.setRenderHints(m_target.renderHints(), false);
        m_target.setRenderHints(state.renderHints());
    }
    if (newClip || changed & DirtyOpacity)
        m_target.setOpacity(state.opacity());
    if (state.clipOperation() != Qt::NoClip) {
        if (changed & DirtyClipPath)
            m_target.setClipPath(state.clipPath(), Qt::IntersectClip);
        if (changed & DirtyClipRegion)
            m_target.setClipRegion(state.clipRegion(), Qt::IntersectClip);
    }
}

void PainterDevice::Engine::drawPolygon(const QPointF* points, int count, PolygonDrawMode mode)
{
    if (mode == PolylineMode)
        m_target.drawPolyline(points, count);
    else
        m_target.drawPolygon(points, count, mode == WindingMode ? Qt::WindingFill : Qt::OddEvenFill);
}

void PainterDevice::Engine::drawPixmap(const QRectF& rect, const QPixmap& pixmap, const QRectF& source)
{
    m_target.drawPixmap(rect, pixmap, source);
}

void PainterDevice::Engine::drawTextItem(const QPointF& place, const QTextItem& item)
{
    QFont font = item.font();
    font.setPixelSize(QFontInfo(font).pixelSize()); // points would mean the target's own resolution
    m_target.setFont(font);
    m_target.drawText(place, item.text());
}
