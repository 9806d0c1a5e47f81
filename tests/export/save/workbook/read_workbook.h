#pragma once

#include "platform/system/zip_package.h"

#include <QFile>
#include <QMap>

#include <pugixml.hpp>

// A workbook as a spreadsheet program finds it: "B3" is "n 12.5 0.00" (a number in this format), "s Sales" or
// "f C3*2 = 25".
class ReadWorkbook
{
public:
    explicit ReadWorkbook(const QByteArray& file) : m_file(file)
    {
        load(m_book, "xl/workbook.xml");
        load(m_links, "xl/_rels/workbook.xml.rels");
        load(m_strings, "xl/sharedStrings.xml");
        load(m_styles, "xl/styles.xml");
    }
    explicit ReadWorkbook(const QString& path) : ReadWorkbook(contentOf(path)) {}

    static QByteArray contentOf(const QString& path)
    {
        QFile file(path);
        file.open(QIODevice::ReadOnly);
        return file.readAll();
    }

    const ZipPackage& parts() const { return m_file; }
    void load(pugi::xml_document& document, const QString& part) const
    {
        const QByteArray content = m_file.read(part);
        document.load_buffer(content.constData(), size_t(content.size()),
                             pugi::parse_default | pugi::parse_ws_pcdata);
    }

    QStringList sheets() const
    {
        QStringList names;
        for (const pugi::xml_node sheet : m_book.child("workbook").child("sheets"))
            names << sheet.attribute("name").value();
        return names;
    }
    QString partOf(const QString& sheet) const
    {
        const auto found = m_book.child("workbook")
                               .child("sheets")
                               .find_child_by_attribute("name", sheet.toUtf8().constData());
        const auto link =
            m_links.child("Relationships").find_child_by_attribute("Id", found.attribute("r:id").value());
        const QString part = link.attribute("Target").value();
        return part.startsWith('/') ? part.sliced(1) : "xl/" + part;
    }
    QString name(const QString& name, const QString& sheet) const // the cells that it stands for
    {
        for (const pugi::xml_node defined : m_book.child("workbook").child("definedNames")) {
            if (name == defined.attribute("name").value() &&
                defined.attribute("localSheetId").as_int(-1) == sheets().indexOf(sheet))
                return defined.text().get();
        }
        return {};
    }

    QMap<QString, QString> cells(const QString& sheet) const
    {
        QMap<QString, QString> cells;
        pugi::xml_document part;
        load(part, partOf(sheet));
        for (const pugi::xml_node row : part.child("worksheet").child("sheetData")) {
            for (const pugi::xml_node cell : row) {
                if (const QString text = textOf(cell); !text.isEmpty())
                    cells[cell.attribute("r").value()] = text;
            }
        }
        return cells;
    }
    QStringList redCells(const QString& sheet) const
    {
        QStringList red;
        pugi::xml_document part;
        load(part, partOf(sheet));
        for (const pugi::xml_node row : part.child("worksheet").child("sheetData")) {
            for (const pugi::xml_node cell : row) {
                auto font = m_styles.child("styleSheet").child("fonts").first_child();
                for (int i = lookOf(cell.attribute("s").as_int()).attribute("fontId").as_int(); i > 0; --i)
                    font = font.next_sibling();
                if (!qstrcmp(font.child("color").attribute("rgb").value(), "FFFF0000"))
                    red << cell.attribute("r").value();
            }
        }
        return red;
    }
    QStringList merged(const QString& sheet) const
    {
        QStringList ranges;
        pugi::xml_document part;
        load(part, partOf(sheet));
        for (const pugi::xml_node range : part.child("worksheet").child("mergeCells"))
            ranges << range.attribute("ref").value();
        return ranges;
    }

private:
    QString textOf(pugi::xml_node cell) const
    {
        const QString value = cell.child("v").text().get();
        const QString type = cell.attribute("t").value();
        if (const pugi::xml_node formula = cell.child("f"))
            return QString("f %1 = %2").arg(formula.text().get(), value);
        if (type == "inlineStr")
            return "s " + textOfRuns(cell.child("is"));
        if (type == "s") {
            auto text = m_strings.child("sst").first_child();
            for (int i = value.toInt(); i > 0; --i)
                text = text.next_sibling();
            return "s " + textOfRuns(text);
        }
        return value.isEmpty() ? QString() : "n " + value + " " + formatOf(cell.attribute("s").as_int());
    }
    static QString textOfRuns(pugi::xml_node node)
    {
        QString text = node.child("t").text().get();
        for (const pugi::xml_node run : node.children("r"))
            text += run.child("t").text().get();
        return text;
    }
    pugi::xml_node lookOf(int style) const
    {
        auto look = m_styles.child("styleSheet").child("cellXfs").first_child();
        for (; style > 0; --style)
            look = look.next_sibling();
        return look;
    }
    QString formatOf(int style) const
    {
        const pugi::xml_node styles = m_styles.child("styleSheet");
        const char* id = lookOf(style).attribute("numFmtId").value();
        const auto own = styles.child("numFmts").find_child_by_attribute("numFmtId", id);
        return own ? own.attribute("formatCode").value() : id;
    }

    ZipPackage m_file;
    pugi::xml_document m_book, m_links, m_strings, m_styles;
};
