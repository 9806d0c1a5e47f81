#pragma once

#include "reports/windows/frm_reports.h"

class DatePicker;
class OptionBar;
class QCheckBox;
class QLineEdit;

struct NewsRange
{
    QDate from, to;
    bool ofAll = false; // companies, industries or houses
};

// News to choose from and to read, and a bar for other days and for words to mark.
class TNews : public TfrmReports
{
    Q_OBJECT

public:
    explicit TNews(Desk& desk);
    WindowTraits traits() const override { return {.offersNews = true}; }

    OptionBar* const Panel1;
    QCheckBox* const chkAll;
    QLineEdit* const txtSearch; // several words joined by "+"
    DatePicker* const DateTimePicker1;
    DatePicker* const DateTimePicker2;

    void setIdentity(const ScreenRequest& request) override;
    void showRange(const NewsRange& range, bool canBeOfAll);

    // An item as a page, with the words marked.
    QString pageOf(const QDate& day, const QString& caption, const QString& text) const;
};
