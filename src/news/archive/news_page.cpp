#include "news/archive/news_page.h"

#include "core/database/connection.h"
#include "core/session/data_edition.h"
#include "platform/grid/grid_document.h"
#include "platform/grid/prof_grid.h"
#include "platform/text/date_format.h"

namespace {

constexpr int Check = 3; // column

}

NewsPage::NewsPage(TProfGrid* captions, const QString& caption, const NewsFilters& filters)
    : ListWithPage(captions), caption(caption), filters(filters), m_edition(dataEdition())
{
    captions->setSortOnDoubleClick(true);
}

bool NewsPage::isOutdated() const
{
    return m_edition != dataEdition();
}

void NewsPage::startAnew(const NewsFilters& newer)
{
    m_ticked.clear();
    for (const NewsItem& item : tickedItems())
        m_ticked << std::pair(item.date, item.number);
    showText({}); // the text that is read is known by its place in the list
    m_items.clear();
    filters = newer;
    m_edition = dataEdition();
}

int NewsPage::shownNumber() const
{
    return key().isEmpty() ? 0 : m_items.at(key().toInt()).number;
}

void NewsPage::add(const QList<NewsItem>& items, int shownNumber)
{
    const bool isFirst = m_items.isEmpty();
    GridDocument list(Check + 1, 0);
    if (isFirst) {
        list.setFixedRows(1);
        list.setRowFormat(list.appendRow({"Date", "Publication", "Caption"}), {.bold = true});
        list.setCheck(Check, 0, CellCheck::Unticked);
        list.setColumnFormat(Check, {.align = Qt::AlignHCenter});
        list.setColWidth(Check, 35);
    }
    GridDocument& shown = isFirst ? list : GrdCaptions->document();
    {
        const GridDocument::Batch batch(shown);
        for (const NewsItem& item : items) {
            const int row =
                shown.appendRow({formatDate(item.date, u"dd/MM/yyyy"), item.publication, item.caption});
            shown.setRowData(row, {.key = QString::number(m_items.size())});
            const bool isTicked = m_ticked.contains({item.date, item.number});
            shown.setCheck(Check, row, isTicked ? CellCheck::Ticked : CellCheck::Unticked);
            m_items << item;
        }
    }
    if (!isFirst)
        return;
    const auto shownItem = std::ranges::find(m_items, shownNumber, &NewsItem::number);
    const QString first = QString::number(shownItem == m_items.end() ? 0 : shownItem - m_items.begin());
    const auto read = [this](const QString& key) {
        const NewsItem& item = m_items.at(key.toInt());
        const std::optional<QString> page = newsPage(item, filters.words);
        if (page)
            countNewsRead(item.publication);
        return page;
    };
    showList(list, 2, read, first);
}

void NewsPage::fit()
{
    listChanged();
}

QList<NewsItem> NewsPage::tickedItems() const
{
    QList<NewsItem> ticked;
    const GridDocument& list = GrdCaptions->document();
    for (int row = list.fixedRows(); row < list.rowCount(); ++row) {
        if (list.isTicked(Check, row))
            ticked << m_items.at(list.rowData(row).key.toInt());
    }
    return ticked;
}
