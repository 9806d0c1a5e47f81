#pragma once

class NavTree;

// Lists the user's templates and those of all users, by folder, in the TEMPLATES group of the company tree.
void LoadTemplateNode(NavTree& tree);
