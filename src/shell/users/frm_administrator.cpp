#include "shell/users/frm_administrator.h"

#include "core/colours/colour_scheme.h"
#include "core/users/users.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "reports/tools/column_widths.h"
#include "shell/settings/widget_colours.h"
#include "shell/users/component_grid.h"
#include "ui_frm_administrator.h"

namespace {

// Only this one can manage users.
const QString Administrator = "ADMINISTRATOR";

void warn(const QString& text, QWidget* next)
{
    Messages::show(text, {}, Messages::Warning);
    next->setFocus();
}

} // namespace

TFrmAdministrator::TFrmAdministrator(Mode mode, QWidget* parent)
    : QDialog(parent), ui(std::make_unique<Ui::TFrmAdministrator>()), m_mode(mode)
{
    ui->setupUi(this);
    static constexpr const char* captions[] = {"Add New User", "Edit User", "Delete User"};
    static constexpr const char* actions[] = {"&Add", "&Edit", "&Delete"};
    ui->pnlCaption->setText(captions[mode]);
    ui->cmdSave->setText(actions[mode]);
    ui->grpUserlist->setVisible(mode != Add);
    ui->cmdViewList->setVisible(mode == Add);
    ui->TxtUserName->setEnabled(mode != Delete);
    ui->TxtUserId->setEnabled(mode == Add);
    ui->TxtPassword->setEnabled(mode != Delete);
    ui->grdSettings->setVisible(mode != Delete);
    ui->BtnAllUsers->setVisible(mode == Edit);

    setColours(*this, "ACTULDETAIL_BG");
    setColours(*ui->pnlCaption, "GRID_TITLEBAR", "TITLEFONT");
    ui->grdSettings->setScheme(userColours().gridScheme());

    connect(ui->cmdCancel, &QPushButton::clicked, this, &QDialog::reject);
    connectGuarded(ui->cmdSave, &QPushButton::clicked, this, &TFrmAdministrator::save);
    connectGuarded(ui->cmdViewList, &QPushButton::clicked, this, &TFrmAdministrator::toggleList);
    connectGuarded(ui->BtnAllUsers, &QPushButton::clicked, this, &TFrmAdministrator::giveTranscripts);
    connectGuarded(ui->lstUserId, &QListWidget::currentRowChanged, this, &TFrmAdministrator::showUser);
    connectGuarded(ui->grdSettings, &TProfGrid::click, this, [this](int column, int row) {
        GridDocument& grid = ui->grdSettings->document();
        if (grid.check(column, row) != CellCheck::None)
            grid.setCheck(column, row, grid.isTicked(column, row) ? CellCheck::Unticked : CellCheck::Ticked);
    });

    FillSettingsGrid();
    if (mode == Add) {
        ui->TxtUserName->setFocus();
    } else {
        FillUserList();
        ui->lstUserId->setFocus();
    }
}

TFrmAdministrator::~TFrmAdministrator() = default;

void TFrmAdministrator::FillUserList()
{
    ui->lstUserId->clear();
    ui->lstUserId->addItems(userIds());
}

void TFrmAdministrator::FillSettingsGrid(const QString& given)
{
    ui->grdSettings->setDocument(componentGrid(given));
    fitToContents(*ui->grdSettings);
}

void TFrmAdministrator::showUser()
{
    QListWidgetItem* chosen = ui->lstUserId->currentItem();
    const std::optional<User> user = chosen && m_mode != Add ? findUser(chosen->text()) : std::nullopt;
    if (!user)
        return;
    chosen->setSelected(true);
    ui->TxtUserId->setText(user->id);
    ui->TxtUserName->setText(user->name);
    ui->TxtPassword->clear();
    FillSettingsGrid(user->components);
}

void TFrmAdministrator::toggleList()
{
    const bool isShown = ui->grpUserlist->isHidden();
    if (isShown)
        FillUserList();
    ui->grpUserlist->setVisible(isShown);
    ui->cmdViewList->setText(isShown ? "Close &View" : "&View List");
    adjustSize();
}

void TFrmAdministrator::save()
{
    const bool isDone = m_mode == Add ? add() : m_mode == Edit ? change() : remove();
    if (isDone)
        startAnew();
}

bool TFrmAdministrator::add()
{
    const User user{ui->TxtUserId->text().trimmed().toUpper(), ui->TxtUserName->text().trimmed(),
                    tickedComponents(ui->grdSettings->document())};
    const QString password = ui->TxtPassword->text().trimmed();
    for (QLineEdit* needed : {ui->TxtUserName, ui->TxtUserId, ui->TxtPassword}) {
        if (needed->text().trimmed().isEmpty()) {
            warn("Either Username or UserId or Password is blank", needed);
            return false;
        }
    }
    if (!addUser(user, password)) {
        warn("UserId Already Exists. Please enter another UserId", ui->TxtUserId);
        return false;
    }
    Messages::show("Userid " + user.id + " is successfully created.");
    return true;
}

bool TFrmAdministrator::change()
{
    const QString id = ui->TxtUserId->text();
    const QString password = ui->TxtPassword->text().trimmed();
    if (id.isEmpty())
        return false;
    if (password.isEmpty()) {
        warn("Please enter Password", ui->TxtPassword);
        return false;
    }
    changeUser({id, ui->TxtUserName->text(), tickedComponents(ui->grdSettings->document())}, password);
    return true;
}

bool TFrmAdministrator::remove()
{
    const QString id = ui->TxtUserId->text();
    if (id.isEmpty())
        return false;
    if (id.compare(Administrator, Qt::CaseInsensitive) == 0) {
        warn(id + " can't be deleted: nobody else can manage users.", ui->lstUserId);
        return false;
    }
    if (!Messages::confirm("Are you sure to delete userid : " + id + " ?"))
        return false;
    deleteUser(id);
    Messages::show("Userid " + id + " is successfully deleted.");
    return true;
}

void TFrmAdministrator::startAnew()
{
    FillUserList();
    for (QLineEdit* text : {ui->TxtUserId, ui->TxtUserName, ui->TxtPassword})
        text->clear();
    ui->TxtUserName->setFocus();
}

void TFrmAdministrator::giveTranscripts()
{
    if (!Messages::confirm("Are You Sure To Give Access for \"Transcripts\" For All the Users?"))
        return;
    giveToAll("T6");
    showUser();
    Messages::show("Upadted Successfully");
}
