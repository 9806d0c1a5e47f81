#include "workspace/database_check.h"

#include "core/colours/colour_scheme.h"
#include "core/database/connection.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "platform/system/data_paths.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "platform/windows/popups.h"
#include "reports/screen_registry.h"
#include "reports/tools/column_widths.h"
#include "ui_database_check.h"

#include <QFile>
#include <QRegularExpression>

namespace {

enum Column { Name, File, IsFine };

// Yearly news lie in a folder of their own. Not every installation has them.
GridDocument listedDatabases()
{
    static const QRegularExpression yearlyNews("^NEWS.*\\d{4}$", QRegularExpression::CaseInsensitiveOption);
    GridDocument grid(3, 1);
    grid.setFixedRows(1);
    grid.setRowTexts(0, {" Database Name ", "", " OK "});
    grid.setColWidth(Name, 260);
    grid.setColWidth(File, 0);
    grid.setColumnFormat(IsFine, {.align = Qt::AlignHCenter});
    TRecordSet rows = g_Connection->select("SELECT GDBNAME FROM TBLUPDTYPE");
    for (; !rows.Eof(); rows.MoveNext()) {
        const QString name = rows.FieldAsString(0).trimmed();
        const bool isNews = yearlyNews.match(name).hasMatch();
        const QString file =
            DataPaths(isNews ? GetRegistryValue("NewsDataPath") : g_DataPath).existing(name + ".mdb");
        if (isNews && file.isEmpty())
            continue;
        const int row = grid.appendRow({name, file});
        grid.setCheck(IsFine, row, CellCheck::Unticked);
    }
    return grid;
}

// Also opens the program's own database again when the connection was lost.
bool canRead(const QString& path)
{
    g_Connection->selectValue("SELECT 1 FROM RDB$DATABASE");
    QFile file(path);
    return path.isEmpty() || (file.open(QIODevice::ReadOnly) && file.read(1).size() == 1);
}

} // namespace

TFrmDbChk::TFrmDbChk(QWidget* parent) : QDialog(parent), ui(std::make_unique<Ui::TFrmDbChk>())
{
    ui->setupUi(this);
    ui->GrdCheckMDB->setScheme(userColours().gridScheme());
    ui->GrdCheckMDB->setDocument(listedDatabases());
    fitToContents(*ui->GrdCheckMDB);
    connectGuarded(ui->btnStartMDBcheck, &QPushButton::clicked, this, &TFrmDbChk::check);
    connect(ui->btnCancelMDBcheck, &QPushButton::clicked, this, &QDialog::reject);
}

TFrmDbChk::~TFrmDbChk() = default;

void TFrmDbChk::check()
{
    const BusyScope busy;
    GridDocument& grid = ui->GrdCheckMDB->document();
    QStringList failed;
    for (int row = 1; row < grid.rowCount(); ++row) {
        const QString name = grid.text(Name, row);
        ui->lblstatus->setText("Checking " + name + " database");
        ui->lblstatus->repaint();
        bool isFine = false;
        try {
            isFine = canRead(grid.text(File, row));
        } catch (const DatabaseError& error) {
            Messages::error(error.message());
        }
        grid.setCheck(IsFine, row, isFine ? CellCheck::Ticked : CellCheck::Unticked);
        if (!isFine)
            failed << name;
    }
    ui->lblstatus->setText(failed.isEmpty() ? "All databases are OK"
                                            : "Error in " + failed.join(",") + " databases");
}

static const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("CheckDatabase", [](const ScreenRequest&, Desk&) {
        TFrmDbChk(dialogOwner()).exec();
        return ScreenResult::nothing();
    });
});
