#pragma once

#include "reports/report_window.h"

class ListWithPage;
class PageView;

// Reports in prose: a page, below a list of the years or articles to choose from.
class TfrmReports : public ReportWindow
{
    Q_OBJECT

public:
    explicit TfrmReports(Desk& desk);

    bool isReading() const override; // a page of the network

    ListWithPage* const texts;
    TProfGrid* const GrdCaptions; // parts of it
    PageView* const WebBrowser1;

    void setIdentity(const ScreenRequest& request) override;
    QList<TProfGrid*> grids() const override { return {GrdCaptions}; }
    PrintObjects GetPrintObject(bool allOutputs = false) const override;
    const ListWithPage* listedTexts() const override { return texts; }
    void changeColours(const std::function<QColor(const QColor&)>& change) override;

protected:
    ScreenResult readAnew() override;
};
