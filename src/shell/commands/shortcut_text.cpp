#include "shell/commands/shortcut_text.h"

namespace {

constexpr std::pair<Qt::KeyboardModifier, const char*> modifiers[] = {
    {Qt::ShiftModifier, "Shift+"}, {Qt::ControlModifier, "Ctrl+"}, {Qt::AltModifier, "Alt+"}};

constexpr std::pair<Qt::Key, const char*> keyNames[] = {
    {Qt::Key_Backspace, "BkSp"}, {Qt::Key_Tab, "Tab"},     {Qt::Key_Escape, "Esc"},
    {Qt::Key_Return, "Enter"},   {Qt::Key_Space, "Space"}, {Qt::Key_PageUp, "PgUp"},
    {Qt::Key_PageDown, "PgDn"},  {Qt::Key_End, "End"},     {Qt::Key_Home, "Home"},
    {Qt::Key_Left, "Left"},      {Qt::Key_Up, "Up"},       {Qt::Key_Right, "Right"},
    {Qt::Key_Down, "Down"},      {Qt::Key_Insert, "Ins"},  {Qt::Key_Delete, "Del"}};

} // namespace

QString ShortCutToText(const QKeySequence& keys)
{
    if (keys.isEmpty())
        return {};
    QString text;
    for (const auto& [modifier, name] : modifiers) {
        if (keys[0].keyboardModifiers() & modifier)
            text += name;
    }
    for (const auto& [key, name] : keyNames) {
        if (keys[0].key() == key)
            return text + name;
    }
    return text + QKeySequence(keys[0].key()).toString();
}

QKeySequence TextToShortCut(const QString& text)
{
    QString name = text.trimmed();
    Qt::KeyboardModifiers held;
    for (bool isFound = true; isFound;) {
        isFound = false;
        for (const auto& [modifier, prefix] : modifiers) {
            if (name.startsWith(QLatin1String(prefix), Qt::CaseInsensitive)) {
                held |= modifier;
                name = name.mid(qstrlen(prefix));
                isFound = true;
            }
        }
    }
    for (const auto& [key, known] : keyNames) {
        if (name.compare(QLatin1String(known), Qt::CaseInsensitive) == 0)
            return QKeyCombination(held, key);
    }
    const QKeySequence key(name);
    const bool isOneKey =
        key.count() == 1 && key[0].keyboardModifiers() == Qt::NoModifier && key[0].key() != Qt::Key_unknown;
    return isOneKey ? QKeySequence(QKeyCombination(held, key[0].key())) : QKeySequence();
}
