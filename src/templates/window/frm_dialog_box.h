#pragma once

#include "templates/engine/report_header.h"

#include <QDialog>

#include <memory>

namespace Ui {
class TfrmDialogBox;
}

// Changes the logo and message of a report, for it alone or, ticked, for all that follow.
class TfrmDialogBox : public QDialog
{
    Q_OBJECT

public:
    TfrmDialogBox(const ReportHeader& header, bool hasComment, QWidget* parent = nullptr);
    ~TfrmDialogBox() override;

    ReportHeader header() const;
    bool isForAll() const; // it was saved for all reports

private:
    void browse();
    void save();
    void preview();

    std::unique_ptr<Ui::TfrmDialogBox> ui;
    QByteArray m_logo;
    bool m_hasComment;
};
