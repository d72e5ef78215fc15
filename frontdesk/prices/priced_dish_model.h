#pragma once

#include "rules/catalogue/market_prices.h"

#include <QAbstractTableModel>

#include <functional>

// A column over dishes with their prices. What can be edited has `edit`; it answers whether the typed text will do.
struct PricedColumn {
    enum Kind { Text, Price, Mark };
    QString caption;
    std::function<QString(const PricedDish &)> text; // of a mark: empty when it is off
    Kind kind = Text;
    std::function<bool(PricedDish &, const QString &)> edit = {};
};

// Dishes of which some are shown, and edited in place.
class PricedDishModel : public QAbstractTableModel {
public:
    PricedDishModel(std::vector<PricedDish> &dishes, std::vector<PricedColumn> columns);

    void Show(const std::function<bool(const PricedDish &)> &fits);
    std::function<bool(const PricedDish &, int column)> isMarked; // stands out

    PricedColumn::Kind KindOf(int column) const { return columns_[size_t(column)].kind; }

    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(shown_.size()); }
    int columnCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(columns_.size()); }
    Qt::ItemFlags flags(const QModelIndex &cell) const override;
    QVariant data(const QModelIndex &cell, int role) const override;
    bool setData(const QModelIndex &cell, const QVariant &value, int role) override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

private:
    std::vector<PricedDish> &dishes_;
    std::vector<PricedColumn> columns_;
    std::vector<size_t> shown_;
};
