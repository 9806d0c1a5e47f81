#include "platform/grid/grid_sort.h"

#include "platform/text/date_format.h"
#include "platform/text/format_number.h"

#include <QCollator>
#include <QDate>

#include <algorithm>
#include <numeric>

namespace {

// Merging never relies on the comparison being an ordering: each step takes one item from one of two runs.
void mergeSort(std::vector<int>& items, const std::function<bool(int, int)>& isBefore)
{
    std::vector<int> merged(items.size());
    for (size_t width = 1; width < items.size(); width *= 2) {
        for (size_t begin = 0; begin < items.size(); begin += 2 * width) {
            const size_t middle = std::min(begin + width, items.size());
            const size_t end = std::min(begin + 2 * width, items.size());
            size_t left = begin, right = middle;
            if (right < end && !isBefore(items[right], items[right - 1]))
                right = end; // the runs are in order already
            const bool inOrder = right == end;
            for (size_t out = begin; out < end; ++out) {
                if (inOrder)
                    merged[out] = items[out];
                else if (left < middle && (right >= end || !isBefore(items[right], items[left])))
                    merged[out] = items[left++];
                else
                    merged[out] = items[right++];
            }
        }
        items.swap(merged);
    }
}

// "Nov 2009", "05-Nov-2009" and "05-Nov-2009 18:00:00", which is a day and three quarters.
std::optional<double> dayWithName(QStringView text)
{
    static const QString months = "JanFebMarAprMayJunJulAugSepOctNovDec";
    const auto isMonth = [&text](qsizetype at) {
        return text.size() >= at + 8 && months.indexOf(text.sliced(at, 3)) % 3 == 0;
    };
    if (!isMonth(0) && !isMonth(3)) // found out faster than a date is read
        return {};
    if (const auto month = parseDate(text, u"MMM yyyy"))
        return month->toJulianDay();
    constexpr int length = 11;
    constexpr double msecs = 86400000;
    const auto date = parseDate(text.left(length), u"dd-MMM-yyyy");
    const QTime time = QTime::fromString(text.mid(length + 1));
    return date ? std::optional(date->toJulianDay() + time.msecsSinceStartOfDay() / msecs) : std::nullopt;
}

// "05/11/2009" as a day; an empty text is day 0.
std::optional<double> dayOf(QStringView text)
{
    int parts[3] = {0, 0, 0}, digits[3] = {0, 0, 0}, part = 0;
    for (const QChar c : text.trimmed()) {
        if (c == u'/') {
            if (++part > 2)
                return {};
        } else if (c >= u'0' && c <= u'9' && digits[part] < 4) {
            parts[part] = parts[part] * 10 + c.unicode() - '0';
            ++digits[part];
        } else {
            return dayWithName(text.trimmed());
        }
    }
    const QDate date(parts[2], parts[1], parts[0]);
    return part == 2 && digits[2] == 4 && date.isValid() ? std::optional<double>(date.toJulianDay())
                                                         : std::nullopt;
}

const QCollator& textOrder()
{
    static const QCollator collator = [] {
        QCollator order(QLocale(QLocale::English, QLocale::UnitedStates));
        order.setCaseSensitivity(Qt::CaseSensitive);
        return order;
    }();
    return collator;
}

// What a text is to the comparison, found out once.
struct SortKey
{
    bool isEmpty;
    std::optional<double> day;
    std::optional<double> number;
    QCollatorSortKey text;

    explicit SortKey(const QString& cell)
        : isEmpty(cell.trimmed().isEmpty()), day(dayOf(cell)), number(day ? std::nullopt : cellNumber(cell)),
          text(textOrder().sortKey(day || number ? QString() : cell.trimmed()))
    {
    }
};

int compareKeys(const SortKey& a, const SortKey& b)
{
    const auto sign = [](auto x, auto y) { return x < y ? -1 : int(x > y); };
    if (a.day && (b.day || b.isEmpty))
        return sign(*a.day, b.day.value_or(0));
    if (a.isEmpty && b.day)
        return -1;
    if (a.number || b.number) {
        constexpr double noNumber = -100000000;
        return sign(a.number.value_or(noNumber), b.number.value_or(noNumber));
    }
    return a.text.compare(b.text);
}

} // namespace

void sortRows(GridDocument& grid, const RowCompare& compare, bool descending)
{
    const int first = grid.fixedRows(), end = grid.rowCount();
    std::vector<int> order;
    order.reserve(end - first);
    std::vector<int> heads; // rows that bring the following ones with them
    const auto sortUpTo = [&](int stop) {
        std::vector<int> sorted = heads;
        mergeSort(sorted, [&](int a, int b) {
            const int result = compare(a, b);
            return descending ? result > 0 : result < 0;
        });
        for (const int head : sorted) {
            const auto next = std::upper_bound(heads.begin(), heads.end(), head);
            for (int row = head; row < (next == heads.end() ? stop : *next); ++row)
                order.push_back(row);
        }
        heads.clear();
    };
    for (int row = first; row < end; ++row) {
        const bool follows = !heads.empty() && (grid.rowLevel(row) > grid.rowLevel(heads.back()) ||
                                                grid.isJoinedToRowAbove(row));
        if (!follows && grid.rowData(row).isSummary) {
            sortUpTo(row);
            order.push_back(row);
        } else if (!follows) {
            heads.push_back(row);
        }
    }
    sortUpTo(end);
    grid.reorderRows(first, order);
}

int compareCellTexts(const QString& a, const QString& b)
{
    return compareKeys(SortKey(a), SortKey(b));
}

void sortByKeys(GridDocument& grid, const QList<SortColumn>& columns)
{
    std::vector<std::vector<std::optional<SortKey>>> keys(columns.size());
    for (auto& column : keys)
        column.resize(grid.rowCount());
    const auto key = [&](qsizetype i, int row) -> const SortKey& {
        std::optional<SortKey>& known = keys[i][row];
        if (!known)
            known.emplace(grid.text(columns.at(i).column, row));
        return *known;
    };
    sortRows(grid, [&](int a, int b) {
        int order = 0;
        for (qsizetype i = 0; i < columns.size() && order == 0; ++i) {
            order = compareKeys(key(i, a), key(i, b));
            if (columns.at(i).descending)
                order = order < 0 ? 1 : -(order > 0);
        }
        return order;
    });
}

void sortByColumns(GridDocument& grid, const QList<int>& columns, bool descending)
{
    QList<SortColumn> keys;
    for (const int column : columns)
        keys << SortColumn{column, descending};
    sortByKeys(grid, keys);
}
