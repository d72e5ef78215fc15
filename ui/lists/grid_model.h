#pragma once

#include "ui/lists/grid_column.h"

#include <QAbstractTableModel>
#include <QColor>

#include <map>

// The rows of a Grid as its table asks for them.
class GridModel : public QAbstractTableModel {
public:
    GridModel(std::vector<Column> columns, const QByteArray &key) : columns_(std::move(columns)), key_(key) {}

    void SetRows(Rows rows);
    void SetFilter(std::function<bool(const Row &)> fits);
    const Rows &GetRows() const { return shown_; }
    const Rows &AllRows() const { return all_; }
    const std::vector<Column> &Columns() const { return columns_; }
    QString Key(int row) const { return shown_[row].Text(key_); }
    int Find(const QString &key) const; // -1 when no row has it

    void Replace(int row, Row with);
    void Remove(int row);

    std::function<QColor(const Row &)> textColour;
    std::map<QByteArray, QColor> columnColours; // by field; they go before the row's

    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(shown_.size()); }
    int columnCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(columns_.size()); }
    QVariant data(const QModelIndex &cell, int role) const override;
    bool setData(const QModelIndex &cell, const QVariant &typed, int role) override;
    Qt::ItemFlags flags(const QModelIndex &cell) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

private:
    void ShowFitting();

    std::vector<Column> columns_;
    QByteArray key_;
    Rows all_, shown_;
    std::vector<size_t> places_; // of the rows shown among all
    std::function<bool(const Row &)> fits_;
};
