#pragma once

#include "platform/controls/list_combo.h"
#include "platform/controls/nav_tree.h"
#include "platform/controls/option_bar.h"
#include "reports/navigation/company_group.h"
#include "reports/navigation/node_info.h"
#include "reports/navigation/screen_router.h"
#include "reports/navigation/tree_loader.h"
#include "reports/navigation/two_level_tree.h"
#include "reports/windows/grid_window.h"
#include "support/routing_desk.h"

// What the nodes of a tree ask for, of no company yet: those whose screens are there.
inline QList<ScreenRequest> screensOfTree(const Desk& desk, const NavTree& tree)
{
    QList<ScreenRequest> requests;
    for (const QTreeWidgetItem* node : tree.nodes()) {
        const ScreenRequest request = requestOf(node);
        if (!isFolder(node) && hasScreen(request, desk.screens()))
            requests << request;
    }
    return requests;
}

// Of commodities and sectors.
inline QList<ScreenRequest> screensOfSectors(const Desk& desk)
{
    NavTree tree;
    makeTPCTree(tree, "COMMODITY & SECTOR", "SECTOR");
    return screensOfTree(desk, tree);
}

// Of transfer pricing, for companies that the user has ticked to compare them.
inline QList<ScreenRequest> screensOfTransferPricing(const Desk& desk)
{
    NavTree tree;
    makeTPCTree(tree, "TRANSFER PRICER", "TP");
    QList<ScreenRequest> requests = screensOfTree(desk, tree);
    for (ScreenRequest& request : requests) {
        request.codes = {"6", "83"};
        request.names = {"Company 6", "Company 83"};
    }
    return requests;
}

// Those of the system's own tree.
inline QList<ScreenRequest> screensOfTree(const Desk& desk)
{
    NavTree tree;
    MakeTree("System", tree);
    return screensOfTree(desk, tree);
}

// Opens one of them for an entry that the company list then stands on.
inline ScreenResult openFor(const Selection& entry, ScreenRequest request, RoutingDesk& desk)
{
    desk.selected = request.entry = entry;
    request.code = entry.code;
    request.coName = entry.name;
    return desk.open(request);
}

// The company, or its industry or house where the node is about those. Other groups have one with figures.
inline Selection entryFor(const ScreenRequest& request, const Selection& company)
{
    for (const Selection& group : {Selection{"PEERSET", "Capital Goods", "Capital Goods"},
                                   {"COMMODITY", "STL", "Steel"},
                                   {"SECTOR", "2", "Metals & Mining"}}) {
        if (request.module == group.module)
            return group;
    }
    const bool isGroup = request.module == "INDUSTRY" || request.module == "HOUSE";
    return isGroup ? groupOfCompany(request.module, company.code) : company;
}

// What the user does in a window: nothing, or he clicks "Go", having chosen an entry of a list below the
// report.
struct View
{
    bool isAfterGo = false;
    QString list = {};
    int entry = 0;
};

inline QList<View> viewsOf(const ReportWindow& window)
{
    constexpr int most = 7; // years and products are alike
    QList<View> views{{}, {true}};
    for (const ListCombo* list : window.findChildren<ListCombo*>()) {
        for (int entry = 0; list->isVisibleTo(&window) && entry < std::min(list->count(), most); ++entry) {
            if (entry != list->currentIndex())
                views << View{true, list->objectName(), entry};
        }
    }
    return views;
}

inline void show(ReportWindow& window, const View& view)
{
    auto* shown = dynamic_cast<GridWindow*>(&window);
    auto* list = window.findChild<ListCombo*>(view.list);
    if (!shown || !view.isAfterGo)
        return;
    if (!view.list.isEmpty() && list) {
        list->setCurrentIndex(view.entry);
        emit list->chosen(view.entry);
    }
    emit shown->pnlBottom->entered();
}
