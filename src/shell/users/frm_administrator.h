#pragma once

#include <QDialog>

#include <memory>

namespace Ui {
class TFrmAdministrator;
}

// Adding, changing and deleting users.
class TFrmAdministrator : public QDialog
{
    Q_OBJECT

public:
    enum Mode { Add, Edit, Delete };

    explicit TFrmAdministrator(Mode mode, QWidget* parent = nullptr);
    ~TFrmAdministrator() override;

private:
    void FillUserList();
    void FillSettingsGrid(const QString& given = {});
    void showUser();
    void toggleList();
    void save();
    bool add();
    bool change();
    bool remove();
    void giveTranscripts();
    void startAnew();

    std::unique_ptr<Ui::TFrmAdministrator> ui;
    const Mode m_mode;
};
