#pragma once

#include "platform/system/zip_package.h"

#include <map>
#include <optional>
#include <stdexcept>

#include <pugixml.hpp>

// Thrown as soon as a part is needed that is no whole XML.
class DamagedFile : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

// A workbook or document file: parts, most of them in XML, that lead to each other. What nobody edits comes
// out as it came in.
class OfficeFile
{
public:
    explicit OfficeFile(const QByteArray& file = {}) : m_file(file) {} // empty: a new one

    bool isOpen() const { return m_file.isOpen(); }
    bool contains(const QString& part) const;
    QByteArray read(const QString& part) const; // as it came in

    pugi::xml_node look(const QString& part); // its root
    pugi::xml_node edit(const QString& part);

    // A new part. Without a type of its own it has that of all files with its ending.
    void write(const QString& part, const QByteArray& content, const QString& type = {});
    void remove(const QString& part);
    QString freeName(const QString& pattern) const; // "xl/media/image%1.png"

    struct Link
    {
        QString id;
        QString kind; // "worksheet", "drawing", "image"
        QString part;
    };
    QList<Link> links(const QString& part);
    QString linked(const QString& part, const QString& id);                       // empty: no such link
    QString firstLinked(const QString& from, const QString& kind);                // empty: none of it
    QString addLink(const QString& from, const QString& kind, const QString& to); // its id
    void removeLink(const QString& from, const QString& id);
    bool isLinked(const QString& part); // from anywhere

    [[nodiscard]] QString finish(QByteArray& file); // empty when done, else why not

private:
    struct Part
    {
        std::optional<QByteArray> content; // of a new one
        pugi::xml_document xml;
        bool isChanged = false;
    };
    QString linksOf(const QString& part) const;
    Part& xmlPart(const QString& name);
    pugi::xml_node editOrCreate(const QString& part, const char* root, const QString& schema);

    ZipPackage m_file;
    const QString m_types = m_file.nameOf("[Content_Types].xml");
    std::map<QString, Part> m_parts;
    std::map<QString, QList<Link>> m_links; // by the part that lists them, until it is edited
};

inline const QString LinkKinds = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";
