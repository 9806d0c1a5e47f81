#include "platform/grid/grid_document.h"
#include "reports/blocks/growth_rows.h"
#include "templates/sections/products/product_figures.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int Periods = 10; // from the first column on, the oldest first
constexpr double RupeesInMillion = 1000000;

const QString Shortest; // pattern

struct MixTable
{
    QString name;
    QString quantity;
    QString value;
    int products;
};

// The most valuable products of the first period, and all others together.
class ProductMix
{
public:
    ProductMix(SectionSheet& sheet, const MixTable& table)
        : m_sheet(sheet), m_table(table), m_periods(sheet.periods(1, Periods)),
          m_figures(sheet.company.database(), sheet.company.company(), table.name, table.value)
    {
        for (const ProductName& product : m_figures.products(m_periods.first())) {
            const QString name = product.name.toUpper();
            if (name != "EXCISE DUTY" && name != "OTHERS" && m_products.size() < table.products)
                m_products << product;
        }
    }

    // A figure of a product; of the others behind the last one.
    using Figure = Number (ProductMix::*)(int product, int period) const;

    Number quantity(int product, int period) const { return figure(product, period, m_table.quantity); }
    Number value(int product, int period) const { return figure(product, period, m_table.value) * Millions; }
    Number unitValue(int product, int period) const
    {
        return value(product, period) / quantity(product, period) * RupeesInMillion;
    }
    Number share(int product, int period) const { return value(product, period) / total(period) * 100; }
    Number total(int period) const
    {
        Number sum = 0;
        for (int product = 0; product <= m_table.products; ++product) {
            if (const Number one = value(product, period))
                sum += one;
        }
        return sum;
    }

    void addPeriods(const QString& caption)
    {
        m_sheet.addHeading(caption);
        const int row = m_sheet.addPeriods({}, m_periods);
        for (int column = 1; column <= Periods; ++column)
            m_sheet.grid.setAlign(column, row, Qt::AlignHCenter);
    }

    struct Options
    {
        bool others = true;
        bool growth = true;
        QString pattern = "0.00";
    };
    void addBlock(const QString& caption, Figure figure, const Options& options)
    {
        QList<BlockRow> rows;
        for (int i = 0; i < m_table.products + options.others; ++i) {
            const bool isThere = i < m_products.size() || i == m_table.products;
            const QString name = i == m_table.products ? "Others" : isThere ? m_products.at(i).name : "-";
            const auto value = [this, figure, i](const BlockColumn& c) {
                return (this->*figure)(i, c.period());
            };
            rows << BlockRow{name, value, options.pattern};
            if (options.growth)
                rows << BlockRow{isThere ? Growth : "-", [value, isThere](auto& c) {
                                     return c.isFirst() && isThere ? Number::emptyField()
                                                                   : growth(value(c), value(c.before()));
                                 }};
        }
        m_sheet.addHeading(caption);
        const int first = m_sheet.addBlock(rows, m_periods);
        for (int row = first; row < m_sheet.grid.rowCount(); ++row) {
            for (int column = 0; m_sheet.grid.text(0, row) == Growth && column <= Periods; ++column)
                StyleGrowthCell(m_sheet.grid, column, row);
        }
    }

    void addTotal()
    {
        const BlockRow row[] = {{"Total", [this](auto& c) { return total(c.period()); }, Shortest, true}};
        m_sheet.addBlock(row, m_periods);
    }

private:
    static inline const QString Growth = "(% yoy)";

    Number figure(int product, int period, const QString& column) const
    {
        if (product == m_table.products)
            return others(period, column);
        return product < m_products.size() ? m_figures.figure(m_products.at(product), period, column)
                                           : Number();
    }

    Number others(int period, const QString& column) const
    {
        QList<ProductName> others = m_figures.products(period);
        others.removeIf([this](const ProductName& product) { return m_products.contains(product); });
        return column == m_table.quantity ? m_figures.quantity(others, period, column)
                                          : m_figures.sum(others, period, column);
    }

    SectionSheet& m_sheet;
    const MixTable m_table;
    const QList<int> m_periods;
    ProductFigures m_figures;
    QList<ProductName> m_products;
};

void addSales(SectionSheet& sheet)
{
    ProductMix sales(sheet, {"FINPROD", "SALEQTY", "SALEVAL", 5});
    sheet.addHeading({});
    sales.addPeriods("Sales Mix Analysis");
    sales.addBlock("Sales Volume (Sq. Mtrs)", &ProductMix::quantity, {.others = false, .pattern = Shortest});
    sheet.addHeading({});
    sales.addBlock("Sales  Value (Rs mn)", &ProductMix::value, {});
    sales.addTotal();
    sheet.addHeading({});
    sales.addBlock("Unit realisation (Rs/Sq Mtr)", &ProductMix::unitValue, {.others = false});
    sheet.addHeading({});
    sales.addBlock("Sales break-up (%)", &ProductMix::share, {.growth = false});
    sheet.addHeading({});
    sheet.addHeading({});
}

void addMaterials(SectionSheet& sheet)
{
    ProductMix materials(sheet, {"RAWPROD", "QTY", "VALUE", 6});
    materials.addPeriods("RM Cost Analysis");
    materials.addBlock("Raw Material Value", &ProductMix::value, {});
    materials.addTotal();
    sheet.addHeading({});
    materials.addBlock("Raw Material volume (tons)", &ProductMix::quantity, {.pattern = Shortest});
    sheet.addHeading({});
    materials.addBlock("Unit cost (Rs/ ton)", &ProductMix::unitValue, {});
    sheet.addHeading({});
    materials.addBlock("Raw Material cost break-up (%)", &ProductMix::share, {.growth = false});
}

void ShowSalesMixRawMaterialSection(SectionSheet& sheet)
{
    addSales(sheet);
    addMaterials(sheet);
    StyleGrowthRows(sheet.grid);
}

const TemplateSectionFile section("SCHEDULEDETOSKELDATA", ShowSalesMixRawMaterialSection);

} // namespace
