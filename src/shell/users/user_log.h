#pragma once

#include <QDialog>

#include <memory>

class GridDocument;
namespace Ui {
class UserLog;
}

// Who is logged in now, or the reports of all logins.
class UserLog : public QDialog
{
    Q_OBJECT

public:
    enum Content { LoggedInNow, Reports };

    explicit UserLog(Content content, QWidget* parent = nullptr);
    ~UserLog() override;

private:
    void showReport();
    void fill(const GridDocument& grid);

    std::unique_ptr<Ui::UserLog> ui;
};
