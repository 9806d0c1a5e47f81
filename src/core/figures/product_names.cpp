#include "core/figures/product_names.h"

#include <set>

QList<ProductName> productNames(TRecordSet records)
{
    QList<ProductName> names;
    std::set<std::pair<ProductName, int>> known; // by period
    std::set<ProductName> shared;
    for (records.MoveFirst(); !records.Eof(); records.MoveNext()) {
        names << ProductName{records.FieldByNameAsString("PRNAME").trimmed(),
                             records.FieldByNameAsString("UOM").trimmed()};
        if (!known.insert({names.last(), records.FieldByNameAsInteger("YRC")}).second)
            shared.insert(names.last());
    }
    records.MoveFirst();
    for (ProductName& name : names) {
        if (shared.contains(name))
            name.code = records.FieldByNameAsString("PRCODEN").trimmed();
        records.MoveNext();
    }
    return names;
}
