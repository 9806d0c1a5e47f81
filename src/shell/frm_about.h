#pragma once

#include <QDialog>

// What program this is, its version and its licence.
class Tfrmabout : public QDialog
{
    Q_OBJECT

public:
    explicit Tfrmabout(QWidget* parent = nullptr);
};
