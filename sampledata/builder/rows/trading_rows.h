#pragma once

#include "rows/subject.h"

// Futures and options, large deals and fund holdings.
class TradingRows
{
public:
    TradingRows(Tables& tables, const Span& span);

    void write(const Subject& subject);
    void writeIndex(int code, const std::string& symbol, const Market& market,
                    const std::vector<double>& levels);

private:
    void writeContracts(int company, const std::string& symbol, bool index, const Market& market,
                        std::size_t day, double price, double size);
    void writeFunds(const Subject& subject);
    void writeDeals(const Subject& subject);

    Tables& tables;
    const Span& span;
};
