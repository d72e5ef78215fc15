#pragma once

#include "chipwriter/card_batch.h"

#include <QAbstractListModel>

// The rows of a batch for a list on the screen; there may be a million.
class BatchRows : public QAbstractListModel {
public:
    explicit BatchRows(const CardBatch &batch) : batch_(batch) {}

    void ShowAll(); // another series
    void ShowChange(int row) { emit dataChanged(index(row), index(row)); }

    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : shown_; }
    QVariant data(const QModelIndex &index, int role) const override;

private:
    const CardBatch &batch_;
    int shown_ = 0;
};
