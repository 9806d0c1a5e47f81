#include "reports/windows/frm_activeset.h"

#include "core/groups/active_set.h"
#include "platform/windows/guard.h"
#include "platform/windows/icon.h"
#include "reports/desk.h"

#include <QDialogButtonBox>
#include <QLabel>
#include <QListWidget>
#include <QPushButton>
#include <QVBoxLayout>

namespace {

void saveAsPeerset(Desk& desk, const PeersetCompanies& companies, const QString& module = {})
{
    ScreenRequest request;
    request.module = module;
    request.names = companies.names;
    request.codes = companies.codes;
    desk.run("TSave", request);
}

} // namespace

TfrmActiveset::TfrmActiveset(Desk& desk, QWidget* parent)
    : QDialog(parent), m_desk(desk), m_companies{g_ActiveSet.names(), g_ActiveSet.codes()},
      m_list(new QListWidget(this))
{
    build("Activeset", "My ActiveSet Companies", true);
}

TfrmActiveset::TfrmActiveset(Desk& desk, const QString& title, const PeersetCompanies& companies,
                             QWidget* parent)
    : QDialog(parent), m_desk(desk), m_companies(companies), m_list(new QListWidget(this))
{
    build(title, title, false);
}

void TfrmActiveset::build(const QString& title, const QString& heading, bool isActiveSet)
{
    setObjectName("TfrmActiveset");
    setWindowTitle(title);
    setWindowIcon(icon("active-set"));
    resize(420, 480);

    auto* label = new QLabel(heading, this);
    QFont bold = font();
    bold.setBold(true);
    label->setFont(bold);
    m_list->setSelectionMode(QAbstractItemView::ExtendedSelection);

    auto* buttons = new QDialogButtonBox(this);
    QPushButton* save = buttons->addButton("&Save", QDialogButtonBox::ActionRole);
    save->setObjectName("Btnok");
    save->setToolTip("Save as Peerset");
    QPushButton* other =
        buttons->addButton(isActiveSet ? "&Remove" : "Run &Query", QDialogButtonBox::ActionRole);
    other->setObjectName(isActiveSet ? "btnRemove" : "btnRun");
    buttons->addButton("E&xit", QDialogButtonBox::RejectRole);

    auto* layout = new QVBoxLayout(this);
    layout->addWidget(label);
    layout->addWidget(m_list, 1);
    layout->addWidget(buttons);

    const auto enable = [this, save, other, isActiveSet] {
        save->setEnabled(!m_companies.names.isEmpty());
        other->setEnabled(isActiveSet ? !m_list->selectedItems().isEmpty() : !m_companies.names.isEmpty());
    };
    connect(m_list, &QListWidget::itemSelectionChanged, this, enable);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connectGuarded(save, &QPushButton::clicked, this, [this, isActiveSet] {
        if (isActiveSet)
            saveActiveset(m_desk);
        else
            saveAsPeerset(m_desk, m_companies);
    });
    connectGuarded(other, &QPushButton::clicked, this, [this, enable, isActiveSet] {
        if (isActiveSet) {
            removeSelected();
            enable();
        } else {
            accept();
            emit queryWanted();
        }
    });
    connectGuarded(m_list, &QListWidget::itemActivated, this, [this](QListWidgetItem* company) {
        const int row = m_list->row(company);
        accept();
        emit chosen(m_companies.names.value(row), m_companies.codes.value(row));
    });
    fill();
    enable();
}

void TfrmActiveset::removeSelected()
{
    for (int row = m_list->count() - 1; row >= 0; --row) {
        if (m_list->item(row)->isSelected())
            g_ActiveSet.removeAt(row);
    }
    m_companies = {g_ActiveSet.names(), g_ActiveSet.codes()};
    fill();
}

void TfrmActiveset::fill()
{
    m_list->clear();
    m_list->addItems(m_companies.names);
}

bool saveActiveset(Desk& desk)
{
    saveAsPeerset(desk, {g_ActiveSet.names(), g_ActiveSet.codes()}, "ACTIVE SET");
    return !g_ActiveSet.isModified();
}
