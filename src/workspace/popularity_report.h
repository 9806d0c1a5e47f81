#pragma once

#include <QDialog>

#include <memory>

namespace Ui {
class TPopularityReport;
}

// Saves how often each publication was read, as a text and an archive of it.
class TPopularityReport : public QDialog
{
    Q_OBJECT

public:
    explicit TPopularityReport(QWidget* parent = nullptr);
    ~TPopularityReport() override;

private:
    void create();

    std::unique_ptr<Ui::TPopularityReport> ui;
};
