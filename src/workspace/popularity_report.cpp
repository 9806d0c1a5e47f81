#include "workspace/popularity_report.h"

#include "platform/system/data_paths.h"
#include "platform/system/saved_file.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "platform/windows/popups.h"
#include "reports/screen_registry.h"
#include "ui_popularity_report.h"
#include "workspace/usage_files.h"

#include <QDir>

TPopularityReport::TPopularityReport(QWidget* parent)
    : QDialog(parent), ui(std::make_unique<Ui::TPopularityReport>())
{
    ui->setupUi(this);
    setAttribute(Qt::WA_DeleteOnClose);
    connectGuarded(ui->btnCreate, &QPushButton::clicked, this, &TPopularityReport::create);
    connect(ui->btnCancel, &QPushButton::clicked, this, &QDialog::close);
    connectGuarded(ui->btnDatapath, &QPushButton::clicked, this, [this] {
        const QString folder = Dialogs::folder("Select Report Path", ui->edtReport->text());
        if (!folder.isEmpty())
            ui->edtReport->setText(QDir::toNativeSeparators(folder + '/'));
    });
    ui->edtReport->setFocus();
}

TPopularityReport::~TPopularityReport() = default;

void TPopularityReport::create()
{
    const QString folder = DataPaths::realFolder(ui->edtReport->text());
    if (folder.isEmpty() || !QDir(folder).exists()) {
        Messages::show("Make sure that the path you have entered is correct or spelled correctly.", {},
                       Messages::Warning);
        ui->edtReport->setFocus();
        return;
    }
    const BusyScope busy;
    const std::optional<UsageFile> usage = readUsage();
    if (!usage) {
        Messages::show("No Data Found");
        return;
    }
    const QString textFile = usage->name + ".csv";
    QString problem = saveFile(folder + textFile, usage->text);
    if (problem.isEmpty())
        problem = saveFile(folder + usage->name + ".zip", zipped(textFile, usage->text));
    if (!problem.isEmpty()) {
        Messages::error("Save aborted with error: " + problem);
        return;
    }
    Messages::show("Archive Creating completed");
    close();
}

static const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowPopularityReport", [](const ScreenRequest&, Desk&) {
        (new TPopularityReport(dialogOwner()))->show();
        return ScreenResult::nothing();
    });
});
