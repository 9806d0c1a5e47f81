#pragma once

#include "screener/model/saved/screener_store.h"

#include <QDialog>

class QRadioButton;

// Shows what a saved screen or template holds, and asks what is to be done with it.
class ApplyDialog : public QDialog
{
    Q_OBJECT

public:
    ApplyDialog(const SavedKind& kind, const ListedItem& item, QWidget* parent);

    enum Choice { WithOutput, WithoutOutput, Delete };
    Choice choice() const;

private:
    QRadioButton* const m_withOutput;
    QRadioButton* const m_withoutOutput;
    QRadioButton* const m_delete;
};
