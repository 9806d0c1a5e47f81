/*
 * Works out the statistics of houses or industries from the cells of the output and adds them as a
 * section at the foot of the page. read() sorts the figures of the source rows into the groups of
 * their companies, with a list for each field of the choice. write() needs these: it drops the
 * groups that fail a criterion, picks the columns and appends title, heading and a row per group.
 * result() serves both the criteria and the cells, so the two agree.
 */
#include "screener/statistics/page/group_statistics.h"

#include "platform/grid/grid_scheme.h"
#include "platform/text/date_format.h"
#include "screener/statistics/page/statistics_source.h"

#include <algorithm>
#include <numeric>

namespace {

// What the rows of a group have in a field. Dates stand there as days, texts count only.
using GroupFigures = std::vector<double>;

std::optional<double> result(const GroupFigures& figures, StatisticsFunction function)
{
    // Ahead of the test for emptiness, so that a group without figures has a count of 0, whereas
    // its other results are missing.
    if (function == StatisticsFunction::Count)
        return double(figures.size());
    if (figures.empty())
        return {};
    const double sum = std::accumulate(figures.begin(), figures.end(), 0.0);
    switch (function) {
    case StatisticsFunction::Average:
        return sum / double(figures.size());
    case StatisticsFunction::Max:
        return *std::ranges::max_element(figures);
    case StatisticsFunction::Min:
        return *std::ranges::min_element(figures);
    default:
        return sum;
    }
}

class GroupStatistics
{
public:
    GroupStatistics(GridDocument& page, StatisticsGroup group, const StatisticsChoice& choice)
        : m_page(page), m_choice(choice), m_rows(choice.rowsOf(group)), m_name(nameOf(group).toUpper())
    {
    }
    void read(const GridDocument& source, const CompanyGroups& companies);
    void write(const CompanyGroups& companies, const GridScheme& scheme);

private:
    bool isWanted(const QList<GroupFigures>& group) const;
    void writeHeadings(const GridScheme& scheme);
    void writeGroup(const CompanyGroups::Group& group, const QList<GroupFigures>& figures, int number);
    void writeFigure(int column, int row, const StatisticsRow& wanted, const GroupFigures& figures);

    GridDocument& m_page;
    const StatisticsChoice& m_choice;
    const QList<StatisticsRow> m_rows; // each has a column
    const QString m_name;
    // Filled by write(): m_columns[i] is the column on the page for m_rows[i].
    QList<int> m_columns;
    QMap<int, QList<GroupFigures>> m_groups; // by their place; a list for each field of the choice
};

void GroupStatistics::read(const GridDocument& source, const CompanyGroups& companies)
{
    // A set, because two functions of the same field, such as Max and Min, would otherwise put its
    // figures into the list twice.
    QSet<int> fields;
    for (const StatisticsRow& row : m_rows)
        fields << row.field;
    OutputDates days;
    for (int row = 1; row < source.rowCount(); ++row) {
        const auto company = companies.members.constFind(source.text(codeColumn, row).trimmed());
        if (company == companies.members.cend())
            continue;
        QList<GroupFigures>& group = m_groups[*company];
        // As long as the choice's fields, so that a field's index there finds its list here; lists
        // of unused fields stay empty.
        group.resize(m_choice.fields.size());
        for (const int i : std::as_const(fields)) {
            const StatisticsField& field = m_choice.fields[i];
            const QString text = source.text(field.column, row);
            if (field.kind == StatisticsField::Kind::Number) {
                if (const std::optional<double> figure = source.baseNumber(field.column, row))
                    group[i].push_back(*figure);
            } else if (!isMissing(text)) {
                // Days as numbers let Max and Min work as they do for figures. For a text the 0 is
                // a placeholder that adds one to the size of the list, which is what Count
                // returns.
                group[i].push_back(
                    field.kind == StatisticsField::Kind::Date ? double(days.read(text).toJulianDay()) : 0);
            }
        }
    }
}

// As they are shown, so that criteria compare what people read.
bool GroupStatistics::isWanted(const QList<GroupFigures>& group) const
{
    return std::ranges::all_of(m_rows, [&](const StatisticsRow& row) {
        std::optional<double> figure = result(group[row.field], row.function);
        // 1.23456 times 10000 is 12345.6, rounded 12346, so the criterion sees 1.2346.
        if (figure)
            figure = std::round(*figure * 10000) / 10000;
        return m_choice.criterionOf(row).holds(figure);
    });
}

void GroupStatistics::write(const CompanyGroups& companies, const GridScheme& scheme)
{
    // Done first, so that the numbers of the rows have no gaps and a section without groups gets
    // no title.
    m_groups.removeIf([this](const auto& group) { return !isWanted(group.value()); });
    if (m_groups.isEmpty())
        return;
    // With fields hidden up to column 7, the rows of the choice start in column 8. The page needs
    // a visible column for each of them, or the loop doesn't end; statisticsPage allows for that
    // when it sets the number of columns.
    for (int column = firstField; m_columns.size() < m_rows.size(); ++column) {
        if (m_page.colWidth(column) > 0)
            m_columns << column;
    }
    writeHeadings(scheme);
    int number = 0;
    for (auto group = m_groups.cbegin(); group != m_groups.cend(); ++group)
        writeGroup(companies.groups[group.key()], group.value(), ++number);
}

void GroupStatistics::writeHeadings(const GridScheme& scheme)
{
    const int title = m_page.appendRow({"*+-/", "GROUP BY--" + m_name});
    m_page.merge(codeColumn, title, m_page.colCount() - 1, title);
    m_page.setFormat(codeColumn, title, {.bold = true, .background = scheme.fixed, .align = Qt::AlignLeft});
    const int heading = m_page.appendRow({m_name + "#", m_name + "_Code", m_name + "_Name"});
    m_page.setRowFormat(heading, {.bold = true, .background = scheme.fixed});
    for (int i = 0; i < m_rows.size(); ++i) {
        m_page.setText(m_columns[i], heading,
                       nameOf(m_rows[i].function) + "-" + m_choice.fields[m_rows[i].field].text);
        m_page.setFormat(m_columns[i], heading, {.colour = QColor(Qt::darkRed), .align = ToTheRight});
    }
    // Title and heading carry the same key as the rows of the groups but are marked as summaries,
    // which those aren't.
    for (const int row : {title, heading})
        m_page.setRowData(row, {.key = m_name, .isSummary = true});
}

void GroupStatistics::writeGroup(const CompanyGroups::Group& group, const QList<GroupFigures>& figures,
                                 int number)
{
    const auto orNone = [](const QString& text) { return text.isEmpty() ? "--" : text; };
    const int row = m_page.appendRow({QString::number(number), orNone(group.code), orNone(group.name)});
    m_page.setRowData(row, {.key = m_name});
    for (int i = 0; i < m_rows.size(); ++i) {
        writeFigure(m_columns[i], row, m_rows[i], figures[m_rows[i].field]);
        m_page.setAlign(m_columns[i], row, ToTheRight);
    }
}

void GroupStatistics::writeFigure(int column, int row, const StatisticsRow& wanted,
                                  const GroupFigures& figures)
{
    const StatisticsField& field = m_choice.fields[wanted.field];
    const std::optional<double> figure = result(figures, wanted.function);
    // This comes first, because result() would give 0 as the sum of a text field from its
    // placeholders. The count comes before the date, or a count of 3 would be shown as the day
    // with Julian number 3.
    if (!field.allows(wanted.function))
        m_page.setText(column, row, Missing);
    else if (!figure)
        m_page.setText(column, row, "--");
    else if (wanted.function == StatisticsFunction::Count)
        m_page.setNumber(column, row, *figure, "0");
    else if (field.kind == StatisticsField::Kind::Date)
        m_page.setText(column, row, formatDate(QDate::fromJulianDay(qint64(*figure)), u"dd/MM/yyyy"));
    else
        m_page.setNumber(column, row, *figure, "0.0000");
}

} // namespace

void addGroups(GridDocument& page, const GridDocument& source, StatisticsGroup group,
               const StatisticsChoice& choice, const CompanyGroups& companies, const GridScheme& scheme)
{
    const GridDocument::Batch batch(page);
    GroupStatistics statistics(page, group, choice);
    // Reads source and not the page, so rows hidden or moved there don't change the sums.
    statistics.read(source, companies);
    statistics.write(companies, scheme);
}
