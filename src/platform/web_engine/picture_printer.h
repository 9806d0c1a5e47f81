#pragma once

#include <QList>
#include <QPrinter>

#include <memory>

// A printer whose sheets are pictures. The browser prints on printers only, and its sheets are to stand among
// those of other reports, with header and footer.
class PicturePrinter : public QPrinter
{
public:
    explicit PicturePrinter(const QSizeF& sheet); // in points, without margins
    ~PicturePrinter() override;

    const QList<QByteArray>& sheets() const; // as PNG files, which take a fiftieth of the memory

private:
    class Engine;
    const std::unique_ptr<Engine> m_engine;
};
