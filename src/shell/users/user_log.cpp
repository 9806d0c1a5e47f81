#include "shell/users/user_log.h"

#include "core/colours/colour_scheme.h"
#include "core/users/login_reports.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/guard.h"
#include "reports/tools/column_widths.h"
#include "shell/settings/widget_colours.h"
#include "ui_user_log.h"

UserLog::UserLog(Content content, QWidget* parent) : QDialog(parent), ui(std::make_unique<Ui::UserLog>())
{
    ui->setupUi(this);
    setColours(*this, "ACTULDETAIL_BG");
    setColours(*ui->pnlCaption, "GRID_TITLEBAR", "TITLEFONT");
    ui->GrdUserView->setScheme(userColours().gridScheme());
    connect(ui->buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);

    const bool hasReports = content == Reports;
    ui->pnlCaption->setText(hasReports ? "User Log" : "User View");
    ui->lblReportType->setVisible(hasReports);
    ui->ComboReportType->setVisible(hasReports);
    if (hasReports) {
        ui->ComboReportType->setEntries({"Countwise", "Date & Time", "Userwise"});
        ui->ComboReportType->setCurrentIndex(0);
        connectGuarded(ui->ComboReportType, &ListCombo::chosen, this, &UserLog::showReport);
        showReport();
    } else {
        fill(usersLoggedIn());
    }
}

UserLog::~UserLog() = default;

void UserLog::showReport()
{
    const BusyScope busy;
    const int report = ui->ComboReportType->currentIndex();
    fill(report == 0   ? loginsByUser()
         : report == 1 ? logins(LoginOrder::NewestFirst)
                       : logins(LoginOrder::ByUser));
}

void UserLog::fill(const GridDocument& grid)
{
    ui->GrdUserView->setDocument(grid);
    fitToContents(*ui->GrdUserView);
    adjustSize();
}
