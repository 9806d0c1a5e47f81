#pragma once

#include "core/figures/number.h"
#include "core/figures/product_names.h"

class TFIBXConnection;

// What a company has sold or used, product by product: FINPROD or RAWPROD, read once. Periods are written
// YYYYMM.
class ProductFigures
{
public:
    ProductFigures(TFIBXConnection& database, int company, const QString& table, const QString& value);

    int latest() const { return m_latest; }        // 0: there are none
    QList<ProductName> products(int period) const; // the most valuable first
    // Missing when there was none of the product in that period.
    Number figure(const ProductName& product, int period, const QString& column) const;
    // Of several together, missing when there was none of them.
    Number sum(const QList<ProductName>& products, int period, const QString& column) const;
    // Tonnes and litres don't add up: of products in different units there is nothing to show.
    Number quantity(const QList<ProductName>& products, int period, const QString& column) const;

private:
    int row(const ProductName& product, int period) const;

    TRecordSet m_records;
    QHash<int, QList<std::pair<ProductName, int>>> m_rows; // by period
    int m_latest = 0;
};
