#include "company/factsheets/score_board.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/text/date_format.h"

#include <cmath>
#include <limits>
#include <numeric>

ScoreBoard::ScoreBoard(const TRecordSet& records)
    : m_records(records), m_code(records.FieldIndex("SNO")), m_name(records.FieldIndex("CN"))
{
    m_places.reserve(count());
    for (int place = 0; place < count(); ++place)
        m_places.insert(int(records.table().integer(place, m_code)), place);
}

std::shared_ptr<const ScoreBoard> ScoreBoard::ofDatabase()
{
    return std::make_shared<const ScoreBoard>(g_Connection->select("SELECT * FROM SCOREBOARD ORDER BY CN"));
}

Members ScoreBoard::all() const
{
    Members all(count());
    std::iota(all.begin(), all.end(), 0);
    return all;
}

const ScoreBoard::Figures& ScoreBoard::figures(const QString& field) const
{
    const auto known = m_figures.find(field);
    if (known != m_figures.end())
        return known->second;

    Figures figures(count(), std::numeric_limits<double>::quiet_NaN());
    if (const qsizetype by = field.indexOf('/'); by > 0) {
        const Figures& above = this->figures(field.left(by).trimmed());
        const Figures& below = this->figures(field.mid(by + 1).trimmed());
        for (int place = 0; place < count(); ++place) {
            if (below[place] != 0)
                figures[place] = above[place] / below[place];
        }
    } else {
        const int column = m_records.FieldIndex(field);
        for (int place = 0; place < count(); ++place) {
            if (!m_records.table().isNull(place, column))
                figures[place] = m_records.table().number(place, column);
        }
    }
    return m_figures.emplace(field, std::move(figures)).first->second;
}

QString ScoreBoard::text(int place, const QString& field) const
{
    const int column = m_records.FieldIndex(field);
    const FieldCategory type = m_records.FieldType(column);
    return type == ftDate || type == ftDateTime
               ? formatDate(m_records.table().date(place, column), u"dd/MM/yyyy")
               : m_records.table().text(place, column).trimmed();
}

bool ScoreBoard::isText(const QString& field) const
{
    if (field.contains('/'))
        return false;
    const FieldCategory type = m_records.FieldType(m_records.FieldIndex(field));
    return type == ftString || type == ftMemo || type == ftDate || type == ftDateTime;
}

Members withFigure(const ScoreBoard& board, const Members& companies, const QString& field)
{
    const ScoreBoard::Figures& figures = board.figures(field);
    Members found;
    std::copy_if(companies.begin(), companies.end(), std::back_inserter(found),
                 [&figures](int place) { return !std::isnan(figures[place]) && figures[place] != 0; });
    return found;
}
