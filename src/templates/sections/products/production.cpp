#include "platform/grid/grid_document.h"
#include "templates/sections/products/product_figures.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int Years = 5; // from the first column on, the oldest first
constexpr double Crore = 10000000;

const QString Shortest; // pattern

using Value = std::function<Number(const BlockColumn&)>;

// Over the year before; nothing to compare with is no growth.
Value growthOf(const QString& caption)
{
    return [caption](const BlockColumn& c) {
        if (c.isFirst())
            return Number::emptyField();
        const Number change = growth(c.row(caption), c.before().row(caption));
        return change ? change : Number(0);
    };
}

// Without accounts for the year there is nothing to share.
Number share(const Number& part, const Number& whole)
{
    const Number share = part / whole * 100;
    return share ? share : Number::emptyField();
}

class Production
{
public:
    explicit Production(SectionSheet& sheet)
        : m_sheet(sheet), m_years(sheet.periods(1, Years)),
          m_goods(sheet.company.database(), sheet.company.company(), "FINPROD", "SALEVAL"),
          m_materials(sheet.company.database(), sheet.company.company(), "RAWPROD", "VALUE")
    {
        sheet.missing = "0";
    }

    void write()
    {
        addCentred("Finished Goods");
        for (const ProductName& product : m_products)
            addProduct(product);
        m_sheet.addBlock(std::array<BlockRow, 2>{{{"Finished goods Qty produced"}, {"Total Gross Sales"}}},
                         m_years);
        m_sheet.addHeading({});
        addCentred("Raw Materials (Qty. Mt.)");
        for (const ProductName& material : m_used)
            addMaterial(material);
        addTotals();
    }

private:
    void addCentred(const QString& caption)
    {
        m_sheet.grid.setAlign(0, m_sheet.addHeading(caption), Qt::AlignHCenter);
    }

    // Those of the latest year that are counted, not only valued.
    static QList<ProductName> inUnits(const ProductFigures& figures)
    {
        QList<ProductName> products = figures.products(figures.latest());
        products.removeIf(
            [](const ProductName& product) { return product.unit.compare("Rs.", Qt::CaseInsensitive) == 0; });
        return products;
    }

    Value of(const ProductFigures& figures, const ProductName& product, const char* column, double times = 1)
    {
        return [&figures, product, column, times](const BlockColumn& c) {
            return figures.figure(product, c.period(), column) * times;
        };
    }

    void addProduct(const ProductName& product)
    {
        const Value made = of(m_goods, product, "PRODN"), room = of(m_goods, product, "INST");
        const Value sold = of(m_goods, product, "SALEQTY"), sales = of(m_goods, product, "SALEVAL");
        const BlockRow rows[] = {
            {},
            {"Installed Capacity", room, Shortest, true},
            {"Addition during The Year"},
            {"Total Installed Capacity", room, Shortest},
            {},
            {"Capacity Utilisation", {}, {}, true},
            {"Existing/Opening Cap", [=](auto& c) { return made(c) / room(c) * 100; }, "0.000"},
            {"Addition"},
            {"Blended"},
            {},
            {"Production", made, "0.000", true},
            {"Add: Opening Stock"},
            {"Less : Closing Stock"},
            {},
            {"Sales Quantity", sold, "0", true},
            {"YoY Growth %", growthOf("Sales Quantity")},
            {},
            {"Realisation", [=](auto& c) { return sales(c) / sold(c) * Crore; }, "0.000", true},
            {"YoY Growth %", growthOf("Realisation")},
            {},
            {"Gross Sales Rs(Mn).", [=](auto& c) { return sales(c) * Millions; }, "0.000", true},
            {"YoY Growth %", growthOf("Gross Sales Rs(Mn).")},
            {"% of Total Sales", [=](auto& c) { return share(sales(c), c["AG.STO"]); }, "0.000"},
        };
        addCentred(product.name + "(" + product.unit + ")");
        m_sheet.addBlock(rows, m_years);
    }

    void addMaterial(const ProductName& material)
    {
        const Value used = of(m_materials, material, "QTY"), cost = of(m_materials, material, "VALUE");
        const BlockRow rows[] = {
            {},
            {"Opening Stock", {}, {}, true},
            {"Add : Purchsed during the Year"},
            {"Less : Closing Stock"},
            {"Purchased/Consumed", used, Shortest},
            {},
            {"Cost Per Unit", [=](auto& c) { return cost(c) / used(c) * Crore; }, "0.00", true},
            {"YoY Change %", growthOf("Cost Per Unit")},
            {},
            {"Total Cost", [=](auto& c) { return cost(c) * Millions; }, "0.000", true},
            {"% of Total Raw Mat. Cost", [=](auto& c) { return share(cost(c), c["AG.RMC"]); }, "0.000"},
            {"% of Net Sales", [=](auto& c) { return share(cost(c), c["AG.STO"] - c["AG.EXD"]); }, "0.000"},
            {},
            {"Finished Goods output"},
            {"Input Output Ratio", {}, {}, true},
        };
        addCentred(material.name + "(" + material.unit + ")");
        m_sheet.addBlock(rows, m_years);
    }

    void addTotals()
    {
        const Value purchased = [this](auto& c) { return m_materials.quantity(m_used, c.period(), "QTY"); };
        const Value stocks = [](auto& c) {
            const Number change = c["AG.STOCK_ADJ"] * Millions;
            return c.company().years().contains(c.period()) ? change + Number(0) : Number::emptyField();
        };
        const BlockRow rows[] = {
            {"Total Raw Material Purchased", purchased, Shortest},
            {"Stock Adj", stocks, "0.000"},
            {},
            // The change in stock is known in rupees alone.
            {"Raw Material Consumed",
             [=](auto& c) { return stocks(c).value() == 0 ? purchased(c) : Number::emptyField(); }, Shortest},
            {},
        };
        m_sheet.addBlock(rows, m_years);
        addCentred("Input-output ratio");
        const BlockRow ratio[] = {
            {"Op. raw mat. stock (total)"},
            {"Add : raw mat. purchases", purchased},
            {"Less : closing raw mat. stock (total)"},
            {"Total raw material consumed"},
            {},
            {"Finished goods Qty produced",
             [this](auto& c) { return m_goods.quantity(m_products, c.period(), "PRODN"); }},
            {},
            {"Total raw material consumed"},
        };
        m_sheet.addBlock(ratio, m_years);
    }

    SectionSheet& m_sheet;
    const QList<int> m_years;
    const ProductFigures m_goods;
    const ProductFigures m_materials;
    const QList<ProductName> m_products = inUnits(m_goods);
    const QList<ProductName> m_used = inUnits(m_materials);
};

void ShowProductionRawMaterialSection(SectionSheet& sheet)
{
    Production(sheet).write();
}

const TemplateSectionFile section("SCHEDULEDETINDSECT", ShowProductionRawMaterialSection);

} // namespace
