#pragma once

#include <QDialog>

class QListWidget;

// The companies that the user has gathered. A double click brings one into the company list.
class TfrmActiveset : public QDialog
{
    Q_OBJECT

public:
    explicit TfrmActiveset(QWidget* parent);

signals:
    void chosen(const QString& name, const QString& code);

private:
    void fill();

    QListWidget* m_companies;
};

// Asks for a name and keeps the active set under it as a peer set. False when nothing was saved.
bool saveActiveset();
