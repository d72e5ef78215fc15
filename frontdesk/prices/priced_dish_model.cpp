/*
 * Lets a view show and edit a chosen part of a list of dishes that belongs to the caller. Show
 * stores the places of the dishes that fit, and a row leads through them to its dish, so edits
 * land in the caller's list. Places aren't checked later: Show must run again after dishes are
 * added or removed.
 */
#include "frontdesk/prices/priced_dish_model.h"

#include "ui/theme/palette.h"

PricedDishModel::PricedDishModel(std::vector<PricedDish> &dishes, std::vector<PricedColumn> columns)
    : dishes_(dishes), columns_(std::move(columns))
{
}

void PricedDishModel::Show(const std::function<bool(const PricedDish &)> &fits)
{
    beginResetModel();
    shown_.clear();
    // If dishes 0 and 3 fit, row 1 edits dish 3. The test isn't repeated after an edit, so a dish
    // that no longer fits stays until the next Show.
    for (size_t place = 0; place < dishes_.size(); ++place)
        if (fits(dishes_[place])) shown_.push_back(place);
    endResetModel();
}

Qt::ItemFlags PricedDishModel::flags(const QModelIndex &cell) const
{
    if (!cell.isValid()) return Qt::NoItemFlags;
    const PricedColumn &column = columns_[size_t(cell.column())];
    const Qt::ItemFlags read = Qt::ItemIsEnabled | Qt::ItemIsSelectable;
    if (!column.edit) return read;
    // A mark is ticked directly in its cell; anything else opens an editor.
    return read | (column.kind == PricedColumn::Mark ? Qt::ItemIsUserCheckable : Qt::ItemIsEditable);
}

QVariant PricedDishModel::data(const QModelIndex &cell, int role) const
{
    const PricedDish &dish = dishes_[shown_[size_t(cell.row())]];
    const PricedColumn &column = columns_[size_t(cell.column())];
    const bool mark = column.kind == PricedColumn::Mark;
    switch (role) {
    case Qt::DisplayRole:
    case Qt::EditRole: return mark ? QVariant() : column.text(dish);
    // Any text at all counts as a tick, and an empty one as none.
    case Qt::CheckStateRole: return mark ? QVariant(column.text(dish).isEmpty() ? Qt::Unchecked : Qt::Checked) : QVariant();
    case Qt::TextAlignmentRole: return int(Qt::AlignVCenter | (column.kind == PricedColumn::Price ? Qt::AlignRight : Qt::AlignLeft));
    case Qt::BackgroundRole: return isMarked && isMarked(dish, cell.column()) ? QVariant(Colour::Tiles[1].tint) : QVariant();
    default: return {};
    }
}

bool PricedDishModel::setData(const QModelIndex &cell, const QVariant &value, int role)
{
    const PricedColumn &column = columns_[size_t(cell.column())];
    // A tick reaches the column's edit function as "1" or an empty text, and typing without its
    // outer spaces, so " 12.5 " arrives as "12.5".
    const QString typed = role == Qt::CheckStateRole ? (value.toInt() == Qt::Checked ? "1" : "") : value.toString().trimmed();
    // A column without an edit function, or one whose function returns false, refuses the value,
    // and views aren't told of a change.
    if (!column.edit || !column.edit(dishes_[shown_[size_t(cell.row())]], typed)) return false;
    emit dataChanged(index(cell.row(), 0), index(cell.row(), columnCount() - 1)); // the row may stand out now
    return true;
}

QVariant PricedDishModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    if (orientation != Qt::Horizontal) return {};
    if (role == Qt::DisplayRole) return columns_[size_t(section)].caption;
    const bool price = KindOf(section) == PricedColumn::Price;
    return role == Qt::TextAlignmentRole ? QVariant(int(Qt::AlignVCenter | (price ? Qt::AlignRight : Qt::AlignLeft))) : QVariant();
}
