/*
 * Keeps columns and rows for a table view and finds rows by the text of their key field. The
 * columns are fixed at construction, while SetRows replaces all rows at once, so a row number
 * holds only until the next call.
 */
#pragma once

#include "ui/grid_column.h"

#include <QAbstractTableModel>
#include <QColor>

// The rows of a Grid as its table asks for them.
class GridModel : public QAbstractTableModel {
public:
    GridModel(std::vector<Column> columns, const QByteArray &key) : columns_(std::move(columns)), key_(key) {}

    void SetRows(Rows rows);
    const Rows &GetRows() const { return rows_; }
    const std::vector<Column> &Columns() const { return columns_; }
    // The row must lie between 0 and rowCount() - 1; nothing checks it here.
    QString Key(int row) const { return rows_[row].Text(key_); }
    int Find(const QString &key) const; // -1 when no row has it

    std::function<QColor(const Row &)> textColour;

    // A valid parent is a cell, and cells of a flat table have no children.
    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(rows_.size()); }
    int columnCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(columns_.size()); }
    QVariant data(const QModelIndex &cell, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

private:
    std::vector<Column> columns_;
    QByteArray key_;
    Rows rows_;
};
