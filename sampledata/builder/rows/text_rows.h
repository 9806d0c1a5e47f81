#pragma once

#include "rows/subject.h"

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
};
