/*
 * Turns a ListScreen into a window: settles the choices, reads the records, lays them out as a
 * grid and makes cells with an opener react to clicks. The choices come first, since readChoices()
 * writes defaults into the request with which the records are then read. openList() takes the
 * request by value, so the caller's own stays as it was.
 */
#include "reports/list/open_list.h"

#include "reports/list/chained_choices.h"
#include "reports/list/list_grid.h"

namespace {

// What the lists offer. Where the request chooses nothing, the first entry holds.
QList<ChainedChoice> readChoices(const QList<ListChoice>& choices, ScreenRequest& request)
{
    QList<ChainedChoice> all;
    for (const ListChoice& choice : choices) {
        const QStringList first =
            choice.prompt.isEmpty() ? choice.entries : QStringList(choice.prompt) + choice.entries;
        const ChoiceEntries entries =
            ChoiceEntries::from(choice.sql.isEmpty() ? TRecordSet() : readList(choice.sql, request), first);
        // The default enters the request before the next choice is read, so the SQL of a later
        // choice can already build on it.
        if (choice.prompt.isEmpty() && !request.options.contains(choice.option))
            request.options.insert(choice.option, entries.texts.value(0));
        const QString code = choice.option + "Code";
        // With the texts A and B, the codes 1 and 2 and "product" set to B, "productCode" becomes
        // 2. A code that the request brings along is kept.
        if (const QVariant chosen = request.options.value(choice.option);
            chosen.isValid() && !request.options.contains(code))
            request.options.insert(code, entries.codes.value(entries.texts.indexOf(chosen.toString())));
        all << ChainedChoice{.list = choice.list,
                             .option = choice.option,
                             .prompt = choice.prompt,
                             .entries = entries.always()};
    }
    return all;
}

// The field whose cells open something, at a place in the grid; null: none does there.
const ListField* linkAt(const QList<ListField>& fields, const GridDocument& grid, int column, int row)
{
    if (recordOf(grid, row) < 0 || grid.isEmpty(column, row))
        return nullptr;
    for (const ListField& field : fields) {
        // Columns are matched by name; of two fields with openers on the same column, the first
        // answers.
        if (field.open && field.column == grid.colData(column).field)
            return &field;
    }
    return nullptr;
}

void followLinks(GridWindow& window, const QList<ListField>& fields, const TRecordSet& records)
{
    const bool hasLinks =
        std::any_of(fields.begin(), fields.end(), [](const ListField& field) { return bool(field.open); });
    if (!hasLinks)
        return;
    // Fields and records are captured by value, because clicks come long after this call has
    // returned.
    window.setOpener(
        [&window, fields, records](int column, int row) {
            const ListField* field = linkAt(fields, window.document(), column, row);
            if (!field)
                return ScreenResult::nothing();
            // A copy is moved, so the captured records stay untouched. Place 2 is the third
            // record: two steps on from the first.
            TRecordSet record = records;
            record.MoveFirst();
            record.MoveBy(recordOf(window.document(), row));
            return field->open(window, record);
        },
        [&window, fields](int column, int row) {
            return linkAt(fields, window.document(), column, row) != nullptr;
        });
}

} // namespace

GridWindow* openList(const ListScreen& list, ScreenRequest request, Desk& desk, OpenGrid open)
{
    const QList<ChainedChoice> choices = readChoices(list.choices, request);
    const TRecordSet records = readList(list, request);
    // Decided before open() is called, so an empty list leaves no window behind.
    if (records.RecordCount() == 0 && !list.opensEmpty)
        return nullptr;
    GridWindow& window = *open(request, desk, listGrid(list, request, records));
    followLinks(window, list.fields, records);
    if (!choices.isEmpty())
        showChoices(window, choices, list.go);
    return &window;
}

ScreenResult ListScreen::operator()(const ScreenRequest& request, Desk& desk) const
{
    GridWindow* window = openList<TfrmChild>(*this, request, desk);
    return window ? ScreenResult::window(window) : ScreenResult::noData();
}
