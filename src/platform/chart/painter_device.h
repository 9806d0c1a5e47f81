#pragma once

#include <QPaintDevice>
#include <QPaintEngine>
#include <QPainter>

// A device of a given size whose drawing goes on to a painter that is already at work, for code that wants to
// begin a painter of its own. (QPicture would do the same, but writes texts on a printer in the wrong size.)
class PainterDevice : public QPaintDevice
{
public:
    PainterDevice(QPainter& target, const QSize& size) : m_engine(target), m_size(size) {}
    QPaintEngine* paintEngine() const override { return &m_engine; }

protected:
    int metric(PaintDeviceMetric metric) const override;

private:
    class Engine : public QPaintEngine
    {
    public:
        explicit Engine(QPainter& target) : QPaintEngine(AllFeatures), m_target(target) {}

        bool begin(QPaintDevice*) override;
        bool end() override;
        void updateState(const QPaintEngineState& state) override;
        void drawPath(const QPainterPath& path) override { m_target.drawPath(path); }
        void drawLines(const QLineF* lines, int count) override { m_target.drawLines(lines, count); }
        void drawPoints(const QPointF* points, int count) override { m_target.drawPoints(points, count); }
        void drawPolygon(const QPointF* points, int count, PolygonDrawMode mode) override;
        void drawPixmap(const QRectF& rect, const QPixmap& pixmap, const QRectF& source) override;
        void drawTextItem(const QPointF& place, const QTextItem& item) override;
        Type type() const override { return User; }

    private:
        QPainter& m_target;
        QTransform m_base;
    };

    mutable Engine m_engine;
    QSize m_size;
};
