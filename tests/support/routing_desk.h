#pragma once

#include "support/fake_desk.h"

// A request as one text: "MODULE|HPARENT|HCHILD|CODE|CONAME|DPARENT|DCHILD".
ScreenRequest requestFrom(const QString& text);

// Opens requests as the main window does: by its router, with all screens that the test is linked with.
class RoutingDesk : public FakeDesk
{
public:
    RoutingDesk();

    ScreenResult open(const ScreenRequest& request) override;
    ScreenResult open(const QString& request); // the company list stands on what it is about
};

// What a user reads in the window: class, title, caption, then the shown cells of each shown grid,
// tab-separated.
QString textOf(const ReportWindow& window);
