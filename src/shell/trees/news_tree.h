#pragma once

#include "reports/screen_request.h"

class NavTree;
class QTreeWidgetItem;

// Fills the tree of the news archive: the latest days with news, the publications by kind with their days,
// and research.
void MakePalvoTree(NavTree& tree);

// What one of its days, weeks or kinds of research asks of the archive.
ScreenRequest newsRequest(const QTreeWidgetItem* node);
