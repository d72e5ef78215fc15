#include "ui/lists/grid_model.h"

void GridModel::SetRows(Rows rows)
{
    beginResetModel();
    all_ = std::move(rows);
    ShowFitting();
    endResetModel();
}

void GridModel::SetFilter(std::function<bool(const Row &)> fits)
{
    beginResetModel();
    fits_ = std::move(fits);
    ShowFitting();
    endResetModel();
}

void GridModel::ShowFitting()
{
    shown_.clear();
    places_.clear();
    for (size_t place = 0; place < all_.size(); ++place) {
        if (fits_ && !fits_(all_[place])) continue;
        shown_.push_back(all_[place]);
        places_.push_back(place);
    }
}

void GridModel::Replace(int row, Row with)
{
    all_[places_[row]] = with;
    shown_[row] = std::move(with);
    emit dataChanged(index(row, 0), index(row, columnCount() - 1));
}

void GridModel::Remove(int row)
{
    all_.erase(all_.begin() + qsizetype(places_[row]));
    SetRows(std::move(all_));
}

int GridModel::Find(const QString &key) const
{
    for (int row = 0; row < rowCount(); ++row)
        if (Key(row) == key) return row;
    return -1;
}

QVariant GridModel::data(const QModelIndex &cell, int role) const
{
    const Column &column = columns_[cell.column()];
    const Row &row = shown_[cell.row()];
    switch (role) {
    case Qt::DisplayRole: return column.Shows<CheckBox>() ? QVariant() : column.Text(row);
    case Qt::CheckStateRole: return column.Shows<CheckBox>() ? QVariant(row.Flag(column.field) ? Qt::Checked : Qt::Unchecked) : QVariant();
    case Qt::TextAlignmentRole: return int(Qt::AlignVCenter | (column.IsNumeric() ? Qt::AlignRight : Qt::AlignLeft));
    case Qt::ForegroundRole:
        if (const auto colour = columnColours.find(column.field); colour != columnColours.end()) return colour->second;
        if (const QColor colour = textColour ? textColour(row) : QColor(); colour.isValid()) return colour;
        return {};
    default: return {};
    }
}

bool GridModel::setData(const QModelIndex &cell, const QVariant &typed, int role)
{
    const auto amount = role == Qt::CheckStateRole ? Money::Whole(typed.toInt() == Qt::Checked) : Money::Parse(typed.toString());
    if (amount) Replace(cell.row(), columns_[cell.column()].retyped(shown_[cell.row()], *amount));
    return amount.has_value();
}

Qt::ItemFlags GridModel::flags(const QModelIndex &cell) const
{
    const Qt::ItemFlags flags = QAbstractTableModel::flags(cell);
    if (!cell.isValid() || !columns_[cell.column()].retyped) return flags;
    return flags | (columns_[cell.column()].Shows<CheckBox>() ? Qt::ItemIsUserCheckable : Qt::ItemIsEditable);
}

QVariant GridModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    if (orientation == Qt::Vertical) {
        if (role == Qt::DisplayRole) return section + 1;
        return role == Qt::TextAlignmentRole ? QVariant(Qt::AlignCenter) : QVariant();
    }
    const Column &column = columns_[section];
    if (role == Qt::DisplayRole) return column.caption;
    if (role == Qt::TextAlignmentRole) return int(Qt::AlignVCenter | (column.IsNumeric() ? Qt::AlignRight : Qt::AlignLeft));
    return {};
}
