#include "finance/groups/group_choices.h"

namespace {

using C = GroupChoices;

ChoiceEntries views(const GroupOffer& offer, const GroupChoices& before)
{
    QStringList views = before.level == C::Detailed ? QStringList{C::Actual} : offer.views;
    if (before.isComparative())
        views.removeAll(C::CommonCompanies);
    return {offer.views.isEmpty() ? QStringList() : views};
}

ChoiceEntries baseRows(const GroupOffer& offer, const GroupChoices& before)
{
    return {.texts = before.isCommonSize() ? offer.baseRows : QStringList(), .chosen = offer.usualBaseRow};
}

ChoiceEntries periods(const GroupOffer& offer, const GroupChoices& before)
{
    if (!before.isComparative())
        return {};
    return {(offer.comparesAll ? QStringList{C::All, C::Latest} : QStringList{C::Latest}) + offer.years};
}

ChoiceEntries firstYears(const GroupOffer& offer, const GroupChoices& before)
{
    constexpr int yearsCompared = 3;
    const int oldest = int(offer.years.size()) - 1;
    if (!before.hasRange())
        return {};
    return {.texts = offer.years,
            .chosen = before.isComparative() ? std::min(yearsCompared - 1, oldest) : oldest};
}

ChoiceEntries lastYears(const GroupOffer& offer, const GroupChoices& before)
{
    QStringList years = before.hasRange() ? offer.years : QStringList();
    years.removeIf([&before](const QString& year) { return year.toInt() < before.from; });
    return {years};
}

} // namespace

GroupChoices::GroupChoices(const QVariantMap& options)
    : level(options.value("level").toString()), detail(options.value("detail").toString()),
      annual(options.value("annual").toString()), view(options.value("view", Actual).toString()),
      baseRow(options.value("baseRow").toString()), period(options.value("period").toString()),
      from(options.value("from").toInt()), to(options.value("to").toInt())
{
    if (view.isEmpty())
        view = Actual;
}

QList<ChainedChoice> groupLists(const GroupOffer& offer)
{
    using Entries = ChoiceEntries (*)(const GroupOffer&, const GroupChoices&);
    const auto list = [&offer](const char* name, const char* option, Entries entries, const char* hint = "") {
        return ChainedChoice{.list = name,
                             .option = option,
                             .hint = hint,
                             .entries = [offer, entries](const QVariantMap& before) {
                                 return entries(offer, GroupChoices(before));
                             }};
    };
    QList<ChainedChoice> lists{
        list("cmbcond", "level",
             [](const GroupOffer& offer, const GroupChoices& now) -> ChoiceEntries {
                 const bool isHidden = !offer.hasLevels || (now.isComparative() && now.level.isEmpty());
                 return {isHidden ? QStringList() : QStringList{C::Condensed, C::Detailed}};
             }),
        list("CmbDetail", "detail",
             [](const GroupOffer& offer, const GroupChoices&) { return ChoiceEntries{offer.details}; }),
        list("CmbAnnual", "annual",
             [](const GroupOffer& offer, const GroupChoices&) -> ChoiceEntries {
                 return {offer.hasAnnual ? QStringList{C::Reported, C::Annualised} : QStringList()};
             }),
        list("CmbCommonsize", "view", views),
        list("CmbBase1", "baseRow", baseRows, "Base"),
        list("CmbBase", "period", periods, "Comparison Year"),
        list("cmbfrmyr", "from", firstYears, "Select From Year"),
        list("cmbtoyr", "to", lastYears, "Select To Year"),
    };
    lists.last().label = "TO";
    lists.last().isTime = lists[lists.size() - 2].isTime = true;
    return lists;
}
