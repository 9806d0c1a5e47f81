#pragma once

#include <QStringList>

class EditedScreen;
class OutputPage;
class OutputSheet;
class ReportWindow;
class SavedScreens;
struct SavedItem;
struct ScreenerDefinition;

// What of the screener's window the user keeps: its screen, the sheet in front, or the companies there.
class SaveCommands
{
public:
    SaveCommands(EditedScreen& edited, OutputPage& output, SavedScreens& saved, ReportWindow& window)
        : m_edited(edited), m_output(output), m_saved(saved), m_window(window)
    {
    }

    void saveScreen();
    QStringList names() const; // of the commands for the sheet in front, as the grid menu has them
    void run(const QString& command);
    bool offerOutputs(); // those that would be lost; false: the user stays

private:
    void setSaved(const ScreenerDefinition& screen, const QList<SavedItem>& places, OutputSheet* result);
    void saveOutput(OutputSheet& sheet);
    void savePeerset(const OutputSheet& sheet);
    void loadOutput();

    EditedScreen& m_edited;
    OutputPage& m_output;
    SavedScreens& m_saved;
    ReportWindow& m_window;
};
