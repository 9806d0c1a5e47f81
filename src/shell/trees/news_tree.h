#pragma once

class NavTree;

// Fills the tree of the news archive: the latest days with news, the publications by kind with their days,
// and research.
void MakePalvoTree(NavTree& tree);
