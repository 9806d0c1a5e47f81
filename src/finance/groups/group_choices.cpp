#include "finance/groups/group_choices.h"

#include "platform/controls/option_bar.h"
#include "platform/windows/messages.h"
#include "reports/screen_request.h"
#include "reports/windows/frm_bs_pl.h"

#include <span>

namespace {

using C = GroupChoices;
using Choice = QString GroupChoices::*;

// A list of the option bar, and what is chosen there.
struct List
{
    QString name;
    Choice choice;
    QString hint = {};
};

const List Level{"cmbcond", &C::level}, Detail{"CmbDetail", &C::detail}, Annual{"CmbAnnual", &C::annual},
    View{"CmbCommonsize", &C::view}, Period{"CmbBase", &C::period, "Comparison Year"},
    From{"cmbfrmyr", &C::from, "Select From Year"}, To{"cmbtoyr", &C::to, "Select To Year"};

// The lists that follow these, for each way to look at a group.
const struct
{
    QString detail;
    QString view;
    QList<List> lists;
} Views[] = {
    {C::Aggregated, C::Actual, {}},
    {C::Aggregated, C::CommonSize, {{"CmbBase", &C::baseRow, "Base"}}},
    {C::Aggregated,
     C::CommonCompanies,
     {{"CmbBase", &C::from, "Select From Year"}, {"CmbBase1", &C::to, "Select To Year"}}},
    {C::Comparative, C::Actual, {Period, From, To}},
    {C::Comparative, C::CommonSize, {{"CmbBase1", &C::baseRow, "Base"}, Period, From, To}},
};

QList<List> followingLists(const GroupChoices& choices)
{
    for (const auto& view : Views) {
        if (view.detail != choices.detail || view.view != choices.view)
            continue;
        QList<List> lists = view.lists;
        if (!choices.hasRange())
            lists.removeIf([](const List& list) { return list.choice == &C::from || list.choice == &C::to; });
        return lists;
    }
    return {};
}

QStringList entriesOf(Choice choice, const GroupChoices& now, const GroupLists& lists)
{
    if (choice == &C::level)
        return {C::Condensed, C::Detailed};
    if (choice == &C::detail)
        return lists.details;
    if (choice == &C::annual)
        return {C::Reported, C::Annualised};
    if (choice == &C::baseRow)
        return lists.baseRows;
    if (choice == &C::period)
        return (lists.comparesAll ? QStringList{C::All, C::Latest} : QStringList{C::Latest}) + lists.years;
    if (choice != &C::view)
        return lists.years;
    QStringList views =
        now.level == C::Detailed || lists.views.isEmpty() ? QStringList{C::Actual} : lists.views;
    if (now.isComparative())
        views.removeAll(C::CommonCompanies);
    return views;
}

QString usual(Choice choice, const GroupChoices& now, const GroupLists& lists, const QStringList& entries)
{
    constexpr int yearsCompared = 3;
    if (choice == &C::baseRow && entries.contains(lists.usualBaseRow))
        return lists.usualBaseRow;
    if (choice == &C::from && !entries.isEmpty())
        return now.isComparative() ? entries.mid(0, yearsCompared).last() : entries.last();
    return entries.value(0);
}

// What the lists offer in place of anything else.
GroupChoices settled(GroupChoices choices, const GroupLists& lists)
{
    for (const Choice choice :
         {&C::detail, &C::level, &C::annual, &C::view, &C::baseRow, &C::period, &C::from, &C::to}) {
        QString& text = choices.*choice;
        if (choice == &C::level && text.isEmpty() && choices.isComparative())
            continue;
        const QStringList entries = entriesOf(choice, choices, lists);
        const auto found = std::find_if(entries.begin(), entries.end(), [&text](const QString& entry) {
            return entry.compare(text, Qt::CaseInsensitive) == 0;
        });
        text = found == entries.end() ? usual(choice, choices, lists, entries) : *found;
    }
    return choices;
}

GroupChoices choicesIn(const TFrmBsPL& window)
{
    GroupChoices choices;
    for (const List& list : {Level, Detail, Annual, View, Period})
        choices.*list.choice = window.choice(list.name);
    for (const List& list : followingLists(choices))
        choices.*list.choice = window.choice(list.name);
    return choices;
}

void showLists(TFrmBsPL& window, const GroupChoices& choices, const GroupLists& lists)
{
    QStringList names;
    const auto show = [&](const List& list) {
        ListCombo* combo = window.list(list.name);
        combo->setEntries(entriesOf(list.choice, choices, lists));
        if (combo->selectText(choices.*list.choice))
            names << list.name;
        combo->setToolTip(list.hint);
    };
    if (lists.hasLevels)
        show(Level);
    if (lists.details.size() > 1)
        show(Detail);
    if (lists.hasAnnual)
        show(Annual);
    if (!lists.views.isEmpty())
        show(View);
    for (const List& list : followingLists(choices)) {
        if (list.choice == &C::to && !choices.isComparative()) {
            if (!window.pnlBottom->control("basecaption"))
                window.pnlBottom->addLabel("basecaption", " TO ");
            names << "basecaption";
        }
        show(list);
    }
    window.showLists(names);
}

// What the user takes decides which lists follow, and what they offer.
void follow(TFrmBsPL& window, const QString& taken, const GroupLists& lists)
{
    GroupChoices choices = choicesIn(window);
    if (taken == Level.name || taken == Detail.name || taken == View.name)
        choices.baseRow = choices.period = choices.from = choices.to = QString();
    choices = settled(choices, lists);
    if (choices.hasRange() && choices.to.toInt() < choices.from.toInt()) {
        Messages::show(taken == "CmbBase" ? "To Date must be greater than From Date."
                                          : "To Date must be greater than fromdate.");
        choices.to = lists.years.first();
    }
    showLists(window, choices, lists);
}

} // namespace

GroupChoices groupChoices(const ScreenRequest& request, const TFrmBsPL* window, const GroupLists& lists)
{
    GroupChoices choices = window ? choicesIn(*window) : GroupChoices();
    const std::pair<const char*, Choice> options[] = {
        {"level", &C::level},     {"detail", &C::detail}, {"annual", &C::annual}, {"view", &C::view},
        {"baseRow", &C::baseRow}, {"period", &C::period}, {"from", &C::from},     {"to", &C::to}};
    for (const auto& [name, choice] : options) {
        if (request.options.contains(name))
            choices.*choice = request.options.value(name).toString();
    }
    return settled(choices, lists);
}

void showGroupChoices(TFrmBsPL& window, const GroupChoices& choices, const GroupLists& lists)
{
    showLists(window, choices, lists);
    window.onChoice([&window, lists](const QString& taken) { follow(window, taken, lists); });
}
