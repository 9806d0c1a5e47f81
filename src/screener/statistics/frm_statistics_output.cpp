#include "screener/statistics/frm_statistics_output.h"

#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "screener/statistics/page/statistics_source.h"
#include "ui_frm_statistics_output.h"

namespace {

enum Column { Field, Function, Group, Criteria };

const QStringList SortWords = {"Desc", "Asc"};

} // namespace

TFrmStatisticsOutput::TFrmStatisticsOutput(const ScreenerSheet& output, const StatisticsChoice& before,
                                           const GridScheme& scheme, QWidget* parent)
    : QDialog(parent), m_ui(std::make_unique<Ui::TFrmStatisticsOutput>()), m_source(statisticsSource(output))
{
    m_ui->setupUi(this);
    setAttribute(Qt::WA_DeleteOnClose);
    resize(720, 560);
    m_choice.setFields(statisticsFields(m_source.grid));
    m_choice.restore(before);
    m_withoutNone = m_choice.groupsWithoutNone();

    m_lists = {TickList{m_ui->Chkcomp, m_ui->chksel3}, TickList{m_ui->Cmbfield, m_ui->Chksel1},
               TickList{m_ui->cmbFuncton, m_ui->Chksel2}};
    QStringList fields;
    for (const StatisticsField& field : m_choice.fields)
        fields << field.text;
    fillList(StatisticsChoice::Groups, StatisticsGroupNames);
    fillList(StatisticsChoice::Fields, fields);
    fillList(StatisticsChoice::Functions, StatisticsFunctionNames);

    m_ui->Grdstatistics->setScheme(scheme);
    m_ui->Grdstatistics->setEditable(true);
    m_ui->Grdstatistics->setEditorFor([this](int column, int row) {
        return column == Function ? GridEditor::choice(functionsFor(row - 1)) : GridEditor();
    });
    connectGuarded(m_ui->Grdstatistics, &TProfGrid::cellTextChanged, this,
                   [this](int column, int row, const QString&, const QString& text) {
                       changeRow(column, row - 1, text);
                   });
    showRows();

    m_ui->periods->setVisible(hasPeriods(m_source));
    connect(m_ui->Chksortwise, &QCheckBox::toggled, this, [this](bool on) {
        m_ui->GroupBox1->setEnabled(on);
        m_ui->optWeek->setChecked(on);
    });
    connectGuarded(m_ui->btnStat, &QPushButton::clicked, this, &TFrmStatisticsOutput::run);
    connect(m_ui->SpeedButton1, &QPushButton::clicked, this, &QDialog::close);
}

TFrmStatisticsOutput::~TFrmStatisticsOutput() = default;

void TFrmStatisticsOutput::fillList(StatisticsChoice::List list, const QStringList& items)
{
    const auto [widget, all] = m_lists[list];
    for (int i = 0; i < items.size(); ++i)
        (new QListWidgetItem(items[i], widget))
            ->setCheckState(m_choice.ticks[list][i] ? Qt::Checked : Qt::Unchecked);
    all->setChecked(!items.isEmpty() && !m_choice.ticks[list].contains(false));
    connectGuarded(widget, &QListWidget::itemChanged, this, &TFrmStatisticsOutput::followTicks);
    connectGuarded(all, &QCheckBox::clicked, this, [this, widget](bool on) {
        {
            const QSignalBlocker together(widget);
            for (int i = 0; i < widget->count(); ++i)
                widget->item(i)->setCheckState(on ? Qt::Checked : Qt::Unchecked);
        }
        followTicks();
    });
}

void TFrmStatisticsOutput::followTicks()
{
    m_ui->Grdstatistics->takeEdit();
    for (int list = 0; list < int(m_lists.size()); ++list) {
        QList<bool>& ticks = m_choice.ticks[list];
        for (int i = 0; i < ticks.size(); ++i)
            ticks[i] = m_lists[list].items->item(i)->checkState() == Qt::Checked;
        m_lists[list].all->setChecked(!ticks.isEmpty() && !ticks.contains(false));
    }
    m_choice.followTicks();
    showRows();
    const QStringList before = std::exchange(m_withoutNone, m_choice.groupsWithoutNone());
    QStringList refused = m_withoutNone;
    refused.removeIf([&](const QString& group) { return before.contains(group); });
    if (!refused.isEmpty())
        Messages::show("None Field is not applicable with " + refused.join(", "));
}

void TFrmStatisticsOutput::showRows()
{
    GridDocument grid(Criteria + 1, 1);
    grid.setFixedRows(1);
    grid.setRowTexts(0, {"Fields", "Statistical Function", "Group By", "Criteria "});
    const int widths[] = {280, 150, 110, 130};
    for (int column = Field; column <= Criteria; ++column)
        grid.setColWidth(column, widths[column]);
    for (const int column : {Field, Group})
        grid.setColumnFormat(column, {.readOnly = true});
    for (const StatisticsRow& row : std::as_const(m_choice.rows))
        grid.appendRow(
            {m_choice.fields[row.field].text, nameOf(row.function), nameOf(row.group), row.criterion});
    m_ui->Grdstatistics->setDocument(grid);
    m_ui->btnStat->setEnabled(!m_choice.rows.isEmpty());
}

// Each combination stands there once, and None is for companies.
QStringList TFrmStatisticsOutput::functionsFor(int index) const
{
    const StatisticsRow& row = m_choice.rows[index];
    QStringList functions = StatisticsFunctionNames;
    if (row.group != StatisticsGroup::Company)
        functions.removeAll(nameOf(StatisticsFunction::None));
    for (const StatisticsRow& other : m_choice.rows) {
        if (&other != &row && other.group == row.group && other.field == row.field)
            functions.removeAll(nameOf(other.function));
    }
    return functions;
}

void TFrmStatisticsOutput::changeRow(int column, int index, const QString& text)
{
    StatisticsRow& row = m_choice.rows[index];
    if (column == Function)
        row.function = StatisticsFunction(StatisticsFunctionNames.indexOf(text));
    else if (column == Criteria)
        row.criterion = text.trimmed();
    for (const QString& word : SortWords) {
        if (column == Criteria && row.criterion.compare(word, Qt::CaseInsensitive) == 0)
            m_ui->cmbSort->setCurrentText(word);
    }
}

QString TFrmStatisticsOutput::problem() const
{
    for (const StatisticsRow& row : m_choice.rows) {
        if (ParseCriterion(row.criterion).isFaulty())
            return "\"" + row.criterion + "\" has no number to compare with. A criterion reads \"> 100\".";
    }
    return {};
}

void TFrmStatisticsOutput::run()
{
    if (!m_ui->Grdstatistics->takeEdit())
        return;
    if (const QString found = problem(); !found.isEmpty()) {
        Messages::show(found, {}, Messages::Warning);
        return;
    }
    using enum StatisticsChoice::Periods;
    m_choice.periods = m_ui->periods->isHidden() || !m_ui->Chksortwise->isChecked() ? None
                       : m_ui->optWeek->isChecked()                                 ? Weeks
                                                                                    : Months;
    m_choice.oldestFirst = m_ui->cmbSort->currentText() == "Asc";
    close();
    emit wanted();
}
