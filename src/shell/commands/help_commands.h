#pragma once

#include <QObject>

class TMainForm;

// The Help menu and the help buttons.
class HelpCommands : public QObject
{
    Q_OBJECT

public:
    explicit HelpCommands(TMainForm& mainForm);

private:
    void openPackageHelp();
    void openHelp(const QString& fileName);
    void showOwnHelp(); // first steps and keys, where the data comes without a help file
    void showNewFeatures();

    TMainForm& m_mainForm;
};
