#include "news/archive/frm_load_news.h"

#include "news/archive/saved_news.h"

#include <QDialogButtonBox>
#include <QRadioButton>
#include <QVBoxLayout>

TLoadNewsform::TLoadNewsform(const SavedNews& news, QWidget* parent) : QDialog(parent)
{
    setWindowTitle("Load and Delete News");
    auto* lines = new QVBoxLayout(this);
    m_choices << addChoice("rbLatest", "Load news with latest captions", !news.isSelected)
              << addChoice("rbCaptions", "Load news with captions", !news.items.isEmpty())
              << addChoice("rbFilters", "Show filters", true) << addChoice("rbDelete", "Delete filter", true);
    const Choice found = news.items.isEmpty() ? ShowFilters : ShowFound; // they may be damaged
    m_choices.at(news.isSelected ? found : SearchAgain)->setChecked(true);
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    lines->addWidget(buttons);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
}

QRadioButton* TLoadNewsform::addChoice(const char* name, const QString& text, bool isPossible)
{
    auto* choice = new QRadioButton(text);
    choice->setObjectName(name);
    choice->setEnabled(isPossible);
    layout()->addWidget(choice);
    return choice;
}

TLoadNewsform::Choice TLoadNewsform::choice() const
{
    const auto checked =
        std::find_if(m_choices.begin(), m_choices.end(), std::mem_fn(&QRadioButton::isChecked));
    return Choice(checked - m_choices.begin());
}
