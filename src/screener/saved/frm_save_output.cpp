#include "screener/saved/frm_save_output.h"

#include "core/session/session.h"
#include "platform/controls/named.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/guard.h"
#include "platform/windows/icon.h"
#include "platform/windows/messages.h"
#include "screener/model/saved/screener_store.h"

#include <QDialogButtonBox>

static constexpr int LongestName = 40;

TfrmSaveOutput::TfrmSaveOutput(const QList<UnsavedOutput>& outputs, QWidget* parent)
    : QDialog(parent), m_outputs(outputs), saveOutputGrid(named("saveOutputGrid", new TProfGrid))
{
    setObjectName("TfrmSaveOutput");
    setWindowTitle("Save Screener Output");
    setWindowIcon(icon("save"));
    resize(620, 320);

    GridDocument& grid = saveOutputGrid->document();
    grid.setSize(2, 1 + int(outputs.size()));
    grid.setFixedRows(1);
    grid.setFixedCols(1);
    grid.setRowTexts(0, {"Output Tabsheet Name", "Save Output File Name"});
    for (int i = 0; i < outputs.size(); ++i)
        grid.setText(0, i + 1, outputs[i].caption);
    for (int column = 0; column < 2; ++column)
        grid.setColWidth(column, 290);
    saveOutputGrid->setEditable(true);
    saveOutputGrid->setCurrentCell(1, 1);
    connect(saveOutputGrid, &TProfGrid::leaveCell, this,
            [](int, int, QString& text) { text.truncate(LongestName); });

    auto* buttons = new QDialogButtonBox;
    auto* keep = named("BtnSaveOutput", new QPushButton("&Save"));
    auto* cancel = named("Btncancel", new QPushButton("Cancel"));
    auto* leave = named("btnExit", new QPushButton("E&xit"));
    cancel->setToolTip("Back to the screener");
    leave->setToolTip("Close the screener without saving");
    buttons->addButton(keep, QDialogButtonBox::ActionRole);
    buttons->addButton(cancel, QDialogButtonBox::RejectRole);
    buttons->addButton(leave, QDialogButtonBox::DestructiveRole);
    keep->setDefault(true);
    leave->setAutoDefault(false);
    connectGuarded(keep, &QPushButton::clicked, this, [this] { save(); });
    connect(cancel, &QPushButton::clicked, this, &QDialog::reject);
    connect(leave, &QPushButton::clicked, this, &QDialog::accept);

    auto* lines = new QVBoxLayout(this);
    lines->addWidget(new QLabel("Following screener outputs are not saved"));
    lines->addWidget(saveOutputGrid, 1);
    lines->addWidget(buttons);
}

void TfrmSaveOutput::save()
{
    if (!saveOutputGrid->takeEdit())
        return;
    const qsizetype before = m_saved.size();
    for (; m_next < m_outputs.size(); ++m_next) {
        const QString name = saveOutputGrid->document().text(1, m_next + 1).trimmed();
        if (name.isEmpty())
            continue;
        if (!save(m_next, name)) {
            saveOutputGrid->setCurrentCell(1, m_next + 1);
            saveOutputGrid->setFocus();
            break;
        }
    }
    if (m_saved.size() > before)
        Messages::show("Screener(s) Saved Successfully");
    if (m_next == m_outputs.size())
        accept();
}

// Replaces without a question only the screen that it is the result of, which keeps its place.
bool TfrmSaveOutput::save(int output, const QString& name)
{
    ScreenerStore store(*g_Connection, g_UserId);
    const ScreenerSheet& sheet = m_outputs[output].sheet;
    SavedItem place{StoreOwner::User, "General", name};
    const QList<ListedItem> items = store.items(savedKind(StoreKind::Screen, StoreOwner::User));
    const auto taken = std::ranges::find_if(
        items, [&](const ListedItem& item) { return item.name.compare(name, Qt::CaseInsensitive) == 0; });
    if (taken != items.end()) {
        const std::optional<ScreenerSheet> kept = store.savedSheet(StoreKind::Screen, *taken);
        if (!taken->hasOutput && kept && kept->screen == sheet.screen)
            place = *taken;
        else if (Messages::show(
                     "Screener " + name.toUpper() + " is already present. Do you want to overwrite? ", {},
                     Messages::Warning, QMessageBox::Yes | QMessageBox::No) != QMessageBox::Yes)
            return false;
    }
    const BusyScope busy;
    store.saveOutput({place}, sheet);
    m_saved.insert(output, place);
    return true;
}
