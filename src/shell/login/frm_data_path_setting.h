#pragma once

#include <QDialog>

class QLineEdit;

// Asks for the folder of the database and the folder for temporary files, and keeps both in the settings.
class TfrmDataPathSetting : public QDialog
{
    Q_OBJECT

public:
    // Starts with the folder given, else with that of the settings.
    explicit TfrmDataPathSetting(QWidget* parent = nullptr, const QString& dataFolder = {});

    QString dataFolder() const; // as typed
    QString tempFolder() const;

private:
    QLineEdit* addFolder(class QFormLayout* form, const QString& label, const QString& hint,
                         const QString& name);
    void save();

    QLineEdit* m_dataFolder;
    QLineEdit* m_tempFolder;
};
