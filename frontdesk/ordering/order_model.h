#pragma once

#include "rules/ordering/pending_order.h"

#include <QAbstractTableModel>

// The lines of the order as its list shows them.
class OrderModel : public QAbstractTableModel {
public:
    explicit OrderModel(const PendingOrder &order) : order_(order) {}

    void ShowLines(const QString &filter); // after the order or the filter has changed
    const OrderLine *Line(int row) const;  // null beyond the last
    int RowOf(int autoid) const;           // -1 when it isn't shown

    static QString WidestText(int column); // that should fit
    static int NameColumn();

    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(shown_.size()); }
    int columnCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &cell, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

private:
    const PendingOrder &order_;
    std::vector<size_t> shown_; // places in the order
};
