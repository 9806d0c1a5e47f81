#pragma once

#include "model/company.h"

// One business, or one region, that a company reports on.
struct Segment
{
    std::string name;
    double part;      // of the sales
    double earns = 0; // more than the others above 0, less below; from -1 to 1
    Period first = 0; // the quarters from which and up to which it is there
    Period last = 999912;
};

// One way in which a company divides its business.
struct Segmentation
{
    int kind; // 1 by product, 2 by place, 3 mixed
    std::vector<Segment> segments;
    Period turned = 999912; // from then on the last segment comes first
    Period untold = 0;      // a quarter for which only the whole company's results were published

    std::vector<Segment> in(Period quarter) const;
};

std::vector<Segmentation> segmentationsOf(const Company& company, const Span& span);
