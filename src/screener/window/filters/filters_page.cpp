#include "screener/window/filters/filters_page.h"

#include "platform/controls/tool_button.h"
#include "platform/grid/grid_geometry.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/guard.h"
#include "platform/windows/icon.h"
#include "screener/model/fields/column_of_field.h"
#include "screener/model/screener_rows.h"
#include "screener/window/edited_screen.h"
#include "screener/window/filters/formula_list.h"
#include "screener/window/filters/preview_grid.h"
#include "ui_filters_page.h"

namespace {

struct Button
{
    const char* name;
    const char* icon;
    const char* hint;
};
const Button buttons[] = {{"BtnSqlExecute", "run", "Run Screener"},
                          {"BtnShowSQL", "sql", "Show Sql"},
                          {"btnAndOrNot", "and-or", "And Or Not"},
                          {"cmdCurrency", "currency", "Change Currency for current screener"},
                          {"BtnSaveScreener", "save", "Save Screener"},
                          {"BtnClear", "delete", "Clear Screener"},
                          {"BtnReset", "refresh", "Refresh"},
                          {"BtnExit", "close", "Exit"}};

} // namespace

FiltersPage::FiltersPage(EditedScreen& edited, const GridScheme& scheme, QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui::FiltersPage>()), m_edited(edited)
{
    m_ui->setupUi(this);
    addButtons();
    m_ui->CBoxOrder->setEntries(
        {"Company Name In Asc Order", "Company Name In Desc Order", "Company Name Not In Order"});
    m_ui->GrdPreview->setScheme(scheme);
    m_ui->GrdPreview->show(edited);
    m_ui->GrpCriteria->show(edited, *m_ui->GrdPreview);
    m_ui->choices->setStretchFactor(0, 3);
    m_ui->choices->setStretchFactor(1, 1);
    m_ui->parts->installEventFilter(this);
    connect(m_ui->parts, &QSplitter::splitterMoved, this, [this] { m_hasOwnShares = true; });

    connectGuarded(m_ui->CBoxOrder, &ListCombo::chosen, this,
                   [this](int order) { m_edited.setCompanyOrder(CompanyOrder(order)); });
    const auto addFields = [this](const QList<TFldNodeInfo>& fields, bool& areTaken) {
        if (!m_ui->GrdPreview->takeEdit())
            return;
        const BusyScope busy;
        ScreenerDefinition screen = m_edited.screen();
        for (const TFldNodeInfo& field : fields)
            screen.columns << columnOf(field, screen, m_edited.catalogue);
        m_edited.setColumns(screen.columns);
        m_ui->GrpCriteria->clear(); // it shows what another column holds
        m_ui->GrdPreview->setCurrentCell(int(screen.columns.size()), 1);
        areTaken = true;
    };
    connectGuarded(m_ui->fields, &FieldLists::chosen, this, addFields);
    connectGuarded(m_ui->GrdPreview, &PreviewGrid::formulaWanted, this, [this](int column, int row) {
        auto* formulas = new FormulaList(m_edited, this);
        connectGuarded(formulas, &FormulaList::chosen, this,
                       [this, column, row](const QString& name, const QString& definition) {
                           m_ui->GrdPreview->addFormulaCriterion(column, row, name, definition);
                       });
        formulas->open();
    });
    connect(&edited, &EditedScreen::opened, this, &FiltersPage::followPortfolio);
    connect(&edited, &EditedScreen::portfolioChanged, this, &FiltersPage::followPortfolio);
    connect(&edited, &EditedScreen::opened, this, &FiltersPage::followCriteria);
    connect(&edited, &EditedScreen::columnsChanged, this, &FiltersPage::followCriteria);
    followPortfolio();
}

FiltersPage::~FiltersPage() = default;

bool FiltersPage::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == m_ui->parts && event->type() == QEvent::Resize && !m_hasOwnShares)
        shareHeight();
    return QWidget::eventFilter(watched, event);
}

// Half for the preview, and on small screens what its first criteria need.
void FiltersPage::shareHeight()
{
    constexpr int rows = PreviewRow::FirstCriterion + 4;
    const int rowHeight = m_ui->GrdPreview->document().defaultRowHeight() + GridGeometry::Line;
    const int needed = m_ui->lblPreview->sizeHint().height() + rows * rowHeight + 2;
    const int height = m_ui->parts->height() - m_ui->parts->handleWidth();
    const int preview = std::max(height / 2, std::min(needed, height * 2 / 3));
    m_ui->parts->setSizes({height - preview, preview});
}

void FiltersPage::addButtons()
{
    for (const Button& wanted : buttons)
        m_ui->buttons->addWidget(new ToolButton(wanted.name, icon(wanted.icon), wanted.hint));
    m_ui->cbSelectScreener->setToolTip("Saved screens");
    m_ui->cmbApplyScrEx->setToolTip("Saved screens");
    m_ui->cmbApplyScrEx->setPlaceholderText("New Screener");
    // The buttons beside it stay where they are, whatever list it shows. On half of a small screen, the
    // others make room for the name in it.
    const int letter = m_ui->cmbApplyScrEx->fontMetrics().averageCharWidth();
    m_ui->cmbApplyScrEx->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    m_ui->cmbApplyScrEx->setMinimumWidth(letter * 28);
    m_ui->cmbApplyScrEx->setMaximumWidth(letter * 40);
    connect(m_ui->CBoxOrder, &ListCombo::currentTextChanged, m_ui->CBoxOrder, &QWidget::setToolTip);
}

PreviewGrid& FiltersPage::preview() const
{
    return *m_ui->GrdPreview;
}

QToolButton* FiltersPage::button(const QString& name) const
{
    return findChild<QToolButton*>(name);
}

ListCombo& FiltersPage::savedKinds() const
{
    return *m_ui->cbSelectScreener;
}

ListCombo& FiltersPage::savedNames() const
{
    return *m_ui->cmbApplyScrEx;
}

void FiltersPage::showTables()
{
    m_ui->fields->showTables(m_edited.catalogue.database(), m_edited.screen().aggregate);
}

void FiltersPage::clearFields()
{
    m_ui->fields->clearFields();
}

void FiltersPage::followPortfolio()
{
    const ScreenerDefinition& screen = m_edited.screen();
    m_ui->GrpCriteria->setVisible(!screen.aggregate);
    button("BtnShowSQL")->setEnabled(!screen.aggregate);
    button("btnAndOrNot")->setEnabled(!screen.aggregate);
    m_ui->CBoxOrder->setCurrentIndex(int(screen.companyOrder));
    if (m_ui->fields->hasTables())
        showTables();
}

// With an edited text in force, the currency button takes it back.
void FiltersPage::followCriteria()
{
    const ScreenerDefinition& screen = m_edited.screen();
    m_ui->lblPreview->setText(
        QString("Preview - %1  (Curr: %2 in %3)")
            .arg(screen.aggregate ? "Aggregate" : "Non Aggregate", screen.currencyName, screen.valuesIn));
    const bool isEdited = screen.customCriteria;
    QToolButton* currency = button("cmdCurrency");
    currency->setIcon(icon(isEdited ? "undo" : "currency"));
    button("btnAndOrNot")->setIcon(icon(isEdited ? "and-or-edited" : "and-or"));
    currency->setToolTip(isEdited ? "RESET" : "Change Currency for current screener");
}
