#pragma once

#include "screener/model/saved/saved_kinds.h"
#include "screener/model/saved/screener_sheet.h"

#include <QDialog>

class TProfGrid;

struct UnsavedOutput
{
    QString caption;
    ScreenerSheet sheet;
};

// Offers results that would be lost to be saved, each under a name of its own. Rejected: the user wants to go
// on with them.
class TfrmSaveOutput : public QDialog
{
    Q_OBJECT

public:
    TfrmSaveOutput(const QList<UnsavedOutput>& outputs, QWidget* parent);

    const QMap<int, SavedItem>& saved() const { return m_saved; } // by the place of the output in the list

private:
    void save();
    bool save(int output, const QString& name);

    const QList<UnsavedOutput> m_outputs;
    TProfGrid* const saveOutputGrid;
    QMap<int, SavedItem> m_saved;
    int m_next = 0; // output to go on with, after a name was refused
};
