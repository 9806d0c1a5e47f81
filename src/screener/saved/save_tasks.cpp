#include "screener/saved/save_tasks.h"

#include "core/groups/active_set.h"
#include "core/groups/peersets.h"
#include "core/session/session.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/messages.h"
#include "platform/windows/popups.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"
#include "screener/model/saved/screener_store.h"

namespace {

bool mayOverwrite(const QString& question)
{
    return Messages::show(question, {}, Messages::Warning, QMessageBox::Yes | QMessageBox::No) ==
           QMessageBox::Yes;
}

// `question`: with %1 for "Common " where it is so, %2 for the name.
bool mayOverwrite(ScreenerStore& store, StoreKind kind, const QList<SavedItem>& places,
                  const QString& question)
{
    return std::ranges::all_of(places, [&](const SavedItem& place) {
        return !store.exists(kind, place) ||
               mayOverwrite(
                   question.arg(place.owner == StoreOwner::Common ? "Common " : "", place.name.toUpper()));
    });
}

SaveTask storeTask(const QString& what, StoreKind kind, const SavedItem& proposal,
                   std::function<bool(ScreenerStore&, SaveChoice)> keep)
{
    const auto kept = [kind](StoreOwner owner) {
        QList<SavedItem> items;
        for (const ListedItem& item : ScreenerStore(*g_Connection, g_UserId).items(savedKind(kind, owner)))
            items << item;
        return items;
    };
    return {what, kind, proposal, false, false, kept, [keep = std::move(keep)](const SaveChoice& choice) {
                ScreenerStore store(*g_Connection, g_UserId);
                return keep(store, choice);
            }};
}

template <class Save>
SaveTask screenTask(const SavedItem& proposal, Save save)
{
    return storeTask("Screener", StoreKind::Screen, proposal,
                     [save](ScreenerStore& store, const SaveChoice& choice) {
                         if (!mayOverwrite(store, StoreKind::Screen, choice.places,
                                           "%1Screener '%2' is already present. Do you want to overwrite? "))
                             return false;
                         {
                             const BusyScope busy; // a result may have many rows
                             save(store, choice.places);
                         }
                         Messages::show("Screener '" + choice.places[0].name + "' is Saved Successfully");
                         return true;
                     });
}

} // namespace

SaveTask saveScreenTask(const ScreenerDefinition& screen, const SavedItem& proposal)
{
    return screenTask(proposal, [screen](ScreenerStore& store, const QList<SavedItem>& places) {
        store.saveScreen(places, screen);
    });
}

SaveTask saveOutputTask(const ScreenerSheet& sheet, const SavedItem& proposal)
{
    return screenTask(proposal, [sheet](ScreenerStore& store, const QList<SavedItem>& places) {
        store.saveOutput(places, sheet);
    });
}

SaveTask saveTemplateTask(const ScreenerSheet& sheet, bool byRows)
{
    return storeTask("Template", StoreKind::Template, {},
                     [sheet, byRows](ScreenerStore& store, const SaveChoice& choice) {
                         if (!mayOverwrite(store, StoreKind::Template, choice.places,
                                           " %1Template '%2' Already Exists. Do you want to Overwrite? "))
                             return false;
                         store.saveTemplate(choice.places, sheet, byRows);
                         Messages::show("Template '" + choice.places[0].name + "' Saved Successfully");
                         return true;
                     });
}

SaveTask saveFormulaTask(const ScreenerFormula& formula, const SavedItem& proposal)
{
    SaveTask task = storeTask(
        "Formula", StoreKind::Formula, proposal, [formula](ScreenerStore& store, SaveChoice choice) {
            const QString ending = "_Aggregate";
            ScreenerFormula kept = formula;
            kept.isMoney = choice.isMoney;
            for (SavedItem& place : choice.places) {
                if (const QString problem = formulaNameProblem(place.name); !problem.isEmpty()) {
                    Messages::show(problem, {}, Messages::Warning);
                    return false;
                }
                if (formula.aggregate && !place.name.endsWith(ending, Qt::CaseInsensitive))
                    place.name += ending;
            }
            if (!mayOverwrite(store, StoreKind::Formula, choice.places,
                              "%1Formula '%2' Already Exists. Do you want to Overwrite? "))
                return false;
            store.saveFormula(choice.places, kept);
            Messages::show("Formula '" + choice.places[0].name.toUpper() + "' is Saved Successfully");
            return true;
        });
    task.isMoney = formula.isMoney;
    return task;
}

SaveTask savePeersetTask(Desk& desk, const QList<DomainEntry>& entries, bool areGroups)
{
    PeersetCompanies members;
    for (const DomainEntry& entry : entries) {
        members.names << entry.name;
        members.codes << entry.code;
    }
    const auto ownerOf = [](StoreOwner owner) {
        return owner == StoreOwner::Common ? PeersetOwner::Common : PeersetOwner::User;
    };
    const auto kept = [ownerOf](StoreOwner owner) {
        QList<SavedItem> sets;
        for (const QString& name : peersetNames(ownerOf(owner)))
            sets << SavedItem{owner, {}, name};
        return sets;
    };
    return {
        "Peerset", std::nullopt, {}, false, !areGroups, kept, [=, &desk](const SaveChoice& choice) {
            const QString name = choice.places[0].name;
            QList<PeersetOwner> owners;
            for (const SavedItem& place : choice.places)
                owners << ownerOf(place.owner);
            bool keepOthers = false;
            const bool isNew =
                std::ranges::none_of(owners, [&](PeersetOwner owner) { return peersetExists(name, owner); });
            if (!isNew) {
                const auto answer = Dialogs::button(
                    "Overwrite / Append Peerset",
                    "PeerSet '" + name + "' Already Exists.\nDo you want to Overwrite / Append?",
                    {"Overwrite", "Append"});
                if (!answer)
                    return false;
                keepOthers = *answer == "Append";
            }
            savePeerset(name, members, keepOthers, owners, areGroups, isNew);
            if (!choice.isForWeb) {
                Messages::show("Peerset '" + name + "' Saved Successfully");
                return true;
            }
            ScreenRequest upload; // which tells of both when it is there
            upload.hChild = name;
            upload.codes = companiesOfPeerset(name, owners.first()).codes;
            desk.present(desk.run("UploadPeersetOnline", upload));
            return true;
        }};
}

namespace {

// Companies that another window has gathered, by names and codes.
ScreenResult saveCompanies(const ScreenRequest& request, Desk& desk)
{
    QList<DomainEntry> companies;
    for (int i = 0; i < request.codes.size(); ++i)
        companies << DomainEntry{request.names.value(i), request.codes[i]};
    const bool isSaved = TSave(savePeersetTask(desk, companies), dialogOwner()).exec() == QDialog::Accepted;
    if (isSaved && request.module == "ACTIVE SET")
        g_ActiveSet.setSaved();
    return ScreenResult::nothing();
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("TSave", saveCompanies); });

} // namespace
