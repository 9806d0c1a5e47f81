#pragma once

#include "rows/subject.h"

#include <map>

// Reports and articles to read. Only the better known companies have them.
class TextRows
{
public:
    explicit TextRows(Tables& tables) : tables(tables) {}

    void write(const Subject& subject);
    void writeIndustries(const Span& span);

private:
    void writeReports(const Subject& subject);
    void writeArticles(const Subject& subject);

    Tables& tables;
    int number = 0;
    std::map<std::string, int> examples; // by industry, the company that its articles look at
};
