#pragma once

#include <QDialog>

class QCheckBox;

// What is new in the installed version, from "NewFeat.html" in the data folder.
class TfrmNewFeatures : public QDialog
{
    Q_OBJECT

public:
    explicit TfrmNewFeatures(QWidget* parent = nullptr);

    static bool isAvailable();
    static bool isWanted(); // not turned off by the user

    void done(int result) override;

private:
    QCheckBox* m_notAgain;
};
