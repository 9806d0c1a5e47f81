#pragma once

#include "screener/model/saved/saved_kinds.h"

#include <QObject>

// Tells what shows saved items that they are others now.
class SavedChanges : public QObject
{
    Q_OBJECT

signals:
    void changed(StoreKind kind); // an item or a folder; also after the signals below
    void saved(StoreKind kind, const QList<SavedItem>& places);
    void moved(StoreKind kind, const SavedItem& item, const QString& folder);
    void removed(StoreKind kind, const SavedItem& item);
};
SavedChanges& savedChanges();
