#pragma once

#include <QHash>

#include <pugixml.hpp>

// Brings the formats of cells from one workbook into another one, in whose usual font they then are.
class StyleImport
{
public:
    StyleImport(pugi::xml_node from, pugi::xml_node to) : m_from(from), m_to(to) {} // both: styleSheet

    int operator()(int format); // its number there

private:
    int add(const char* list, pugi::xml_node item);
    int addFont(int font);
    int addNumberFormat(int id);

    pugi::xml_node m_from, m_to;
    QHash<int, int> m_known;
};
