#include "platform/web_engine/picture_printer.h"

#include <QBuffer>
#include <QImage>
#include <QPaintEngine>
#include <QPrintEngine>

#include <cmath>

namespace {

constexpr int Resolution = 300; // dots per inch: small print stays sharp

}

class PicturePrinter::Engine : public QPaintEngine, public QPrintEngine
{
public:
    explicit Engine(const QSizeF& sheet) : QPaintEngine(AllFeatures), m_sheet(sheet)
    {
        const QPageLayout layout(QPageSize(sheet, QPageSize::Point, {}, QPageSize::ExactMatch),
                                 QPageLayout::Portrait, {});
        m_properties = {{PPK_QPageLayout, QVariant::fromValue(layout)},
                        {PPK_Resolution, Resolution},
                        {PPK_CopyCount, 1},
                        {PPK_ColorMode, QPrinter::Color},
                        {PPK_PageOrder, QPrinter::FirstPageFirst}};
    }

    QList<QByteArray> sheets;

    // Each sheet comes as one picture, on a thread of the browser.
    void drawImage(const QRectF&, const QImage& image, const QRectF&, Qt::ImageConversionFlags) override
    {
        constexpr int quick = 80; // compression that takes little time
        QBuffer file(&sheets.last());
        image.convertToFormat(QImage::Format_RGB32).save(&file, "png", quick);
    }
    void drawPixmap(const QRectF&, const QPixmap&, const QRectF&) override {}
    void updateState(const QPaintEngineState&) override {}
    Type type() const override { return User; }

    bool begin(QPaintDevice*) override { return newPage(); }
    bool end() override { return true; }
    bool newPage() override
    {
        sheets << QByteArray();
        return true;
    }
    bool abort() override { return true; }
    QPrinter::PrinterState printerState() const override { return QPrinter::Active; }

    void setProperty(PrintEnginePropertyKey key, const QVariant& value) override
    {
        m_properties[key] = value;
    }
    QVariant property(PrintEnginePropertyKey key) const override { return m_properties.value(key); }

    int metric(QPaintDevice::PaintDeviceMetric metric) const override
    {
        constexpr double pointsPerInch = 72, millimetres = 25.4;
        const QSizeF inches = m_sheet / pointsPerInch;
        switch (metric) {
        case QPaintDevice::PdmWidth:
            return int(std::lround(inches.width() * Resolution));
        case QPaintDevice::PdmHeight:
            return int(std::lround(inches.height() * Resolution));
        case QPaintDevice::PdmWidthMM:
            return int(std::lround(inches.width() * millimetres));
        case QPaintDevice::PdmHeightMM:
            return int(std::lround(inches.height() * millimetres));
        case QPaintDevice::PdmNumColors:
            return INT_MAX;
        case QPaintDevice::PdmDepth:
            return 32;
        case QPaintDevice::PdmDevicePixelRatio:
            return 1;
        case QPaintDevice::PdmDevicePixelRatioScaled:
            return int(QPaintDevice::devicePixelRatioFScale());
        default:
            return Resolution;
        }
    }

private:
    const QSizeF m_sheet;
    QMap<PrintEnginePropertyKey, QVariant> m_properties;
};

PicturePrinter::PicturePrinter(const QSizeF& sheet) : m_engine(std::make_unique<Engine>(sheet))
{
    setEngines(m_engine.get(), m_engine.get());
}

PicturePrinter::~PicturePrinter() = default;

const QList<QByteArray>& PicturePrinter::sheets() const
{
    return m_engine->sheets;
}
