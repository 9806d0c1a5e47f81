#include "reports/list/open_list.h"

#include "platform/controls/list_combo.h"
#include "platform/controls/option_bar.h"
#include "platform/windows/guard.h"
#include "reports/list/list_grid.h"

#include <QScopeGuard>

namespace {

struct Entries
{
    QStringList texts;
    QStringList codes;
};

// The lists in the option bar, which show what the window does.
class ChoiceBar
{
public:
    ChoiceBar(GridWindow& window, const QList<ListChoice>& choices) : m_window(window), m_choices(choices) {}

    void fill(const QList<Entries>& entries, const QString& go) const
    {
        QStringList controls;
        for (int i = 0; i < m_choices.size(); ++i) {
            const QString& name = m_choices.at(i).list;
            const bool isNew = !m_window.pnlBottom->control(name);
            list(m_choices.at(i))->setEntries(entries.at(i).texts, entries.at(i).codes);
            if (isNew && go.isEmpty())
                connectGuarded(list(m_choices.at(i)), &ListCombo::chosen, m_window.pnlBottom,
                               &OptionBar::entered);
            controls << name;
        }
        select();
        if (!go.isEmpty())
            controls << go;
        m_window.pnlBottom->showControls(controls);
    }

    ScreenResult follow() const
    {
        QVariantMap chosen;
        for (const ListChoice& choice : m_choices) {
            const ListCombo* from = list(choice);
            if (!choice.prompt.isEmpty() && from->currentText() == choice.prompt)
                return ScreenResult::nothing();
            chosen.insert(choice.option, from->currentText());
            chosen.insert(codeOption(choice), from->code());
        }
        auto asBefore = qScopeGuard([this] { select(); }); // also when the database refuses
        const ScreenResult result = m_window.openAgain(chosen);
        if (result)
            asBefore.dismiss();
        return result;
    }

    static QString codeOption(const ListChoice& choice) { return choice.option + "Code"; }

private:
    ListCombo* list(const ListChoice& choice) const
    {
        return m_window.pnlBottom->get<ListCombo>(choice.list);
    }

    void select() const
    {
        const QVariantMap& shown = m_window.request().options;
        for (const ListChoice& choice : m_choices) {
            const QString code = shown.value(codeOption(choice)).toString();
            if (code.isEmpty() || !list(choice)->selectCode(code))
                list(choice)->selectText(shown.value(choice.option, choice.prompt).toString());
        }
    }

    GridWindow& m_window;
    QList<ListChoice> m_choices;
};

// What the lists offer. Where the request chooses nothing, the first entry holds.
QList<Entries> readChoices(const QList<ListChoice>& choices, ScreenRequest& request)
{
    QList<Entries> all;
    for (const ListChoice& choice : choices) {
        Entries entries{choice.entries, {}};
        if (!choice.prompt.isEmpty())
            entries.texts.prepend(choice.prompt);
        entries.codes.resize(entries.texts.size());
        if (!choice.sql.isEmpty()) {
            for (TRecordSet row = readList(choice.sql, request); !row.Eof(); row.MoveNext()) {
                entries.texts << row.FieldAsString(0).trimmed();
                entries.codes << (row.FieldCount() > 1 ? row.FieldAsString(1).trimmed() : QString());
            }
        }
        if (choice.prompt.isEmpty() && !request.options.contains(choice.option))
            request.options.insert(choice.option, entries.texts.value(0));
        const QString code = ChoiceBar::codeOption(choice);
        if (const QVariant chosen = request.options.value(choice.option);
            chosen.isValid() && !request.options.contains(code))
            request.options.insert(code, entries.codes.value(entries.texts.indexOf(chosen.toString())));
        all << entries;
    }
    return all;
}

// The field whose cells open something, at a place in the grid; null: none does there.
const ListField* linkAt(const QList<ListField>& fields, const GridDocument& grid, int column, int row)
{
    if (recordOf(grid, row) < 0 || grid.isEmpty(column, row))
        return nullptr;
    for (const ListField& field : fields) {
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
    window.setOpener(
        [&window, fields, records](int column, int row) {
            const ListField* field = linkAt(fields, window.document(), column, row);
            if (!field)
                return ScreenResult::nothing();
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
    const QList<Entries> entries = readChoices(list.choices, request);
    const TRecordSet records = readList(list.sql, request);
    if (records.RecordCount() == 0 && !list.opensEmpty)
        return nullptr;
    GridWindow& window = *open(request, desk, listGrid(list, request, records));
    followLinks(window, list.fields, records);
    if (!list.choices.isEmpty()) {
        const ChoiceBar bar(window, list.choices);
        window.setGo([bar] { return bar.follow(); }, list.go.isEmpty() ? "BtnGo" : list.go);
        bar.fill(entries, list.go);
    }
    return &window;
}

ScreenResult ListScreen::operator()(const ScreenRequest& request, Desk& desk) const
{
    GridWindow* window = openList<TfrmChild>(*this, request, desk);
    return window ? ScreenResult::window(window) : ScreenResult::noData();
}
