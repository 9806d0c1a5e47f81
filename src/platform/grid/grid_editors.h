#pragma once

#include <QString>
#include <QStringList>

class QWidget;

// How one cell is edited.
struct GridEditor
{
    enum class Kind { None, Text, Choice, Date, Number };

    Kind kind = Kind::Text;
    QStringList choices = {}; // Choice
    bool freeText = false;    // Choice: other texts may be typed
    QString allowed = {};     // Text: the characters that may be typed; empty allows all
    int maxLength = 32767;    // Text

    static GridEditor none() { return {Kind::None}; }
    static GridEditor number() { return {Kind::Number}; }
    static GridEditor date() { return {Kind::Date}; } // day first, as "31/12/2026"
    static GridEditor choice(const QStringList& choices, bool freeText = false);
};

namespace GridEditors {

// The control that edits `text`; multiLine keeps its line breaks.
QWidget* create(const GridEditor& editor, const QString& text, bool multiLine, QWidget* parent);
QString text(const QWidget* control);
void selectAll(QWidget* control); // what is typed next replaces it
// Writes the name of a clicked cell into the formula that is being typed, in place of that of the last click.
// False where none can stand.
bool nameCell(QWidget* control, const QString& name);
QSize wantedSize(const QWidget* control);

} // namespace GridEditors
