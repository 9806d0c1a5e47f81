#pragma once

#include "workspace/found_list.h"

class TRecordSet;

GridDocument foundNotes(TRecordSet notes); // keys are the ids of the notes

// Looks for a text in the subjects and texts of all notes.
class TfrmMynotesSearch : public SearchWindow
{
    Q_OBJECT

public:
    TfrmMynotesSearch(QWidget* owner, QAction* button);
};
