#pragma once

#include "core/prices/prices.h"
#include "reports/windows/grid_window.h"

class DatePicker;
class QCheckBox;
class QLineEdit;
class QRadioButton;

// The beta of a share against one index or several, and against a mixture of Sensex and Nifty of the user's
// own.
class Tfrmbeta : public GridWindow
{
    Q_OBJECT

public:
    explicit Tfrmbeta(Desk& desk);
    WindowTraits traits() const override { return {.menuProfile = 20}; }

    void setIdentity(const ScreenRequest& request) override;
    QString GetPrintHeader() const override;
    void showListing(const Listing& listing); // its exchange and last year, or what the request chooses
    ScreenResult showBetas();                 // of what is chosen below the grid

protected:
    ScreenResult readAnew() override;

private:
    QWidget* makeIndices();
    QWidget* makeWeights();
    void showDates(Exchange exchange);
    Exchange exchange() const;

    QRadioButton* const RbtnBSE;
    QRadioButton* const RBtnNSE;
    DatePicker* const DtFrom;
    DatePicker* const DtTo;
    QCheckBox* const ChkUD;
    QLineEdit* const txtSensex;
    QLineEdit* const txtNifty;
    QList<QCheckBox*> m_indices; // in the order of the table of indices
    QString m_shown;             // which exchange and dates the betas are of
};
