#include "reports/tools/frm_graph_popup.h"

#include "platform/chart/chart_drawing.h"
#include "platform/chart/chart_view.h"
#include "platform/controls/flow_layout.h"
#include "platform/grid/prof_grid.h"
#include "platform/system/saved_file.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "reports/desk.h"

#include <QCheckBox>
#include <QKeyEvent>
#include <QLabel>
#include <QMenu>
#include <QPushButton>
#include <QSizeGrip>
#include <QVBoxLayout>
#include <QWindow>

TfrmGraphPopup::TfrmGraphPopup(ReportWindow& owner)
    : QWidget(&owner, Qt::Tool | Qt::FramelessWindowHint), DBChart1(new ChartView),
      GraphMenu(new QMenu(this)), m_owner(owner), Lbl_title(new QLabel("GRAPH")),
      cb_mark(new QCheckBox("Marks")), cb_point(new QCheckBox("Points")),
      m_saveNote(new QPushButton("Save Note"))
{
    setAttribute(Qt::WA_DeleteOnClose);
    setAttribute(Qt::WA_StyledBackground);
    setObjectName("FrmPopup"); // looks like the window of notes
    setStyleSheet("#FrmPopup { background: #ffffff; border: 1px solid #8fb1d0; }"
                  "#Lbl_title { background: #dfebf7; padding: 5px 8px; }");
    resize(558, 413);

    Lbl_title->setObjectName("Lbl_title");
    Lbl_title->setAlignment(Qt::AlignCenter);
    Lbl_title->setToolTip("Drag Titlebar to move form");
    Lbl_title->installEventFilter(this);
    QFont bold = font();
    bold.setBold(true);
    Lbl_title->setFont(bold);
    DBChart1->setObjectName("DBChart1");
    DBChart1->setContextMenuPolicy(Qt::CustomContextMenu);
    connect(DBChart1, &QWidget::customContextMenuRequested, GraphMenu,
            [this](const QPoint& position) { GraphMenu->popup(DBChart1->mapToGlobal(position)); });
    fillMenu();

    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(1, 1, 1, 1);
    lines->setSpacing(0);
    lines->addWidget(Lbl_title);
    lines->addWidget(DBChart1, 1);
    auto* bottom = new QHBoxLayout;
    bottom->addWidget(makeButtons(), 1);
    bottom->addWidget(new QSizeGrip(this), 0, Qt::AlignBottom);
    lines->addLayout(bottom);
}

QWidget* TfrmGraphPopup::makeButtons()
{
    auto* strip = new QWidget;
    strip->setObjectName("Panel_bottom");
    auto* line = new FlowLayout(strip);
    line->setContentsMargins(8, 4, 2, 4);
    cb_mark->setObjectName("cb_mark");
    cb_point->setObjectName("cb_point");
    connect(cb_mark, &QCheckBox::clicked, this, [this](bool on) {
        m_note.marks = on;
        draw();
    });
    connect(cb_point, &QCheckBox::clicked, this, [this](bool on) {
        m_note.points = on;
        draw();
    });
    line->addWidget(cb_mark);
    line->addWidget(cb_point);
    const auto add = [&](QPushButton* button, const QString& name, const QString& hint, auto action) {
        button->setObjectName(name);
        button->setToolTip(hint);
        connectGuarded(button, &QPushButton::clicked, this, action);
        line->addWidget(button);
    };
    auto* look = new QPushButton("Chart");
    look->setObjectName("BtnLook");
    look->setMenu(GraphMenu);
    line->addWidget(look);
    add(new QPushButton("Save"), "BtnOK", "Click here to Save", [this] { savePicture(); });
    add(m_saveNote, "BtnSaveNote", "Keep this comparison for \"View My Graph\"", [this] {
        saveGraphNote(m_owner, m_note);
        m_owner.desk().showStatus("Graph saved");
    });
    add(new QPushButton("Print"), "BtnPrint", {}, [this] {
        ScreenRequest request;
        request.options.insert("window", QVariant::fromValue<QObject*>(this));
        m_owner.desk().present(m_owner.desk().run("PrintActiveWindow", request));
    });
    add(new QPushButton("Close"), "BtnCncl", {}, [this] { close(); });
    return strip;
}

void TfrmGraphPopup::fillMenu()
{
    const std::pair<const char*, SeriesKind> kinds[] = {
        {"Line Chart", SeriesKind::Line}, {"Bar Chart", SeriesKind::Bar}, {"Area Chart", SeriesKind::Area}};
    for (const bool isSolid : {false, true}) {
        QMenu* view = GraphMenu->addMenu(isSolid ? "3D Graph" : "2D Graph");
        for (const auto& [text, kind] : kinds) {
            connectGuarded(view->addAction(text), &QAction::triggered, this, [this, isSolid, kind = kind] {
                m_note.isSolid = isSolid;
                m_note.kind = kind;
                draw();
            });
        }
    }
}

void TfrmGraphPopup::showCells(const GridDocument& grid, const GridSelection& selected)
{
    constexpr int mostMarks = 40; // more would hide what they belong to
    m_grid = grid;
    m_selected = selected;
    m_note.title = m_owner.windowTitle();
    m_note.marks = selected.cells().size() <= mostMarks;
    appear();
}

void TfrmGraphPopup::showNote(const GraphNote& note)
{
    m_note = note;
    appear();
}

void TfrmGraphPopup::appear()
{
    // A kept graph names the currency of its own figures. One without a title can't tell.
    setWindowTitle(m_note.title.isEmpty() ? m_owner.jobTitle() : m_note.title);
    draw();
    const QRect place(m_owner.mapToGlobal(QPoint(0, 0)), m_owner.size());
    move(place.center() - rect().center());
    show();
    activateWindow();
    DBChart1->setFocus();
}

void TfrmGraphPopup::draw()
{
    const bool isComparison = !m_note.comparison.points.empty();
    ChartDocument chart = isComparison ? chartOfComparison(m_note.comparison, m_note.kind)
                                       : chartOfCells(m_grid, m_selected, m_note.kind);
    chart.title = m_owner.request().coName;
    chart.subtitle = m_note.title;
    chart.depth = m_note.isSolid;
    for (ChartSeries& series : chart.series) {
        series.labels = !m_note.marks  ? PointLabels::None
                        : isComparison ? PointLabels::Own
                                       : PointLabels::Value;
        series.markers = m_note.points && series.kind != SeriesKind::Bar;
        if (isComparison)
            series.colour = m_note.colour;
    }
    DBChart1->setDocument(chart);
    cb_mark->setChecked(m_note.marks);
    cb_point->setChecked(m_note.points);
    cb_point->setEnabled(m_note.kind != SeriesKind::Bar);
    m_saveNote->setVisible(isComparison);
}

void TfrmGraphPopup::savePicture()
{
    const QString path =
        Dialogs::saveFile("Save", "PopUpGraph", "Bitmap Files (*.bmp);;Portable Network Graphics (*.png)");
    if (path.isEmpty())
        return;
    constexpr int sharpness = 2;
    const QImage picture = chartImage(DBChart1->shownDocument(), DBChart1->size(), sharpness);
    if (const QString failure = ::savePicture(path, picture); !failure.isEmpty())
        Messages::error(failure);
}

QString TfrmGraphPopup::jobTitle() const
{
    return m_owner.jobTitle();
}

PrintObjects TfrmGraphPopup::GetPrintObject(bool) const
{
    m_printed = DBChart1->shownDocument();
    PrintObjects objects;
    objects.items = {{.content = &m_printed, .size = DBChart1->shownSize()}};
    objects.orientation = QPageLayout::Landscape;
    return objects;
}

bool TfrmGraphPopup::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == Lbl_title && event->type() == QEvent::MouseButtonPress &&
        static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton)
        return windowHandle()->startSystemMove();
    return QWidget::eventFilter(watched, event);
}

void TfrmGraphPopup::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Escape)
        close();
    else
        QWidget::keyPressEvent(event);
}

void FillGraphPopupBars(ReportWindow& window, const TProfGrid& grid)
{
    if (chartOfCells(grid.document(), grid.selection(), SeriesKind::Bar).isEmpty())
        Messages::show("Select the figures to be shown");
    else
        (new TfrmGraphPopup(window))->showCells(grid.document(), grid.selection());
}

bool compareSelectedColumns(ReportWindow& window)
{
    const TProfGrid* grid = window.mainGrid();
    if (!grid || grid->selection().cells().size() < 2)
        return false;
    const Comparison comparison = compareColumns(grid->document(), grid->selection());
    if (!comparison.message.isEmpty())
        Messages::show(comparison.message);
    if (!comparison.points.empty())
        (new TfrmGraphPopup(window))->showNote({.title = window.windowTitle(), .comparison = comparison});
    return true;
}

void showGraphNote(ReportWindow& window)
{
    if (const std::optional<GraphNote> note = latestGraphNote(window))
        (new TfrmGraphPopup(window))->showNote(*note);
}
