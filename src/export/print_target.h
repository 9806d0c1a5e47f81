#pragma once

#include <QPainter>
#include <QPrinter>
#include <QSaveFile>

#include <memory>

class QPdfWriter;

// Where sheets go: the printer as the user set it, or a PDF. A PDF takes the place of an older file of its
// name only when it is complete.
class PrintTarget
{
public:
    explicit PrintTarget(std::unique_ptr<QPrinter> printer);
    ~PrintTarget(); // what isn't finished is given up
    PrintTarget(const PrintTarget&) = delete;
    PrintTarget& operator=(const PrintTarget&) = delete;

    const QPagedPaintDevice& device() const { return *m_device; }
    const QPrinter& settings() const { return *m_printer; }
    void turn(QPageLayout::Orientation orientation); // for the sheets that follow
    QPainter& painter() { return m_painter; }

    // These tell in plain words why not; empty: done.
    QString beginSheet();
    QString finish();

private:
    QString failure() const;

    std::unique_ptr<QPrinter> m_printer;
    QSaveFile m_file;
    std::unique_ptr<QPdfWriter> m_pdf;
    QPagedPaintDevice* m_device;
    QPainter m_painter;
};
