#include "templates/sections/products/product_figures.h"

#include "core/database/connection.h"
#include "core/database/result_table.h"

ProductFigures::ProductFigures(TFIBXConnection& database, int company, const QString& table,
                               const QString& value)
    : m_records(database.select("SELECT * FROM " + sqlName(table) + " WHERE CO_CODE = ? ORDER BY YRC DESC, " +
                                    sqlName(value) + " DESC NULLS LAST, PRNAME",
                                {company}))
{
    const QList<ProductName> names = productNames(m_records);
    const int yrc = m_records.FieldIndex("YRC");
    for (int row = 0; row < names.size(); ++row) {
        const int period = int(m_records.table().integer(row, yrc));
        m_rows[period] << std::pair(names.at(row), row);
        m_latest = std::max(m_latest, period);
    }
}

QList<ProductName> ProductFigures::products(int period) const
{
    QList<ProductName> products;
    const auto rows = m_rows.value(period);
    for (const auto& [product, row] : rows)
        products << product;
    return products;
}

int ProductFigures::row(const ProductName& product, int period) const
{
    const auto rows = m_rows.value(period);
    for (const auto& [other, row] : rows) {
        if (other == product)
            return row;
    }
    return -1;
}

Number ProductFigures::figure(const ProductName& product, int period, const QString& column) const
{
    const int found = row(product, period);
    if (found < 0)
        return {};
    const int field = m_records.FieldIndex(column);
    return m_records.table().isNull(found, field) ? Number::emptyField()
                                                  : Number(m_records.table().number(found, field));
}

Number ProductFigures::sum(const QList<ProductName>& products, int period, const QString& column) const
{
    Number sum;
    for (const ProductName& product : products) {
        if (const Number one = figure(product, period, column))
            sum = sum ? sum + one : one;
    }
    return sum;
}

Number ProductFigures::quantity(const QList<ProductName>& products, int period, const QString& column) const
{
    QSet<QString> units;
    for (const ProductName& product : products) {
        if (figure(product, period, column))
            units << product.unit.toUpper();
    }
    return units.size() > 1 ? Number::emptyField() : sum(products, period, column);
}
