#include "screener/saved/apply_dialog.h"

#include "platform/controls/named.h"
#include "platform/windows/icon.h"

#include <QDialogButtonBox>
#include <QFormLayout>
#include <QGroupBox>
#include <QRadioButton>

ApplyDialog::ApplyDialog(const SavedKind& kind, const ListedItem& item, QWidget* parent)
    : QDialog(parent), m_withOutput(named("rbWithOutput", new QRadioButton("With &Output"))),
      m_withoutOutput(named("rbWithoutOutput", new QRadioButton("&Without Output"))),
      m_delete(named("rbDelete", new QRadioButton("&Delete")))
{
    setWindowTitle("Apply Screener");
    setWindowIcon(icon("screener"));
    auto* details = new QFormLayout;
    details->setLabelAlignment(Qt::AlignLeft | Qt::AlignTop);
    details->setHorizontalSpacing(12);
    const auto add = [details](const char* caption, const QString& text) {
        auto* label = new QLabel(text);
        label->setTextFormat(Qt::PlainText);
        label->setWordWrap(true);
        label->setMinimumWidth(420);
        details->addRow(caption, label);
    };
    if (kind.owner == StoreOwner::Common) {
        add("Author Name", item.author);
        add("Last Modified By", item.lastAuthor);
    }
    add("Screener Name", item.name);
    add("Fields Name", item.fields);
    if (*kind.description)
        add("Description", item.description);

    m_withOutput->setEnabled(item.hasOutput);
    m_withoutOutput->setChecked(true);
    m_delete->setEnabled(kind.owner != StoreOwner::Supplied);
    auto* choices = new QGroupBox("Screener");
    auto* choiceLines = new QVBoxLayout(choices);
    for (QRadioButton* choice : {m_withOutput, m_withoutOutput, m_delete})
        choiceLines->addWidget(choice);

    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    auto* lines = new QVBoxLayout(this);
    lines->setSpacing(12);
    lines->addLayout(details);
    lines->addWidget(choices);
    lines->addWidget(buttons);
}

ApplyDialog::Choice ApplyDialog::choice() const
{
    return m_withOutput->isChecked() ? WithOutput : m_delete->isChecked() ? Delete : WithoutOutput;
}
