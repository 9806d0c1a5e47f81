#pragma once

#include "reports/report_window.h"
#include "screener/model/saved/screener_store.h"

// Every saved screen and template that the user can reach, folder by folder, to be opened or deleted.
class TFrmViewAllScreener : public ReportWindow
{
    Q_OBJECT

public:
    explicit TFrmViewAllScreener(Desk& desk);

    QList<TProfGrid*> grids() const override { return {prfAllViewScr}; }
    void activated() override;

private:
    void fill();
    void addKind(const SavedKind& kind);
    void offerActiveSheet(); // only while the screener has one
    ScreenResult open(int column, int row);

    struct Row
    {
        const SavedKind* kind;
        ListedItem item;
    };

    TProfGrid* const prfAllViewScr;
    QList<Row> m_rows; // those of the grid know their place here
    bool m_isOld = true;
};
