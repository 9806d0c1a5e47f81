#pragma once

#include <span>
#include <string>
#include <vector>

struct Product
{
    const char* code;
    const char* name;
    const char* unit;
    double price; // rupees a unit
};

// What one company tells apart, where the others of its industry tell one product or material.
struct ProductPart
{
    const char* of;
    double part;
    Product product;
    int pause = 0; // years before the latest in which there was none of it; 0: always some
};
constexpr int ManyProducts = 17; // the company
const std::vector<ProductPart>& separateProducts();

// What the companies of an industry have in common: names, products and the shape of their books.
struct Industry
{
    const char* code;  // 335 coding
    const char* group; // 109 coding
    const char* shortName;
    const char* longName;
    const char* sector;
    const char* branch;
    const char* word; // in the companies' names

    double growth; // a year
    double margin; // operating profit to net sales
    // Parts of the operating costs.
    double material, power, staff, making, selling, other;
    double salesToBlock;
    double stockDays, debtorDays, creditorDays;
    double priceEarnings, beta, volatility;
    double exports;

    std::vector<Product> products;
    std::vector<Product> materials;

    enum class Kind { General, Bank, Finance } kind = Kind::General;

    // Most branches are divided into industries, a few of them further.
    const char* section = "";
    const char* subsection = "";
};

std::span<const Industry> industries();
const Industry& industry(const std::string& code);
