#include "shell/ticker.h"

#include "core/database/connection.h"
#include "core/session/data_edition.h"
#include "core/session/session.h"
#include "platform/text/tokenizer.h"
#include "platform/windows/guard.h"
#include "shell/main_status_bar.h"

#include <QLabel>
#include <QTimer>

namespace {

QStringList firstColumn(const QString& table)
{
    QStringList texts;
    TFBQuery rows; // without the table the bar stays empty
    if (g_Connection->OpenQuery(rows, "SELECT * FROM " + table)) {
        for (; !rows.Eof(); rows.Next())
            texts << rows.FieldAsString(0).trimmed();
    }
    return texts;
}

void colour(QLabel* label, const QString& value)
{
    label->setProperty("trend", value.contains('+') ? "up" : value.contains('-') ? "down" : "");
    label->style()->unpolish(label);
    label->style()->polish(label);
}

} // namespace

QStringList tickerLines(const QStringList& rows)
{
    static const std::pair<const char*, const char*> headings[] = {
        {"[TODAY", "TODAY :"}, {"[FORTH", "Forth Coming :"}, {"[CIRCULAR", "Circular :"}};
    QStringList lines;
    bool inCirculars = false;
    for (const QString& row : rows) {
        const QString text = row.trimmed();
        const auto heading = std::find_if(std::begin(headings), std::end(headings), [&](const auto& known) {
            return text.startsWith(known.first, Qt::CaseInsensitive);
        });
        if (heading != std::end(headings)) {
            inCirculars = inCirculars || !qstrcmp(heading->first, "[CIRCULAR");
            lines << heading->second;
        } else if (!inCirculars && !text.isEmpty()) {
            lines << text;
        }
    }
    return lines;
}

Ticker::Ticker(MainStatusBar& bar) : QObject(&bar), m_bar(bar)
{
    auto* timer = new QTimer(this);
    connectGuarded(timer, &QTimer::timeout, this, [this] {
        // Over night nobody is connected, and new data come.
        if (g_Connection->Connected() && dataEdition() != m_edition)
            load();
        else
            showNext();
    });
    timer->start(3000);
    load();
}

void Ticker::load()
{
    m_edition = dataEdition();
    m_lines = tickerLines(firstColumn("TICKERZELVAR"));
    m_indices.clear();
    for (const QString& row : firstColumn("EPRICEZELVAR")) {
        const QStringList parts = StringTokenizer(row, ",");
        if (parts.size() >= 3)
            m_indices.append({parts[0], parts[1], parts[2]});
    }
    m_tick = 0;
    showNext();
}

void Ticker::showNext()
{
    if (!m_lines.isEmpty())
        m_bar.ticker->setText(m_lines[m_tick % m_lines.size()]);
    if (!m_indices.isEmpty()) {
        const Index& index = m_indices[m_tick % m_indices.size()];
        m_bar.lblStatBarUpd->setText(index.day);
        m_bar.lblIndexname->setText(index.name);
        m_bar.lblIndexValue->setText(index.value);
        colour(m_bar.lblIndexValue, index.value);
    }
    ++m_tick;
}
