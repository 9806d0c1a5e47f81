#pragma once

#include "support/fake_desk.h"

// Opens requests as the main window does: by its router, with all screens of the program.
class RoutingDesk : public FakeDesk
{
public:
    RoutingDesk();

    ScreenResult open(const ScreenRequest& request) override;
    // A request as one text: "MODULE|HPARENT|HCHILD|CODE|CONAME|DPARENT|DCHILD". The company list stands on
    // what it is about.
    ScreenResult open(const QString& request);
    static ScreenRequest requestFrom(const QString& text);
};

// What a user reads in the window: class, title, caption, then the shown cells of each shown grid,
// tab-separated.
QString textOf(const ReportWindow& window);
