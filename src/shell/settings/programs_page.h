#pragma once

#include "shell/settings/settings_page.h"

#include <memory>

class QLineEdit;
namespace Ui {
class ProgramsPage;
}

// Where companion programs are installed, and the addresses of web pages.
class ProgramsPage : public SettingsPage
{
    Q_OBJECT

public:
    explicit ProgramsPage(QWidget* parent = nullptr);
    ~ProgramsPage() override;

private:
    struct Row
    {
        int id;
        QString program; // also the name of the setting with its folder
        bool isAddress;
        QLineEdit* text;
        QString kept; // where it is stored
    };

    void addRow(const Row& row, const QString& name);
    void browse(const Row& row);
    void save();

    std::unique_ptr<Ui::ProgramsPage> ui;
    QList<Row> m_rows;
};
