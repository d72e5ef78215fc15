/*
 * Holds the rows of a list and answers the table view's questions about them, role by role. Texts,
 * alignment and flags come from the Column, the text colour from a callback on the whole row.
 */
#include "ui/grid_model.h"

void GridModel::SetRows(Rows rows)
{
    // A reset makes the view drop its current cell and selection, so a caller who wants the same
    // row again must look it up with Find.
    beginResetModel();
    rows_ = std::move(rows);
    endResetModel();
}

int GridModel::Find(const QString &key) const
{
    // Goes from the top, so of duplicate keys the first wins.
    for (int row = 0; row < rowCount(); ++row)
        if (Key(row) == key) return row;
    return -1;
}

QVariant GridModel::data(const QModelIndex &cell, int role) const
{
    const Column &column = columns_[cell.column()];
    const Row &row = rows_[cell.row()];
    switch (role) {
    // A check box column gives no text, and the others no check state, or the view would draw a
    // box beside their text.
    case Qt::DisplayRole: return column.Shows<CheckBox>() ? QVariant() : column.Text(row);
    case Qt::CheckStateRole: return column.Shows<CheckBox>() ? QVariant(row.Flag(column.field) ? Qt::Checked : Qt::Unchecked) : QVariant();
    case Qt::TextAlignmentRole: return int(Qt::AlignVCenter | (column.IsNumeric() ? Qt::AlignRight : Qt::AlignLeft));
    case Qt::ForegroundRole:
        if (const QColor colour = textColour ? textColour(row) : QColor(); colour.isValid()) return colour;
        return {};
    default: return {};
    }
}

QVariant GridModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    if (orientation == Qt::Vertical) {
        // Rows count from 0, their headers from 1.
        if (role == Qt::DisplayRole) return section + 1;
        return role == Qt::TextAlignmentRole ? QVariant(Qt::AlignCenter) : QVariant();
    }
    const Column &column = columns_[section];
    if (role == Qt::DisplayRole) return column.caption;
    if (role == Qt::TextAlignmentRole) return int(Qt::AlignVCenter | (column.IsNumeric() ? Qt::AlignRight : Qt::AlignLeft));
    return {};
}
