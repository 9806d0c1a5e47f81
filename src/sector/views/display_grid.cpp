#include "sector/views/display_grid.h"

#include "core/currency/variance_columns.h"
#include "platform/text/date_format.h"
#include "sector/views/display_query.h"

namespace {

const QString Change = QStringLiteral("Chg(%)");

// A period among others that stand side by side, or the change between two.
struct PeriodColumn
{
    QDate period;
    QDate before; // of a change
};

QList<PeriodColumn> periodColumns(const QList<QDate>& periods, Changes changes)
{
    QList<PeriodColumn> columns;
    if (changes == Changes::None || periods.size() < 2) {
        for (const QDate& period : periods)
            columns << PeriodColumn{period, {}};
        return columns;
    }
    for (int i = 0; i + 1 < periods.size(); ++i) {
        const QDate now = periods.at(i), before = periods.at(i + 1);
        if (changes == Changes::Beside)
            columns << PeriodColumn{now, {}} << PeriodColumn{before, {}};
        columns << PeriodColumn{now, before};
    }
    return columns;
}

class GridWriter
{
public:
    GridWriter(const SectorView& view, const DisplayFormat& format, const DisplayRecords& records)
        : m_view(view), m_format(format), m_records(records)
    {
        const bool hasPeriods = view.step() != Step::None && !view.sub.isComparison;
        for (const FormatField& field : format.fields) {
            if (hasPeriods && isAcross(field))
                m_first = std::min(m_first, field.column);
        }
        if (format.block)
            m_first = format.block->column;
        if (m_first < format.columns)
            m_periods = periodColumns(records.periods, view.changes);
    }

    GridDocument write()
    {
        const int across = m_periods.isEmpty() ? m_format.columns : m_first + int(m_periods.size()) * width();
        m_grid.setSize(across, m_format.firstRow + int(m_records.rows.size()));
        m_grid.setFixedRows(m_view.sub.fixedRows);
        m_grid.setFixedCols(m_view.sub.fixedCols);
        for (int i = 0; i < m_format.fields.size(); ++i)
            writeHeading(i);
        writePeriodHeadings();
        setUpFigures();
        for (int i = 0; i < m_records.rows.size(); ++i)
            writeRow(m_format.firstRow + i, m_records.rows.at(i));
        hide();
        return m_grid;
    }

private:
    // Where the figures of a field stand, and which ones.
    struct Place
    {
        int column;
        int field;
        PeriodColumn period; // without one: that of the row
    };

    static bool isAcross(const FormatField& field) { return field.isFigure && !field.runsDown; }
    int width() const { return m_format.block ? m_format.block->columns : 1; }
    QDate comparedPeriod(const FormatField& field) const
    {
        for (const DateRange& range : m_records.times) {
            if (range.first == m_records.times.first().first.addYears(-field.yearsBack))
                return range.first;
        }
        return {};
    }

    void writeText(int column, int row, const QString& text, const FormatField& like)
    {
        m_grid.setText(column, row, text);
        m_grid.setFormat(column, row, like.format);
    }

    // A title that reaches the periods covers all of them, however many there are.
    void cover(const FormatField& field, int column)
    {
        int last = column + field.columns - 1;
        if (field.columns > 1 && column < m_first && last >= m_first)
            last = m_grid.colCount() - 1;
        m_grid.merge(column, field.row, std::min(last, m_grid.colCount() - 1), field.row);
        m_grid.setFormat(column, field.row, {.wrap = field.columns > 1});
    }

    void writeHeading(int i)
    {
        const FormatField& field = m_format.fields.at(i);
        if (field.row >= m_format.firstRow)
            return;
        if (field.period) {
            if (m_view.sub.isComparison)
                writeComparedPeriods(field);
            return; // others write their periods anyway
        }
        const QString text =
            m_records.headings.contains(i) ? m_records.headings.value(i).toString().trimmed() : field.heading;
        const int step = !m_periods.isEmpty() && field.column >= m_first ? width() : field.repeatAfter;
        for (int column = field.column; column < m_grid.colCount(); column += step) {
            if (!text.isEmpty())
                writeText(column, field.row, text, field);
            cover(field, column);
            if (step < 1)
                break;
        }
    }

    // Each above its own figures.
    void writeComparedPeriods(const FormatField& heading)
    {
        for (const FormatField& field : m_format.fields) {
            if (field.isFigure && field.column >= heading.column)
                writeText(field.column, heading.row, heading.period->of(comparedPeriod(field)), heading);
        }
    }

    void writePeriodHeadings()
    {
        const int row = m_format.block ? m_format.block->row : m_format.firstRow - 1;
        const FormatField bold{.format = {.bold = true, .align = Qt::AlignHCenter}};
        const QString pattern = m_view.step() == Step::Year ? "yyyy" : "MMM yyyy";
        for (int i = 0; i < m_periods.size(); ++i) {
            const bool isChange = m_periods.at(i).before.isValid();
            const QString period = formatDate(m_periods.at(i).period, pattern);
            const int column = m_first + i * width();
            writeText(column, row, isChange && m_view.changes == Changes::Beside ? Change : period, bold);
            m_grid.merge(column, row, column + width() - 1, row);
        }
    }

    void setUpFigures()
    {
        for (int i = 0; i < m_format.fields.size(); ++i) {
            const FormatField& field = m_format.fields.at(i);
            if (field.row != m_format.firstRow || (field.expression.isEmpty() && !field.period))
                continue;
            if (!m_periods.isEmpty() && isAcross(field)) {
                for (int period = 0; period < m_periods.size(); ++period)
                    m_places << Place{field.column + period * width(), i, m_periods.at(period)};
            } else if (m_view.sub.isComparison && field.isFigure) {
                m_places << Place{field.column, i, {comparedPeriod(field), {}}};
                addChange(i);
            } else {
                m_places << Place{field.column, i, {}};
                for (int column = field.column + field.repeatAfter;
                     field.repeatAfter > 0 && column < m_grid.colCount(); column += field.repeatAfter)
                    m_places << Place{column, i, {}};
            }
        }
        for (const Place& place : std::as_const(m_places)) {
            const QString key =
                place.period.before.isValid() ? "" : "figures " + QString::number(place.column);
            if (place.period.period.isValid())
                m_grid.setColData(place.column, {.key = key, .currOpt = "N"});
        }
    }

    // The change stands behind the two figures, where the layout leaves room for it.
    void addChange(int i)
    {
        const FormatField& field = m_format.fields.at(i);
        const auto figureAt = [this](int column) {
            return std::ranges::find_if(m_format.fields, [&](const FormatField& other) {
                return other.isFigure && other.column == column;
            });
        };
        const auto before = figureAt(field.column + 1), none = m_format.fields.end();
        const int column = field.column + 2;
        if (field.yearsBack == 0 && before != none && figureAt(column) == none && column < m_grid.colCount())
            m_places << Place{column, i, {comparedPeriod(field), comparedPeriod(*before)}};
    }

    void writeRow(int row, const DisplayRow& record)
    {
        m_grid.setRowData(row, {.key = QString::number(m_format.next), .tags = record.codes});
        bool isFirstText = true;
        for (const Place& place : std::as_const(m_places)) {
            const FormatField& field = m_format.fields.at(place.field);
            m_grid.setFormat(place.column, row, field.format);
            if (field.period) {
                m_grid.setText(place.column, row, field.period->of(record.period));
                continue;
            }
            const Value value = valueOf(record, place);
            if (value.isNumber()) {
                m_grid.setNumber(place.column, row, value.toDouble());
            } else if (!value.isNull()) {
                const QString text = value.toString().trimmed();
                m_grid.setText(place.column, row, isFirstText ? QString(indent(), ' ') + text : text);
                isFirstText = false;
            }
            if (place.period.before.isValid())
                ColorBySign(m_grid, place.column, row);
        }
        for (const FormatField& field : m_format.fields) {
            if (field.colour.isValid())
                m_grid.setRowFormat(row, {.background = field.colour});
        }
        if (m_format.opens >= 0)
            m_grid.setMark(m_format.opens, row, CellMark::Plus);
        for (int column = 1; column < m_grid.colCount(); ++column) {
            if (m_grid.isEmpty(column, row) && !m_format.hidden.contains(column)) {
                m_grid.setText(column, row, "-");
                m_grid.setAlign(column, row, Qt::AlignRight);
            }
        }
    }

    Value valueOf(const DisplayRow& record, const Place& place) const
    {
        if (!m_format.fields.at(place.field).isFigure)
            return record.value(place.field);
        const QDate period = place.period.period.isValid() ? place.period.period : record.period;
        const Value now = record.value(place.field, period);
        if (!place.period.before.isValid())
            return now;
        const Value before = record.value(place.field, place.period.before);
        if (now.isNull() || before.isNull())
            return {};
        const Number change = percentChange(now.toDouble(), before.toDouble());
        return change ? Value(change.value()) : Value();
    }

    int indent() const
    {
        int blanks = 0;
        for (const FormatField& field : m_format.fields)
            blanks += field.indent;
        return blanks;
    }

    void hide()
    {
        for (auto column = m_format.hidden.cbegin(); column != m_format.hidden.cend(); ++column)
            m_grid.setColWidth(column.key(), 0);
        for (const int row : m_format.hiddenRows)
            m_grid.setRowHeight(row, 0);
        if (m_format.sorted)
            m_grid.setMark(m_format.sorted->x(), m_format.sorted->y(), CellMark::Sort);
    }

    const SectorView& m_view;
    const DisplayFormat& m_format;
    const DisplayRecords& m_records;
    GridDocument m_grid;
    int m_first = std::numeric_limits<int>::max(); // column of the periods that stand side by side
    QList<PeriodColumn> m_periods;
    QList<Place> m_places;
};

} // namespace

GridDocument displayGrid(const SectorView& view, const DisplayFormat& format, const DisplayRecords& records)
{
    return GridWriter(view, format, records).write();
}
