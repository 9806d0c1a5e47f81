#pragma once

#include "database.h"
#include "model/company.h"
#include "rows/statement_rows.h"

struct Address
{
    std::string street;
    std::string area;
    std::string pin;
    std::string telephone;
};

// Writes who a company is and where it is listed.
class CompanyRows
{
public:
    explicit CompanyRows(Tables& tables);

    void write(const Company& company, const Summary& summary, std::uint64_t seed);
    // Market indices stand among the companies, since prices are looked up by company code.
    void writeIndex(int code, const std::string& name);

private:
    void writeAddresses(const Company& company, const Address& registered, Random& random);

    Table& master;
    Table& background;
    Table& further;
    Table& industryCodes;
    Table& addresses;
    Table& listings;
    Table& locations;
};
