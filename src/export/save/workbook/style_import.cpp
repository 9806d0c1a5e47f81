#include "export/save/workbook/style_import.h"

#include "export/save/workbook/xml_lists.h"

#include <algorithm>
#include <sstream>

namespace {

std::string textOf(pugi::xml_node node)
{
    std::ostringstream text;
    node.print(text, "", pugi::format_raw);
    return text.str();
}

void set(pugi::xml_node node, const char* attribute, int value)
{
    node.remove_attribute(attribute);
    node.append_attribute(attribute) = value;
}

} // namespace

int StyleImport::operator()(int format)
{
    if (const auto known = m_known.find(format); known != m_known.end())
        return *known;
    pugi::xml_document copy;
    pugi::xml_node look = copy.append_copy(elementAt(m_from.child("cellXfs"), format));
    const auto part = [&](const char* list, const char* attribute) {
        return add(list, elementAt(m_from.child(list), look.attribute(attribute).as_int()));
    };
    set(look, "numFmtId", addNumberFormat(look.attribute("numFmtId").as_int()));
    set(look, "fontId", addFont(look.attribute("fontId").as_int()));
    set(look, "fillId", part("fills", "fillId"));
    set(look, "borderId", part("borders", "borderId"));
    set(look, "xfId", 0);
    return m_known[format] = add("cellXfs", look);
}

// The number of an item like this one, which is added when there is none.
int StyleImport::add(const char* name, pugi::xml_node item)
{
    pugi::xml_node list = m_to.child(name);
    const std::string text = textOf(item);
    int index = 0;
    for (const pugi::xml_node known : list) {
        if (known.type() != pugi::node_element)
            continue;
        if (textOf(known) == text)
            return index;
        ++index;
    }
    list.append_copy(item);
    updateCount(list);
    return index;
}

int StyleImport::addFont(int index)
{
    const pugi::xml_node font = elementAt(m_from.child("fonts"), index);
    pugi::xml_document copy;
    pugi::xml_node own = copy.append_copy(elementAt(m_to.child("fonts"), 0));
    for (const char* name : {"i", "b"}) {
        own.remove_child(name);
        if (font.child(name))
            own.prepend_child(name);
    }
    if (const pugi::xml_attribute colour = font.child("color").attribute("rgb")) {
        pugi::xml_node shown = childBefore(own, "color", {"name", "family", "charset", "scheme"});
        shown.remove_attributes();
        shown.append_copy(colour);
    }
    return add("fonts", own);
}

int StyleImport::addNumberFormat(int id)
{
    constexpr int firstOwn = 164;
    if (id < firstOwn)
        return id;
    const pugi::xml_node format =
        m_from.child("numFmts").find_child_by_attribute("numFmtId", std::to_string(id).c_str());
    const char* code = format.attribute("formatCode").value();
    pugi::xml_node list = childBefore(m_to, "numFmts", {"fonts"});
    if (const pugi::xml_node known = list.find_child_by_attribute("formatCode", code))
        return known.attribute("numFmtId").as_int();
    int free = firstOwn;
    for (const pugi::xml_node known : list)
        free = std::max(free, known.attribute("numFmtId").as_int() + 1);
    set(list.append_copy(format), "numFmtId", free);
    updateCount(list);
    return free;
}
