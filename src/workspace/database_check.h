#pragma once

#include <QDialog>

#include <memory>

namespace Ui {
class TFrmDbChk;
}

// The databases that updates bring, and whether each can be read.
class TFrmDbChk : public QDialog
{
    Q_OBJECT

public:
    explicit TFrmDbChk(QWidget* parent = nullptr);
    ~TFrmDbChk() override;

private:
    void check();

    std::unique_ptr<Ui::TFrmDbChk> ui;
};
