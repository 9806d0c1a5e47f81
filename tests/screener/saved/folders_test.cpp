#include "screener/model/saved/saved_folders.h"

#include "platform/controls/list_combo.h"
#include "screener/model/saved/screener_store.h"
#include "screener/saved/filed_items.h"
#include "screener/saved/folder_dialog.h"
#include "support/fakes.h"
#include "support/session_test.h"

#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>

namespace {

// Screens of the sample database: the folder "Metals and Mining" was called "Steel" once, and it holds a
// screen whose name "General" has too.
class ScreenerFolders : public SessionTest
{
protected:
    // Each on data of its own.
    void SetUp() override
    {
        session().reset();
        session() = std::make_unique<TestSession>();
    }

    const SavedKind& own = savedKind(StoreKind::Screen, StoreOwner::User);
    const SavedKind& common = savedKind(StoreKind::Screen, StoreOwner::Common);
    const SavedItem twice{StoreOwner::User, "Steel", "Sales and Profit of Two Years"};

    static QString all() // "Folder/Screen" of everybody
    {
        QString text;
        for (const char* table : {"SCREENERDETAILS", "COMMONSCREENERDETAILS"})
            text +=
                database()
                    .selectValue(QString("SELECT LIST(USERID || FOLDERNAME || QRY_NAME) FROM %1").arg(table))
                    .toString();
        return text;
    }
    static QStringList names(const SavedKind& kind)
    {
        QStringList names;
        for (const SavedFolder& folder : SavedFolders(database(), "ANALYST").of(kind))
            names << folder.name;
        return names;
    }
};

TEST_F(ScreenerFolders, ItemsAreMovedByThoseWhoMay)
{
    SavedFolders folders(database(), "ANALYST");
    ScreenerStore(database(), "ANALYST").saveScreen({{StoreOwner::Common, "General", "Mine"}}, {});
    const SavedItem mine{StoreOwner::Common, "General", "Mine"};
    const SavedItem others{StoreOwner::Common, "General", "Growing Companies"};
    const SavedItem supplied{StoreOwner::Supplied, "General", "Large and Profitable"};
    const std::tuple<const SavedKind&, SavedItem, const char*, bool> moves[] = {
        {own, twice, "General", false}, // which has one of that name
        {own, twice, "Ideas", true},
        {own, {StoreOwner::User, "Ideas", twice.name}, "Nowhere", false},
        {common, mine, "Team", false}, // somebody else's folder
        {common, others, "Shared Views", false},
        {common, mine, "Shared Views", true},
        {common, {StoreOwner::Common, "Shared Views", "Mine"}, "General", false},
        {savedKind(StoreKind::Screen, StoreOwner::Supplied), supplied, "Valuation", false}};
    for (const auto& [kind, item, folder, isMoved] : moves) {
        const QString before = all();
        EXPECT_EQ(folders.move(kind, item, folder), isMoved) << item.name.toStdString() << " to " << folder;
        EXPECT_EQ(all() != before, isMoved) << item.name.toStdString() << " to " << folder;
    }
}

TEST_F(ScreenerFolders, ThatAreGoneLeaveTheirItemsToGeneral)
{
    ScreenerStore store(database(), "ANALYST");
    const SavedItem lost{StoreOwner::User, "General", "Lost"};
    store.saveScreen({lost}, {});
    for (const char* folder : {"'Gone'", "NULL"}) {
        database().execute(
            QString("UPDATE SCREENERDETAILS SET FOLDERNAME = %1 WHERE QRY_NAME = 'Lost'").arg(folder));
        const QList<ListedItem> items = filedItems(own).first().items;
        const auto found = std::ranges::find(items, lost.name, &ListedItem::name);
        ASSERT_TRUE(found != items.end()) << folder;
        EXPECT_TRUE(store.savedSheet(StoreKind::Screen, *found)) << folder;
        store.saveScreen({lost}, {});
        EXPECT_EQ(all().count("Lost"), 1) << folder;
    }
}

TEST_F(ScreenerFolders, AreAddedRenamedAndRemovedInTheirDialog)
{
    auto* dialog = new FolderDialog(nullptr);
    const auto run = [&](const char* task, const char* folder, const char* name,
                         const QList<Messages::Button>& answers = {}) {
        const FakeMessages messages(answers);
        dialog->findChild<QRadioButton*>(task)->click();
        dialog->findChild<QLineEdit*>(qstrcmp(task, "RbtnAdd") == 0 ? "EdtFolder" : "EdtNewName")
            ->setText(name);
        dialog->findChild<ListCombo*>("CbFolder")->selectText(folder);
        dialog->findChild<QPushButton*>("AddRem")->click();
        return messages.texts().last();
    };
    EXPECT_EQ(run("RbtnAdd", "", "New"), "Any of the Entry is missing.") << "no kind";
    auto* kinds = dialog->findChild<ListCombo*>("CbTree");
    kinds->selectText("User Screener");
    EXPECT_EQ(run("RbtnAdd", "", "gENERAL"), "Any of the Entry is missing.");
    for (const char* taken : {"metals and mining", "steel", "Over the Years"})
        EXPECT_EQ(run("RbtnAdd", "", taken), "This Folder is already exist.") << taken;
    EXPECT_EQ(run("RbtnAdd", "", "Banks"), "The Folder is added successfully.");
    EXPECT_EQ(run("RbtnRename", "Banks", "Ideas"), "This Folder is already exist.");
    EXPECT_EQ(run("RbtnRename", "Banks", "Lenders"), "Folder is Renamed Successfully.");
    EXPECT_EQ(names(own), QStringList({"General", "Ideas", "Lenders", "Metals and Mining", "Results"}));

    const QString before = all();
    EXPECT_TRUE(run("RbtnRemove", "Metals and Mining", "", {QMessageBox::Ok, QMessageBox::Ok})
                    .contains("'Sales and Profit of Two Years'"));
    EXPECT_EQ(all(), before);
    EXPECT_TRUE(names(own).contains("Metals and Mining"));
    ScreenerStore(database(), "ANALYST").remove(StoreKind::Screen, {StoreOwner::User, "General", twice.name});
    EXPECT_EQ(run("RbtnRemove", "Metals and Mining", "", {QMessageBox::Ok, QMessageBox::Ok}),
              "Folder 'Metals and Mining' Deleted");
    EXPECT_EQ(SavedFolders(database(), "ANALYST").idOf(own, "Metals and Mining"), "General")
        << "where a colleague who still sees it saves into";
    EXPECT_TRUE(ScreenerStore(database(), "ANALYST")
                    .exists(StoreKind::Screen, {StoreOwner::User, "General", twice.name}));

    dialog->findChild<ListCombo*>("CbFolder")->selectText("Lenders");
    SavedFolders(database(), "ANALYST").add({&own}, "Abroad"); // by another window
    EXPECT_TRUE(dialog->findChild<ListCombo*>("CbFolder")->texts().contains("Abroad"));
    EXPECT_EQ(dialog->findChild<ListCombo*>("CbFolder")->currentText(), "Lenders");

    dialog->propose(common, "Shared Views");
    EXPECT_EQ(kinds->currentText(), "Common Screener");
    EXPECT_EQ(dialog->findChild<ListCombo*>("CbFolder")->currentText(), "Shared Views");
    run("RbtnRename", "Team", "Mine now");
    EXPECT_EQ(names(common), QStringList({"General", "Shared Views", "Team"})) << "it is the administrator's";
    delete dialog;
}

} // namespace
