#include "shell/selector/frm_activeset.h"

#include "core/groups/active_set.h"
#include "core/groups/peersets.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/guard.h"
#include "platform/windows/icon.h"
#include "platform/windows/messages.h"

#include <QDialogButtonBox>
#include <QLabel>
#include <QListWidget>
#include <QPushButton>
#include <QVBoxLayout>

TfrmActiveset::TfrmActiveset(QWidget* parent) : QDialog(parent), m_companies(new QListWidget(this))
{
    setObjectName("TfrmActiveset");
    setWindowTitle("Activeset");
    setWindowIcon(icon("active-set"));
    resize(420, 480);

    auto* heading = new QLabel("My ActiveSet Companies", this);
    QFont bold = font();
    bold.setBold(true);
    heading->setFont(bold);
    m_companies->setSelectionMode(QAbstractItemView::ExtendedSelection);

    auto* buttons = new QDialogButtonBox(this);
    QPushButton* save = buttons->addButton("&Save", QDialogButtonBox::ActionRole);
    QPushButton* remove = buttons->addButton("&Remove", QDialogButtonBox::ActionRole);
    buttons->addButton("E&xit", QDialogButtonBox::RejectRole);
    save->setObjectName("Btnok");
    save->setToolTip("Save as Peerset");

    auto* layout = new QVBoxLayout(this);
    layout->addWidget(heading);
    layout->addWidget(m_companies, 1);
    layout->addWidget(buttons);

    const auto enable = [this, save, remove] {
        save->setEnabled(!g_ActiveSet.isEmpty());
        remove->setEnabled(!m_companies->selectedItems().isEmpty());
    };
    connect(m_companies, &QListWidget::itemSelectionChanged, this, enable);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connectGuarded(save, &QPushButton::clicked, this, [] { saveActiveset(); });
    connectGuarded(remove, &QPushButton::clicked, this, [this, enable] {
        for (int row = m_companies->count() - 1; row >= 0; --row) {
            if (m_companies->item(row)->isSelected())
                g_ActiveSet.removeAt(row);
        }
        fill();
        enable();
    });
    connectGuarded(m_companies, &QListWidget::itemActivated, this, [this](QListWidgetItem* company) {
        const int row = m_companies->row(company);
        accept();
        emit chosen(g_ActiveSet.names().value(row), g_ActiveSet.codes().value(row));
    });
    fill();
    enable();
}

void TfrmActiveset::fill()
{
    m_companies->clear();
    m_companies->addItems(g_ActiveSet.names());
}

bool saveActiveset()
{
    const QString name = Dialogs::text("Save Activeset", "Peerset name:").value_or("").trimmed();
    if (name.isEmpty())
        return false;
    bool keepOthers = false;
    if (peersetExists(name)) {
        const auto answer =
            Dialogs::item("Overwrite / Append Peerset",
                          "PeerSet '" + name + "' Already Exists.\nDo you want to Overwrite / Append?",
                          {"Append", "Overwrite"});
        if (!answer)
            return false;
        keepOthers = *answer == "Append";
    }
    savePeerset(name, g_ActiveSet.names(), g_ActiveSet.codes(), keepOthers);
    g_ActiveSet.setSaved();
    Messages::show("Peerset '" + name + "' saved successfully");
    return true;
}
