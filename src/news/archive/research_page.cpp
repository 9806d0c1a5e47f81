#include "news/archive/research_page.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "news/documents/document_folder.h"
#include "platform/controls/named.h"
#include "platform/controls/option_bar.h"
#include "platform/controls/search_combo.h"
#include "platform/grid/grid_document.h"
#include "platform/grid/prof_grid.h"
#include "platform/system/data_paths.h"
#include "platform/system/desktop.h"
#include "platform/text/date_format.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "reports/tools/column_widths.h"

#include <QFileInfo>
#include <QLabel>
#include <QMenu>
#include <QPushButton>
#include <QVBoxLayout>

namespace {

struct Kind
{
    const char* type;
    const char* caption;
    const char* broker; // headings
    const char* subject;
    const char* text;
};
const Kind Kinds[] = {{"COMPANY", "Company wise", "Broker", "Company", "Recommendation"},
                      {"SEGMENT", "Segment wise", "Institution", "Segment", "Caption"},
                      {"INDUSTRY", "Industry wise", "Institution", "Industry", "Caption"}};

const char* const ReportsSql = R"(
    SELECT DISTINCT R.PDFDATE, TRIM(B.BROKERNAME), TRIM(R.PDFTITLE), TRIM(S.SEGMENTNAME), TRIM(R.RECOM),
           TRIM(R.PDFLINK)
    FROM BROKERRESEARCH R JOIN BROKERMAS B ON B.BROKERID = R.BROKERID
    LEFT JOIN SEGMENTMAS S ON S.SEGMENTID = R.SEGMENTID
    WHERE UPPER(TRIM(R."TYPE")) = ? ORDER BY 1 DESC, 2, 3)";

const QString Every = QStringLiteral("All");

bool fits(const ListCombo& filter, const QString& text)
{
    return filter.currentText() == Every || filter.currentText() == text;
}

void offer(ListCombo& filter, const GridDocument& list, int column)
{
    QStringList texts;
    for (int row = list.fixedRows(); row < list.rowCount(); ++row)
        texts << list.text(column, row);
    texts.removeDuplicates();
    texts.sort(Qt::CaseInsensitive);
    filter.setEntries(QStringList(Every) + texts);
    filter.selectText(Every);
}

QString sizeOf(const QString& path)
{
    return QString("   (%1 KB)").arg(QFileInfo(path).size() / 1024);
}

} // namespace

ResearchPage::ResearchPage(TProfGrid* grid, QWidget* parent)
    : QWidget(parent), grdResearch(grid), btnResearchType(new QPushButton), cmbBroker(new ListCombo),
      cmbTitle(new ListCombo)
{
    auto* kinds = new QMenu(this);
    for (const Kind& kind : Kinds)
        connectGuarded(kinds->addAction(kind.caption), &QAction::triggered, this,
                       [this, type = kind.type] { showReports(type); });
    btnResearchType->setMenu(kinds);
    btnResearchType->setText("Research");
    for (ListCombo* filter : {cmbBroker, cmbTitle}) {
        filter->setMinimumWidth(240);
        connectGuarded(filter, &ListCombo::chosen, this, &ResearchPage::fill);
    }

    auto* bar = new OptionBar;
    bar->add("btnResearchType", btnResearchType);
    bar->addLabel("lblBroker", "Broker");
    bar->add("cmbBroker", cmbBroker);
    m_titles = bar->addLabel("lblTitle", Kinds[m_kind].subject);
    bar->add("cmbTitle", cmbTitle);
    bar->showControls({"btnResearchType", "lblBroker", "cmbBroker", "lblTitle", "cmbTitle"});
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(0);
    lines->addWidget(bar);
    lines->addWidget(grid, 1);
    grid->setWholeRows(true);
    grid->setSortOnDoubleClick(true);
}

void ResearchPage::showReports(const QString& type)
{
    const auto found = std::find_if(std::begin(Kinds), std::end(Kinds), [&](const Kind& kind) {
        return type.compare(kind.type, Qt::CaseInsensitive) == 0;
    });
    m_kind = found == std::end(Kinds) ? 0 : int(found - Kinds);
    btnResearchType->setText(Kinds[m_kind].caption);
    m_titles->setText(Kinds[m_kind].subject);
    for (ListCombo* filter : {cmbBroker, cmbTitle}) {
        filter->setEntries({Every});
        filter->selectText(Every);
    }
    fill();
    offer(*cmbBroker, grdResearch->document(), 1);
    offer(*cmbTitle, grdResearch->document(), 2);
}

void ResearchPage::fill()
{
    const Kind& kind = Kinds[m_kind];
    const bool isOfSegment = kind.type == QLatin1StringView("SEGMENT");
    GridDocument list(4, 0);
    list.setFixedRows(1);
    list.setRowFormat(list.appendRow({"Date", kind.broker, kind.subject, kind.text}), {.bold = true});
    for (TRecordSet rows = g_Connection->select(ReportsSql, {kind.type}); !rows.Eof(); rows.MoveNext()) {
        const QString title = rows.FieldAsString(2), recommendation = rows.FieldAsString(4);
        const QString subject = isOfSegment ? rows.FieldAsString(3) : title;
        if (!fits(*cmbBroker, rows.FieldAsString(1)) || !fits(*cmbTitle, subject))
            continue;
        const QString path = DataPaths(researchFolder()).resolve(rows.FieldAsString(5));
        const QString text = isOfSegment ? title : recommendation.isEmpty() ? "   -  " : recommendation;
        const int row = list.appendRow({formatDate(rows.FieldAsDate(0), u"dd/MM/yyyy"), rows.FieldAsString(1),
                                        subject, text + sizeOf(path)});
        list.setRowData(row, {.key = path});
    }
    fitColumns(list, grdResearch->scheme().font);
    grdResearch->setDocument(list);
}

bool ResearchPage::isReport(int column, int row) const
{
    return column >= 2 && row >= grdResearch->document().fixedRows();
}

void ResearchPage::openReport(int column, int row) const
{
    if (!isReport(column, row))
        return;
    const QString path = grdResearch->document().rowData(row).key;
    const QString problem =
        QFileInfo(path).isFile() ? openDocument(path) : "The file of this report is not there.";
    if (!problem.isEmpty())
        Messages::show(problem);
}
