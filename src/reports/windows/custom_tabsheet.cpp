#include "reports/windows/custom_tabsheet.h"

#include "platform/controls/tab_pages.h"
#include "platform/grid/prof_grid.h"

#include <QVBoxLayout>

static constexpr int widestTab = 400;

TCustomTabsheet::TCustomTabsheet(TabPages& pages, TProfGrid* grid, const QString& caption)
    : Grid(grid), m_pages(pages)
{
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->addWidget(grid);
    setFocusProxy(grid);
    grid->setEditable(true); // but for its headings
    grid->setColumnsMovable(true);
    grid->setSortOnDoubleClick(true);
    pages.addTab(this, {});
    setCaption(caption);
    pages.setCurrentWidget(this);
}

void TCustomTabsheet::setCaption(const QString& caption)
{
    m_caption = caption;
    QString shown = m_pages.fontMetrics().elidedText(caption, Qt::ElideMiddle, widestTab);
    m_pages.setTabToolTip(m_pages.indexOf(this), shown == caption ? QString() : caption);
    m_pages.setTabText(m_pages.indexOf(this), shown.replace('&', "&&"));
}
