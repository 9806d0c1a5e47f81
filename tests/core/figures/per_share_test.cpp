#include "core/figures/per_share.h"

#include <gtest/gtest.h>

namespace {

TEST(Levels, AreWhatNoLongerPeriodMakesLarger)
{
    const std::pair<const char*, bool> cases[] = {
        {"RESHYL", true},
        {"\"CLOSE\"", true},
        {"Ag.sharecap + Ag.restot", true},
        {"IIF(STOHYL = 0, NULL, (RMC + PURTRGDS) / STOHYL * 100)", true},
        {"IIF(Quarterly.stohyl <> 0 ,(Quarterly.ophyl/Quarterly.stohyl)*100,0)", true},
        {"\"VALUE\"+RMC-EXPCAP", false},
        {"NPHYL / LATEQC * 100", false},
        {"EPSHYL/FACTOR", false},
        {"APPROP-DIVR-PRDIV-APPSTRES-PNLCD", false}, // what was paid in between
        {"", false},
    };
    for (const auto& [formula, expected] : cases)
        EXPECT_EQ(isLevel(formula), expected) << formula;
}

} // namespace
