#include "workspace/frm_updstats.h"

#include "core/database/connection.h"
#include "core/prices/prices.h"
#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "platform/text/date_format.h"
#include "platform/windows/guard.h"
#include "platform/windows/popups.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "workspace/found_list.h"

namespace {

struct Status
{
    const char* caption;
    QString latest; // SQL of the period or day
    QString table;  // with the latest of each company
    const char* folder;
    const char* screen;
};

// The Sensex has a price on every trading day.
const Status Statuses[] = {
    {"Accounts", "SELECT MAX(LATEST) FROM LATFIN", "LATFIN", "FINANCE", "BALANCE SHEET"},
    {"Results", "SELECT MAX(LATEST) FROM LATQT", "LATQT", "QUARTERLY", "REPORTED"},
    {"Share prices", "SELECT LATEST FROM LATBSE WHERE CO_CODE = " + QString::number(SensexCode), "LATBSE",
     "SHARE PRICE", "SHARE PRICE DATA"},
};

TRecordSet companiesWith(const Status& status, const Value& latest)
{
    return g_Connection->select("SELECT N.CO_CODE, TRIM(N.CO_LNAME) FROM " + status.table +
                                    " L JOIN NEWCOMPDATA N ON N.CO_CODE = L.CO_CODE WHERE L.LATEST = ? "
                                    "ORDER BY N.CO_LNAME",
                                {latest});
}

} // namespace

TFrmUpdstats::TFrmUpdstats(Desk& desk, QWidget* owner)
    : QWidget(owner, Qt::Tool), m_desk(desk), GrdStatus(makeFoundList(this, "GrdStatus")),
      GrdCompanies(makeFoundList(this, "GrdCompanies"))
{
    setObjectName("FrmUpdstats");
    setAttribute(Qt::WA_DeleteOnClose);
    setWindowTitle("Updation Status");
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(GrdStatus);
    lines->addWidget(GrdCompanies, 1);
    constexpr int statusHeight = 110;
    GrdStatus->setFixedHeight(statusHeight);
    resize(420, 520);
    if (owner)
        move(owner->mapToGlobal(QPoint(170, 150)));

    GridDocument list = foundList({"Data", "Latest", "Companies"}, {160, 110, 90});
    for (const Status& status : Statuses) {
        const QString number = QString::number(m_companies.size());
        const Value latest = g_Connection->selectValue(status.latest);
        const bool isDay = latest.type() == Value::Type::Timestamp || latest.type() == Value::Type::Date;
        const int row = list.appendRow({number, status.caption,
                                        isDay ? formatDate(latest.toDate(), u"dd/MM/yyyy")
                                              : formatPeriod(int(latest.toInteger()), u"MMM yyyy")});
        m_companies << companiesWith(status, latest);
        list.setNumber(3, row, m_companies.last().RecordCount(), "0");
        list.setFormat(3, row, {.align = Qt::AlignRight});
    }
    GrdStatus->setDocument(list);
    connectGuarded(GrdStatus, &TProfGrid::cellActivated, this, [this](int, int row) { showCompanies(row); });
    connectGuarded(GrdCompanies, &TProfGrid::cellActivated, this, [this](int, int row) { open(row); });
    GrdStatus->setCurrentCell(1, 1);
    showCompanies(1);
}

void TFrmUpdstats::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Escape)
        close();
    else
        QWidget::keyPressEvent(event);
}

void TFrmUpdstats::showCompanies(int row)
{
    const QString number = keyOfRow(*GrdStatus, row);
    if (number.isEmpty())
        return;
    m_shown = number.toInt();
    GridDocument list = foundList({Statuses[m_shown].caption}, {360});
    for (TRecordSet companies = m_companies.at(m_shown); !companies.Eof(); companies.MoveNext())
        list.appendRow({companies.FieldAsString(0), companies.FieldAsString(1)});
    GrdCompanies->setDocument(list);
}

void TFrmUpdstats::open(int row)
{
    const QString code = keyOfRow(*GrdCompanies, row);
    if (code.isEmpty())
        return;
    const Status& status = Statuses[m_shown];
    ScreenRequest request;
    request.module = "COMPANY";
    request.hParent = request.dParent = status.folder;
    request.hChild = request.dChild = status.screen;
    request.code = code;
    request.coName = GrdCompanies->document().text(1, row);
    request.entry = {"COMPANY", request.code, request.coName};
    m_desk.present(m_desk.open(request));
}

static const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("TFrmUpdstats", [](const ScreenRequest&, Desk& desk) {
        static QPointer<TFrmUpdstats> window;
        if (!window)
            window = new TFrmUpdstats(desk, dialogOwner());
        window->show();
        window->raise();
        window->activateWindow();
        return ScreenResult::nothing();
    });
});
