#pragma once

#include "templates/engine/template_report.h"
#include "templates/window/frm_fin_template.h"

// Shows a filled report, with charts and header, in its window.
TfrmFinTemplate* openTemplate(const ScreenRequest& request, Desk& desk, TemplateReport report);

// The window that shows a template already; null when it is to be filled (anew).
TfrmFinTemplate* openedTemplate(const ScreenRequest& request, const Desk& desk);
