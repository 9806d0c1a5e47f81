#include "export/save/office_file.h"

#include <QDir>

#include <algorithm>
#include <sstream>

namespace {

const QString Types = "[Content_Types].xml";
const QString PackageSchema = "http://schemas.openxmlformats.org/package/2006/";

// Where the links of a part stand: "xl/_rels/workbook.xml.rels".
QString linksOf(const QString& part)
{
    const qsizetype name = part.lastIndexOf('/') + 1;
    return part.first(name) + "_rels/" + part.sliced(name) + ".rels";
}

QString partOfLinks(const QString& links)
{
    return links.chopped(5).remove("_rels/");
}

} // namespace

bool OfficeFile::contains(const QString& part) const
{
    const auto known = m_parts.find(part);
    return (known != m_parts.end() && known->second.isChanged) || m_file.contains(part);
}

QByteArray OfficeFile::read(const QString& part) const
{
    return m_file.read(part);
}

OfficeFile::Part& OfficeFile::xmlPart(const QString& name)
{
    Part& part = m_parts[name];
    if (!part.xml.first_child()) {
        const QByteArray content = part.content ? *part.content : m_file.read(name);
        const bool isWhole = part.xml.load_buffer(content.constData(), size_t(content.size()),
                                                  pugi::parse_full | pugi::parse_ws_pcdata);
        if (!isWhole && !content.isEmpty()) {
            m_parts.erase(name);
            throw DamagedFile("The file is damaged: " + name.toStdString() + " breaks off or can't be read.");
        }
    }
    return part;
}

pugi::xml_node OfficeFile::look(const QString& part)
{
    return xmlPart(part).xml.document_element();
}

pugi::xml_node OfficeFile::edit(const QString& name)
{
    if (name.endsWith(".rels"))
        m_links.erase(partOfLinks(name));
    Part& part = xmlPart(name);
    part.isChanged = true;
    part.content.reset();
    return part.xml.document_element();
}

pugi::xml_node OfficeFile::editOrCreate(const QString& part, const char* root, const QString& schema)
{
    const pugi::xml_node known = edit(part);
    if (known)
        return known;
    pugi::xml_node made = m_parts[part].xml.append_child(root);
    made.append_attribute("xmlns") = (PackageSchema + schema).toUtf8().constData();
    return made;
}

void OfficeFile::write(const QString& name, const QByteArray& content, const QString& type)
{
    m_parts.erase(name);
    m_parts[name].content = content;
    m_parts[name].isChanged = true;

    pugi::xml_node types = editOrCreate(Types, "Types", "content-types");
    if (!types.first_child()) {
        pugi::xml_node links = types.append_child("Default");
        links.append_attribute("Extension") = "rels";
        links.append_attribute("ContentType") = "application/vnd.openxmlformats-package.relationships+xml";
    }
    const bool isOwn = !type.isEmpty();
    const QByteArray key = isOwn ? "/" + name.toUtf8() : name.section('.', -1).toUtf8();
    const char* kind = isOwn ? "Override" : "Default";
    const char* attribute = isOwn ? "PartName" : "Extension";
    if (types.find_child([&](pugi::xml_node known) {
            return !qstrcmp(known.name(), kind) &&
                   !qstricmp(known.attribute(attribute).value(), key.constData());
        }))
        return;
    // Those of endings come first.
    pugi::xml_node added = isOwn ? types.append_child(kind) : types.prepend_child(kind);
    added.append_attribute(attribute) = key.constData();
    added.append_attribute("ContentType") = isOwn ? type.toUtf8().constData() : ("image/" + key).constData();
}

void OfficeFile::remove(const QString& name)
{
    m_parts.erase(name);
    m_file.remove(name);
    pugi::xml_node types = edit(Types);
    types.remove_child(types.find_child_by_attribute("PartName", ("/" + name).toUtf8().constData()));
}

QString OfficeFile::freeName(const QString& pattern) const
{
    for (int n = 1;; ++n) {
        const QString name = pattern.arg(n);
        if (!contains(name))
            return name;
    }
}

QList<OfficeFile::Link> OfficeFile::links(const QString& part)
{
    if (const auto known = m_links.find(part); known != m_links.end())
        return known->second;
    QList<Link> links;
    const QString folder = part.first(part.lastIndexOf('/') + 1);
    for (const pugi::xml_node link : look(linksOf(part))) {
        const QString target = link.attribute("Target").value();
        const QString kind = link.attribute("Type").value();
        if (qstrcmp(link.attribute("TargetMode").value(), "External") != 0)
            links << Link{link.attribute("Id").value(), kind.section('/', -1),
                          target.startsWith('/') ? target.sliced(1) : QDir::cleanPath(folder + target)};
    }
    return m_links[part] = links;
}

QString OfficeFile::linked(const QString& part, const QString& id)
{
    for (const Link& link : links(part)) {
        if (link.id == id)
            return link.part;
    }
    return {};
}

QString OfficeFile::firstLinked(const QString& from, const QString& kind)
{
    for (const Link& link : links(from)) {
        if (link.kind == kind)
            return link.part;
    }
    return {};
}

QString OfficeFile::addLink(const QString& from, const QString& kind, const QString& to)
{
    pugi::xml_node all = editOrCreate(linksOf(from), "Relationships", "relationships");
    QByteArray id;
    for (int n = 1; id.isEmpty() || all.find_child_by_attribute("Id", id.constData()); ++n)
        id = "rId" + QByteArray::number(n);
    pugi::xml_node link = all.append_child("Relationship");
    link.append_attribute("Id") = id.constData();
    link.append_attribute("Type") = (LinkKinds + '/' + kind).toUtf8().constData();
    link.append_attribute("Target") = ("/" + to).toUtf8().constData();
    return id;
}

void OfficeFile::removeLink(const QString& from, const QString& id)
{
    pugi::xml_node all = edit(linksOf(from));
    all.remove_child(all.find_child_by_attribute("Id", id.toUtf8().constData()));
}

bool OfficeFile::isLinked(const QString& part)
{
    return std::ranges::any_of(m_file.names(), [&](const QString& name) {
        return name.endsWith(".rels") && std::ranges::any_of(links(partOfLinks(name)), [&](const Link& link) {
                   return link.part == part;
               });
    });
}

QString OfficeFile::finish(QByteArray& file)
{
    for (const auto& [name, part] : m_parts) {
        if (!part.isChanged)
            continue;
        if (part.content) {
            m_file.write(name, *part.content);
            continue;
        }
        std::ostringstream text;
        part.xml.save(text, "", pugi::format_raw);
        m_file.write(name, QByteArray::fromStdString(text.str()));
    }
    return m_file.finish(file);
}
