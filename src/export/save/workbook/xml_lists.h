#pragma once

#include <QList>

#include <initializer_list>

#include <pugixml.hpp>

// A child made in the place that the format gives it: before the first of those that come after it. One that
// is there is given as it is.
pugi::xml_node childBefore(pugi::xml_node parent, const char* name, std::initializer_list<const char*> later);

pugi::xml_node elementAt(pugi::xml_node list, int index); // from 0
QList<pugi::xml_node> elementsOf(pugi::xml_node list);    // for many looks at a long one
void updateCount(pugi::xml_node list); // of elements, which lists know themselves; an empty one goes
