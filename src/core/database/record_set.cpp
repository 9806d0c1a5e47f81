/*
 * Moves through a result in both directions and shows it filtered or sorted without changing or
 * copying the table. m_passing lists the table's row numbers to show, and counts only while
 * m_filtered is on; m_position is a place among the shown rows, m_row the table row that is read
 * there. Filters and sorting build a new list and hand it to applyFilter(), and the moves go
 * through moveTo(), which keeps position and row together.
 */
#include "core/database/record_set.h"

#include "core/database/database_error.h"
#include "core/database/result_table.h"

#include <QRegularExpression>

#include <algorithm>
#include <numeric>

namespace {

struct Condition
{
    QString field;
    QString comparison;
    Value value;
};

// Reads "YRC = 200903 AND RTYPE= 'Q'". A comparison without a value is kept with an empty text, which no row
// has: the value often comes from a cell of a grid.
std::vector<Condition> parseFilter(const QString& text)
{
    // \G ties each match to the end of the one before, so text that can't be read throws instead
    // of being skipped. "<=" must stand before "<", or "<=5" would be read as "<" with the value
    // "=5". Within quotes, 'A''B' means A'B.
    static const QRegularExpression comparison(
        R"(\G\s*(?:AND\s+)?["\[]?([A-Z_][A-Z0-9_$]*)["\]]?\s*(<=|>=|<>|=|<|>)\s*(?:'((?:[^']|'')*)'|([^\s']*))\s*)",
        QRegularExpression::CaseInsensitiveOption);
    std::vector<Condition> conditions;
    qsizetype end = 0;
    while (end < text.size()) {
        const QRegularExpressionMatch match = comparison.match(text, end);
        if (!match.hasMatch())
            throw DatabaseError(DatabaseError::Kind::Usage,
                                QString("The filter '%1' cannot be read").arg(text));
        const bool isQuoted = match.capturedStart(3) >= 0;
        const QString value = isQuoted ? match.captured(3).replace("''", "'") : match.captured(4);
        conditions.push_back({match.captured(1), match.captured(2), value});
        end = match.capturedEnd();
    }
    return conditions;
}

// Only the sign of the result counts. The left value, the cell, decides how to compare, since a
// filter's value comes as text: as numbers 9 is below 10, as texts it would be above.
int compareValues(const Value& left, const Value& right)
{
    const auto order = [](const auto& a, const auto& b) { return a < b ? -1 : b < a ? 1 : 0; };
    switch (left.type()) {
    case Value::Type::Integer:
    case Value::Type::Double:
        return order(left.toDouble(), right.toDouble());
    case Value::Type::Date:
    case Value::Type::Timestamp:
        return order(left.toDateTime(), right.toDateTime());
    default:
        return left.toString().trimmed().compare(right.toString().trimmed(), Qt::CaseInsensitive);
    }
}

// A Null cell passes no comparison, not even "<>". Otherwise the sign is looked for by its
// characters: 5 against 7 needs a '<', which "<", "<=" and "<>" have; 5 against 5 needs a '='.
bool holds(const Value& cell, const Condition& condition)
{
    if (cell.isNull())
        return false;
    const int order = compareValues(cell, condition.value);
    if (order == 0)
        return condition.comparison.contains('=');
    return condition.comparison.contains(order < 0 ? '<' : '>');
}

} // namespace

TRecordSet::TRecordSet(std::shared_ptr<const ResultTable> table) : FieldReader(std::move(table)), RowNo(1) {}

void TRecordSet::Close()
{
    *this = TRecordSet();
}

int TRecordSet::count() const
{
    return m_filtered ? static_cast<int>(m_passing.size()) : m_table->rowCount();
}

void TRecordSet::moveTo(int position)
{
    // The position may stand one before the first row or one past the last, while the row read
    // stays the nearest real one: with 3 rows, moveTo(5) gives position 3 and reads row 2. The
    // inner max keeps the upper bound from falling below 0 when nothing is shown.
    m_position = std::clamp(position, -1, count());
    const int readable = std::clamp(m_position, 0, std::max(count() - 1, 0));
    if (count() == 0)
        m_row = -1;
    else
        m_row = m_filtered ? m_passing[readable] : readable;
}

void TRecordSet::MoveFirst()
{
    moveTo(0);
    RowNo = 1;
}

void TRecordSet::MoveNext()
{
    moveTo(m_position + 1);
    ++RowNo;
}

void TRecordSet::MovePrevious()
{
    moveTo(m_position - 1);
    --RowNo;
}

void TRecordSet::MoveLast()
{
    moveTo(count() - 1);
    RowNo = count();
}

// Gives the distance really moved: from position 3 of 5 rows, MoveBy(10) stops at 5, past the end,
// and returns 2.
int TRecordSet::MoveBy(int distance)
{
    const int before = m_position;
    moveTo(m_position + distance);
    return m_position - before;
}

// The rows must come in ascending order, because passingPosition() halves its way through them
// until m_isSorted is set.
void TRecordSet::applyFilter(std::vector<int> rows)
{
    m_passing = std::move(rows);
    m_isSorted = false;
    SetFiltered(true);
}

int TRecordSet::passingPosition(int row) const
{
    const auto found =
        m_isSorted ? std::ranges::find(m_passing, row) : std::ranges::lower_bound(m_passing, row);
    // lower_bound gives the next higher row when the wanted one is missing: in 2, 5, 9 a search
    // for 6 finds 9, so the row itself is compared, too.
    return found != m_passing.end() && *found == row ? int(found - m_passing.begin()) : -1;
}

// Stays on the current row if it is still shown, else goes to the first. Without a filter,
// position and table row are the same number. The list is kept when switched off, so switching on
// again brings it back.
void TRecordSet::SetFiltered(bool on)
{
    const int current = m_row;
    m_filtered = on;
    if (!on) {
        moveTo(std::max(current, 0));
        return;
    }
    moveTo(std::max(passingPosition(current), 0));
}

void TRecordSet::SetFilter(const QString& text)
{
    m_filter = text;
    if (text.trimmed().isEmpty()) {
        m_passing.clear();
        SetFiltered(false);
        return;
    }
    // Equalities are looked up together by the table; the other comparisons then thin out the rows
    // found. Their columns are resolved here, once, and not again for each row.
    SqlValues equal;
    std::vector<std::pair<int, Condition>> others;
    for (const Condition& condition : parseFilter(text)) {
        if (condition.comparison == "=")
            equal.add(condition.field, condition.value);
        else
            others.push_back({FieldIndex(condition.field), condition});
    }
    std::vector<int> rows = rowsWith(equal);
    std::erase_if(rows, [&](int row) {
        return !std::all_of(others.begin(), others.end(), [&](const auto& other) {
            return holds(m_table->value(row, other.first), other.second);
        });
    });
    applyFilter(std::move(rows));
}

int TRecordSet::FilteredCount() const
{
    // With a filter text that 3 of 100 rows pass, this stays 3 after SetFiltered(false), while
    // count() gives 100.
    return m_filter.isEmpty() && !m_filtered ? m_table->rowCount() : static_cast<int>(m_passing.size());
}

std::vector<int> TRecordSet::rowsWith(const SqlValues& key) const
{
    std::vector<int> columns;
    std::vector<Value> values;
    for (const SqlValues::Named& part : key.named()) {
        columns.push_back(FieldIndex(part.name));
        values.push_back(part.value);
    }
    return m_table->rowsWith(columns, values);
}

void TRecordSet::FilterBy(const SqlValues& key)
{
    m_filter.clear();
    applyFilter(rowsWith(key));
}

// The first match that the filter shows wins, in the order of rowsWith() and not that of a sort.
// Without a match the current row stays.
bool TRecordSet::MoveTo(const SqlValues& key)
{
    for (const int row : rowsWith(key)) {
        if (!m_filtered) {
            moveTo(row);
            return true;
        }
        if (const int position = passingPosition(row); position >= 0) {
            moveTo(position);
            return true;
        }
    }
    return false;
}

void TRecordSet::SortBy(const QStringList& columns)
{
    std::vector<int> rows = m_passing;
    // Sorting needs a list, so without a filter all rows are listed, and m_filtered is on
    // afterwards. The work is done on a copy: an unknown column throws before anything shown has
    // changed.
    if (!m_filtered) {
        rows.resize(m_table->rowCount());
        std::iota(rows.begin(), rows.end(), 0);
    }
    // From the last column to the first: each sort keeps the order of rows that it doesn't tell apart.
    for (auto name = columns.crbegin(); name != columns.crend(); ++name) {
        const int column = FieldIndex(name->section(' ', 0, 0));
        const bool isText = FieldType(column) == ftString;
        const bool isDate = FieldType(column) == ftDate || FieldType(column) == ftDateTime;
        // Worked out once per row, not at each comparison, and found by table row number. A column
        // fills just one half of the pair; the other is equal everywhere and decides nothing.
        std::vector<std::pair<double, QString>> keys(m_table->rowCount());
        for (const int row : rows) {
            if (isText)
                keys[row].second = m_table->text(row, column).trimmed().toUpper();
            else
                keys[row].first =
                    isDate ? double(m_table->date(row, column).toJulianDay()) : m_table->number(row, column);
        }
        // Just " DESC" in capitals at the end turns the order round. The operands are swapped
        // instead of reversing the list, so equal rows keep their order.
        const bool isDescending = name->endsWith(" DESC");
        std::ranges::stable_sort(rows, [&keys, isDescending](int a, int b) {
            return isDescending ? keys[b] < keys[a] : keys[a] < keys[b];
        });
    }
    applyFilter(std::move(rows));
    // Set only now, because applyFilter() clears it.
    m_isSorted = true;
    MoveFirst();
}

// FieldReader's own methods don't see this renaming, as its FieldType() is not virtual; SortBy()
// relies on it to know a timestamp as a date.
FieldCategory TRecordSet::FieldType(int index) const
{
    const FieldCategory category = FieldReader::FieldType(index);
    return category == ftTimeStamp ? ftDateTime : category;
}

int TRecordSet::FieldDisplayWidth(int index) const
{
    switch (FieldType(index)) {
    case ftString:
        return m_table->info(index).length;
    case ftDateTime:
        return 18;
    default:
        return 10;
    }
}
