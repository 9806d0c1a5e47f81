#pragma once

#include <QDialog>

class QLineEdit;

// Asks for the folder of the database and the folder for temporary files, and keeps both in the settings.
class TfrmDataPathSetting : public QDialog
{
    Q_OBJECT

public:
    explicit TfrmDataPathSetting(QWidget* parent = nullptr);

    QString dataFolder() const; // as typed
    QString tempFolder() const;

private:
    QLineEdit* addFolder(class QFormLayout* form, const QString& label, const QString& hint,
                         const QString& name);
    void save();

    QLineEdit* m_dataFolder;
    QLineEdit* m_tempFolder;
};
