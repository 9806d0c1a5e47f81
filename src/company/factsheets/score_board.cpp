#include "company/factsheets/score_board.h"

#include "core/database/connection.h"
#include "core/figures/per_share.h"
#include "core/session/session.h"
#include "platform/text/date_format.h"

#include <cmath>
#include <limits>
#include <numeric>

ScoreBoard::ScoreBoard(const TRecordSet& records) : m_records(records)
{
    const int code = records.FieldIndex("SNO");
    m_places.reserve(count());
    for (int place = 0; place < count(); ++place)
        m_places.insert(int(records.table().integer(place, code)), place);
}

void ScoreBoard::add(const TRecordSet& records)
{
    const ResultTable& table = records.table();
    const int code = records.FieldIndex("SNO");
    std::vector<int> places;
    for (int row = 0; row < table.rowCount(); ++row)
        places.push_back(placeOf(int(table.integer(row, code))));
    for (int column = 0; column < table.columnCount(); ++column) {
        Figures figures = nothing();
        for (int row = 0; row < table.rowCount(); ++row) {
            if (places[row] >= 0 && !table.isNull(row, column))
                figures[places[row]] = table.number(row, column);
        }
        m_figures.insert_or_assign(records.FieldName(column).toUpper(), std::move(figures));
    }
}

ScoreBoard::Figures ScoreBoard::nothing() const
{
    return Figures(count(), std::numeric_limits<double>::quiet_NaN());
}

std::shared_ptr<const ScoreBoard> ScoreBoard::ofDatabase()
{
    return std::make_shared<const ScoreBoard>(
        g_Connection->select("SELECT S.*, H.FACTOR AS SHAREFACTOR FROM SCOREBOARD S "
                             "LEFT JOIN HILOW H ON H.CO_CODE = S.SNO AND H.YRC = S.YRC"));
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

    Figures figures = nothing();
    if (const qsizetype by = field.indexOf('/'); by > 0) {
        const Figures above = inTodaysShares(field.left(by).trimmed());
        const Figures below = inTodaysShares(field.mid(by + 1).trimmed());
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

ScoreBoard::Figures ScoreBoard::inTodaysShares(const QString& field) const
{
    Figures figures = this->figures(field);
    const Figures& factors = this->figures("SHAREFACTOR");
    for (int place = 0; place < count(); ++place) {
        if (!std::isnan(figures[place]))
            figures[place] = PeriodFigure::ofColumn(field, figures[place], factors[place]).compared.value();
    }
    return figures;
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
    if (field.contains('/') || m_figures.contains(field))
        return false;
    const FieldCategory type = m_records.FieldType(m_records.FieldIndex(field));
    return type == ftString || type == ftMemo || type == ftDate || type == ftDateTime;
}

std::optional<double> sumOf(const ScoreBoard::Figures& figures, const Members& companies)
{
    std::optional<double> sum;
    for (const int place : companies) {
        if (!std::isnan(figures[place]))
            sum = sum.value_or(0) + figures[place];
    }
    return sum;
}

Members eachOnce(Members companies)
{
    std::sort(companies.begin(), companies.end());
    companies.erase(std::unique(companies.begin(), companies.end()), companies.end());
    return companies;
}

Members byName(const ScoreBoard& board, Members companies)
{
    QHash<int, QString> names;
    for (const int place : companies)
        names.insert(place, board.name(place).toUpper());
    std::stable_sort(companies.begin(), companies.end(),
                     [&names](int a, int b) { return names[a] < names[b]; });
    return companies;
}

Members withFigure(const ScoreBoard& board, const Members& companies, const QString& field)
{
    const ScoreBoard::Figures& figures = board.figures(field);
    Members found;
    std::copy_if(companies.begin(), companies.end(), std::back_inserter(found),
                 [&figures](int place) { return !std::isnan(figures[place]) && figures[place] != 0; });
    return found;
}
