#include "sector/transfer/window/product_search.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "reports/list/chained_choices.h"
#include "sector/transfer/screen_links.h"
#include "ui_product_search.h"

namespace {

const char* const Categories = "SELECT NAME, CATEGORY FROM NICNEW WHERE NICCODE = CATEGORY ORDER BY CATEGORY";
const char* const Sections = "SELECT NEWNAME, SECT FROM ITCNEW WHERE CODE = SECT ORDER BY CODE";

} // namespace

ProductSearch::ProductSearch(QWidget* parent) : QWidget(parent), ui(std::make_unique<Ui::ProductSearch>())
{
    ui->setupUi(this);
    setUp({"NIC", ui->CmbNIC, ui->TxtNIC, ui->BtnNIC, ui->Label4}, Categories,
          [](const QString& category) { return divisionsOf(category); });
    setUp({"HS", ui->CmbHS, ui->TxtHS, ui->BtnHS, ui->Label5}, Sections,
          [](const QString& section) { return chaptersOf(section); });
    connectGuarded(ui->AllrBtn, &QRadioButton::toggled, this,
                   [this](bool all) { enableClassifications(!all); });
    connectGuarded(ui->BtnAlpha, &QPushButton::clicked, this, &ProductSearch::searchWord);
    connectGuarded(ui->TxtAlpha, &QLineEdit::returnPressed, this, &ProductSearch::searchWord);
    connectGuarded(ui->SpeedButton1, &QPushButton::clicked, this, &ProductSearch::reset);
}

ProductSearch::~ProductSearch() = default;

void ProductSearch::setUp(const Classification& part, const char* sections,
                          ScreenLink (*below)(const QString& section))
{
    const ChoiceEntries entries = ChoiceEntries::from(g_Connection->select(sections), {"All Sections"});
    part.sections->setEntries(entries.texts, entries.codes);
    part.sections->setCurrentIndex(0);

    // A section or a text: what is chosen last counts.
    connectGuarded(part.sections, &ListCombo::chosen, this, [part](int index) {
        if (index > 0)
            part.text->clear();
        part.sections->setToolTip(part.sections->currentText());
    });
    connectGuarded(part.text, &QLineEdit::textChanged, this, [part](const QString& text) {
        if (!text.isEmpty())
            part.sections->setCurrentIndex(0);
    });
    const auto search = [this, part, below] {
        const QString text = part.text->text().trimmed(), section = part.sections->code();
        emit wanted(section.isEmpty() ? classification(part.kind, text) : below(section));
    };
    connectGuarded(part.go, &QPushButton::clicked, this, search);
    connectGuarded(part.text, &QLineEdit::returnPressed, this, search);
    connectGuarded(part.tree, &LinkLabel::clicked, this, [this, part] {
        part.sections->setCurrentIndex(0);
        emit wanted(classification(part.kind, part.text->text().trimmed()));
    });
}

void ProductSearch::searchWord()
{
    const QString kind = ui->AllrBtn->isChecked()   ? "ALL"
                         : ui->NICrBtn->isChecked() ? "NIC"
                         : ui->HSrBtn->isChecked()  ? "HS"
                                                    : "";
    if (kind.isEmpty())
        return;
    const QString word = ui->TxtAlpha->text().trimmed();
    if (word.isEmpty())
        Messages::show("Enter Characters");
    else
        emit wanted(wordSearch(kind, word));
}

void ProductSearch::reset()
{
    for (ListCombo* sections : {ui->CmbNIC, ui->CmbHS}) {
        sections->setCurrentIndex(0);
        sections->setToolTip(sections->currentText());
    }
    for (QLineEdit* text : {ui->TxtNIC, ui->TxtHS, ui->TxtAlpha})
        text->clear();
    for (QRadioButton* kind : {ui->AllrBtn, ui->NICrBtn, ui->HSrBtn}) {
        kind->setAutoExclusive(false); // else one of them stays checked
        kind->setChecked(false);
        kind->setAutoExclusive(true);
    }
    enableClassifications(true);
}

void ProductSearch::enableClassifications(bool enabled)
{
    for (QWidget* part : QList<QWidget*>{ui->CmbNIC, ui->CmbHS, ui->TxtNIC, ui->TxtHS})
        part->setEnabled(enabled);
}
