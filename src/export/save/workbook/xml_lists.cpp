#include "export/save/workbook/xml_lists.h"

#include <algorithm>
#include <cstring>

pugi::xml_node childBefore(pugi::xml_node parent, const char* name, std::initializer_list<const char*> later)
{
    if (const pugi::xml_node known = parent.child(name))
        return known;
    const pugi::xml_node next = parent.find_child([&](pugi::xml_node child) {
        return std::ranges::any_of(later,
                                   [&](const char* known) { return !std::strcmp(child.name(), known); });
    });
    return next ? parent.insert_child_before(name, next) : parent.append_child(name);
}

pugi::xml_node elementAt(pugi::xml_node list, int index)
{
    for (const pugi::xml_node item : list) {
        if (item.type() == pugi::node_element && index-- == 0)
            return item;
    }
    return {};
}

QList<pugi::xml_node> elementsOf(pugi::xml_node list)
{
    QList<pugi::xml_node> elements;
    for (const pugi::xml_node item : list) {
        if (item.type() == pugi::node_element)
            elements << item;
    }
    return elements;
}

void updateCount(pugi::xml_node list)
{
    const auto count = std::ranges::count(list, pugi::node_element, &pugi::xml_node::type);
    if (count == 0) {
        list.parent().remove_child(list);
        return;
    }
    list.remove_attribute("count");
    list.prepend_attribute("count") = int(count);
}
