#include "reports/blocks/valuation_ratios.h"

#include "templates/sections/template_section.h"

static const TemplateSectionFile twelveMonths("SCHEDULEDETTTM", ShowTtmValuationSection,
                                              Accounts::Consolidated);
static const TemplateSectionFile years("SCHEDULEDETTTMVAL", ShowValuationRatioSection,
                                       Accounts::Consolidated);
