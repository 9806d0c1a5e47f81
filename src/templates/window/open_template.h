#pragma once

#include "reports/screen_registry.h"
#include "templates/engine/template_report.h"
#include "templates/window/frm_fin_template.h"

// Shows a filled report, with charts and header, in its window.
TfrmFinTemplate* openTemplate(const ScreenRequest& request, Desk& desk, TemplateReport report);

// The screen of the template that a node names: the window that shows it already, or what `show` makes.
using ShowTemplate = TfrmFinTemplate* (*)(const TemplateKey& key, const ScreenRequest& request, Desk& desk);
ScreenRegistry::Opener templateScreen(ShowTemplate show);
