#include "workspace/found_list.h"

#include "core/colours/colour_scheme.h"
#include "platform/controls/named.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/guard.h"

TProfGrid* makeFoundList(QWidget* parent, const char* name)
{
    auto* grid = named(name, new TProfGrid(parent));
    grid->setScheme(userColours().gridScheme());
    grid->setWholeRows(true);
    grid->setMultiSelect(false);
    grid->setSortOnDoubleClick(true);
    grid->setLinkTest([grid](int, int row) { return !keyOfRow(*grid, row).isEmpty(); });
    return grid;
}

GridDocument foundList(const QStringList& headings, const QList<int>& widths)
{
    GridDocument list(int(widths.size()) + 1, 1);
    list.setFixedRows(1);
    list.setRowTexts(0, headings, 1);
    list.setColWidth(0, 0);
    for (int column = 0; column < widths.size(); ++column)
        list.setColWidth(column + 1, widths[column]);
    return list;
}

QString keyOfRow(const TProfGrid& grid, int row)
{
    return row > 0 ? grid.document().text(0, row) : QString();
}

void removeKey(TProfGrid& grid, int key)
{
    if (const int row = grid.document().findRow(QString::number(key), 0, 1); row > 0)
        grid.document().removeRows(row);
}

SearchWindow::SearchWindow(QWidget* owner, const QString& title, Find find, QAction* button)
    : QWidget(owner, Qt::Tool), TxtSearch(named("TxtSearch", new QLineEdit)),
      ProfGrid_Search(makeFoundList(this, "ProfGrid_Search")), m_find(std::move(find))
{
    setAttribute(Qt::WA_DeleteOnClose);
    setWindowTitle(title);
    button->setEnabled(false);
    connect(this, &QObject::destroyed, button, [button] { button->setEnabled(true); });

    auto* searchButton = named("BtnSearch", new QPushButton("&Search"));
    auto* closeButton = named("BtnClose", new QPushButton("&Close"));
    connectGuarded(TxtSearch, &QLineEdit::returnPressed, this, &SearchWindow::search);
    connectGuarded(searchButton, &QPushButton::clicked, this, &SearchWindow::search);
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);
    connectGuarded(ProfGrid_Search, &TProfGrid::cellActivated, this, [this](int, int row) {
        if (const QString key = keyOfRow(*ProfGrid_Search, row); !key.isEmpty())
            emit chosen(key);
    });
    auto* line = new QHBoxLayout;
    line->addWidget(TxtSearch, 1);
    line->addWidget(searchButton);
    line->addWidget(closeButton);
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(line);
    lines->addWidget(ProfGrid_Search, 1);

    ProfGrid_Search->setDocument(m_find({}));
    const QPoint place(170, 200);
    setGeometry(QRect(owner->mapToGlobal(place), QSize(560, 360)));
    show();
    activateWindow();
    TxtSearch->setFocus();
}

void SearchWindow::search()
{
    ProfGrid_Search->setDocument(m_find(TxtSearch->text().trimmed()));
}

void SearchWindow::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Escape)
        close();
    else
        QWidget::keyPressEvent(event);
}
