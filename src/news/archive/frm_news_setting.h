#pragma once

#include <QDialog>

class ListCombo;

// What the news archive shows first: a publication, or a search that the user has kept.
class TSettingForm : public QDialog
{
    Q_OBJECT

public:
    explicit TSettingForm(QWidget* parent = nullptr);

    ListCombo* const cbDefaultPage;

    void accept() override;
};
