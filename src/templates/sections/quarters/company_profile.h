#pragma once

class SectionSheet;

// Below a report: the latest figures of the company, its holders, directors and bankers, its segments and
// products, and a year of share prices. Blocks without data are left out.
void addCompanyProfile(SectionSheet& sheet);

void addSegmentFinance(SectionSheet& sheet); // one of them
