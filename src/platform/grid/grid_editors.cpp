#include "platform/grid/grid_editors.h"

#include "platform/controls/date_picker.h"
#include "platform/text/today.h"

#include <QApplication>
#include <QComboBox>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QRegularExpressionValidator>

namespace {

constexpr auto OriginalText = "originalText";
constexpr auto ClickedName = "clickedName", TextWithName = "textWithName";

// Takes figures as people paste them, with blanks and thousands separators.
class NumberValidator : public QValidator
{
public:
    using QValidator::QValidator;

    State validate(QString& input, int& position) const override
    {
        const qsizetype before = input.size();
        input.removeIf([](QChar c) { return c == ',' || c.isSpace(); });
        position = std::clamp<int>(position - int(before - input.size()), 0, int(input.size()));
        if (input.startsWith('(') && input.endsWith(')')) { // (500) is -500
            input = "-" + input.sliced(1, input.size() - 2);
            position = std::min(position, int(input.size()));
        }
        static const QRegularExpression partial("^[-+(]?\\d*\\.?\\d*$");
        if (!partial.match(input).hasMatch())
            return Invalid;
        bool isNumber = false;
        QLocale::c().toDouble(input, &isNumber);
        return isNumber || input.isEmpty() ? Acceptable : Intermediate;
    }
};

QLineEdit* lineEdit(const GridEditor& editor, const QString& text, QWidget* parent)
{
    auto* edit = new QLineEdit(parent);
    edit->setFrame(false);
    edit->setMaxLength(editor.maxLength);
    if (editor.kind == GridEditor::Kind::Number) {
        edit->setValidator(new NumberValidator(edit));
        edit->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    } else if (!editor.allowed.isEmpty()) {
        const QRegularExpression allowed("[" + QRegularExpression::escape(editor.allowed) + "]*");
        edit->setValidator(new QRegularExpressionValidator(allowed, edit));
    }
    edit->setText(text);
    edit->setTextMargins(3, 0, 3, 0); // as painted
    return edit;
}

QComboBox* comboBox(const GridEditor& editor, const QString& text, QWidget* parent)
{
    auto* combo = new QComboBox(parent);
    combo->setFrame(false);
    combo->setEditable(editor.freeText);
    combo->addItems(editor.choices);
    combo->setCurrentIndex(combo->findText(text, Qt::MatchFixedString));
    combo->setProperty(OriginalText, text);
    if (editor.freeText)
        combo->setEditText(text);
    return combo;
}

DatePicker* datePicker(const QString& text, QWidget* parent)
{
    auto* picker = new DatePicker(parent);
    picker->setKeyboardTracking(true); // the grid asks for the date before Enter settles it
    picker->setFrame(false);
    picker->setAutoFillBackground(true);
    const QDate date = picker->locale().toDate(text, picker->displayFormat());
    picker->setDate(date.isValid() ? date : today());
    // An empty cell that is only looked at stays empty, and half a date changes nothing.
    picker->setProperty(OriginalText, text);
    QObject::connect(picker, &DatePicker::dateChanged, picker,
                     [picker, text, first = picker->date()](const QDate& day) {
                         // Escape in the calendar brings the first date back.
                         const bool isBack = day == first && QApplication::activePopupWidget();
                         picker->setProperty(OriginalText, isBack ? text : QVariant());
                     });
    QObject::connect(picker->findChild<QLineEdit*>(), &QLineEdit::textEdited, picker,
                     [picker, text](const QString& typed) {
                         QVariant kept;
                         if (!picker->hasAcceptableInput())
                             kept = typed.isEmpty() ? typed : text;
                         picker->setProperty(OriginalText, kept);
                     });
    return picker;
}

} // namespace

GridEditor GridEditor::choice(const QStringList& choices, bool freeText)
{
    return {Kind::Choice, choices, freeText};
}

QWidget* GridEditors::create(const GridEditor& editor, const QString& text, bool multiLine, QWidget* parent)
{
    if (editor.kind == GridEditor::Kind::Choice)
        return comboBox(editor, text, parent);
    if (editor.kind == GridEditor::Kind::Date)
        return datePicker(text, parent);
    if (editor.kind == GridEditor::Kind::Number || !multiLine)
        return lineEdit(editor, text, parent);

    auto* edit = new QPlainTextEdit(text, parent);
    edit->setFrameShape(QFrame::NoFrame);
    edit->setTabChangesFocus(true);
    edit->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    edit->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    edit->document()->setDocumentMargin(4);
    edit->moveCursor(QTextCursor::End);
    return edit;
}

QString GridEditors::text(const QWidget* control)
{
    if (const auto* line = qobject_cast<const QLineEdit*>(control))
        return line->text();
    if (const auto* combo = qobject_cast<const QComboBox*>(control)) {
        const bool isChosen = combo->isEditable() || combo->currentIndex() >= 0;
        return isChosen ? combo->currentText() : combo->property(OriginalText).toString();
    }
    if (const auto* date = qobject_cast<const QDateEdit*>(control)) {
        const QVariant original = date->property(OriginalText);
        return original.isValid() ? original.toString()
                                  : QLocale::c().toString(date->date(), date->displayFormat());
    }
    const auto* multiLine = qobject_cast<const QPlainTextEdit*>(control);
    return multiLine ? multiLine->toPlainText() : QString();
}

void GridEditors::selectAll(QWidget* control)
{
    if (auto* line = qobject_cast<QLineEdit*>(control))
        line->selectAll();
    else if (auto* multiLine = qobject_cast<QPlainTextEdit*>(control))
        multiLine->selectAll();
}

bool GridEditors::nameCell(QWidget* control, const QString& name)
{
    auto* line = qobject_cast<QLineEdit*>(control);
    auto* lines = qobject_cast<QPlainTextEdit*>(control);
    const QString typed = text(control);
    if ((!line && !lines) || !typed.startsWith('='))
        return false;
    const int end = line ? line->cursorPosition() : lines->textCursor().position();
    const bool isAgain = control->property(TextWithName).toString() == typed;
    const int from = isAgain ? end - int(control->property(ClickedName).toString().size()) : end;
    const QString before = typed.left(from).trimmed();
    if (before.isEmpty() || !QStringView(u"=+-*/^(,:<>").contains(before.back()))
        return false;
    if (line) {
        line->setSelection(from, end - from);
        line->insert(name);
    } else {
        QTextCursor cursor = lines->textCursor();
        cursor.setPosition(from);
        cursor.setPosition(end, QTextCursor::KeepAnchor);
        cursor.insertText(name);
        lines->setTextCursor(cursor);
    }
    control->setProperty(ClickedName, name);
    control->setProperty(TextWithName, text(control));
    return true;
}

QSize GridEditors::wantedSize(const QWidget* control)
{
    if (const auto* line = qobject_cast<const QLineEdit*>(control))
        return {line->fontMetrics().horizontalAdvance(line->text()) + 24, 0};
    if (const auto* multiLine = qobject_cast<const QPlainTextEdit*>(control))
        return {120,
                int(multiLine->document()->size().height()) * multiLine->fontMetrics().lineSpacing() + 8};
    return {control->minimumSizeHint().width(), 0};
}
