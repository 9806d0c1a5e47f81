#pragma once

#include "core/database/record_set.h"

#include <QAbstractTableModel>

// A result for a table view: dates read "31 Mar 2009", numbers with decimals "0.00", long texts are cut.
class ResultModel : public QAbstractTableModel
{
    Q_OBJECT
public:
    using QAbstractTableModel::QAbstractTableModel;

    void show(const TRecordSet& rows);

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role = Qt::DisplayRole) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role = Qt::DisplayRole) const override;

private:
    TRecordSet m_rows;
};
