#pragma once

#include <QByteArray>
#include <QStringList>

#include <list>

struct zip;
struct zip_source;

// A ZIP archive in memory, as workbooks and documents are. Parts that nobody writes come out as they came in,
// to the byte, and are never unpacked.
class ZipPackage
{
public:
    explicit ZipPackage(const QByteArray& file = {}); // empty: a new one
    ~ZipPackage();
    ZipPackage(const ZipPackage&) = delete;
    ZipPackage& operator=(const ZipPackage&) = delete;

    bool isOpen() const { return m_zip; } // false: the bytes are no such file
    QStringList names() const;
    bool contains(const QString& name) const;
    QString nameOf(const QString& part) const;  // as it is spelled here; capitals make no difference
    QByteArray read(const QString& name) const; // as it came in; empty when there is none
    void write(const QString& name, const QByteArray& content);
    void remove(const QString& name);

    bool isWhole() const; // no part breaks off

    // Ends the work on it; empty when done, else why not.
    [[nodiscard]] QString finish(QByteArray& file);

private:
    std::list<QByteArray> m_written; // read only when the file is put together
    zip_source* m_source = nullptr;
    zip* m_zip = nullptr;
};
