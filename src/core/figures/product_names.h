#pragma once

#include "core/database/record_set.h"

// What tells the products or materials of a company apart. They keep their names while their codes change;
// where one year has several of a name and unit, such as "Others", their codes count too.
struct ProductName
{
    QString name;
    QString unit;
    QString code = {};

    auto key() const { return std::tie(name, unit, code); }
    bool operator==(const ProductName& other) const { return key() == other.key(); }
    bool operator<(const ProductName& other) const { return key() < other.key(); }
};

// Of each record of FINPROD or RAWPROD.
QList<ProductName> productNames(TRecordSet records);
