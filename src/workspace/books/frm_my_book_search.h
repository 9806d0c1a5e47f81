#pragma once

#include "workspace/found_list.h"

// Looks for a text in the names and remarks of the pages in My Books; the keys are their paths.
class TfrmMyBookSearch : public SearchWindow
{
    Q_OBJECT

public:
    TfrmMyBookSearch(QWidget* owner, QAction* button);
};
