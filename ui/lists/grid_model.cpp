/*
 * Holds the rows of a list twice: as they were set, and those that fit the filter, with the place
 * of each shown row among all. Edits go through that place into both copies and are then
 * signalled, while new rows or a new filter reset the model. Cells changed by the operator pass
 * through the column's own function, which returns the new row or throws; only then is the row
 * stored and `changed` called. Ticks are a field of the rows themselves, written by the model, and
 * carried over when rows come without it.
 */
#include "ui/lists/grid_model.h"

#include "core/error.h"
#include "core/made_row.h"
#include "ui/forms/number_field.h"
#include "ui/theme/palette.h"

#include <QSet>

// An error while a window is painted would end that window, with all that is unsaved in it.
static QString TextToPaint(const Column &column, const Row &row)
{
    try {
        return column.Text(row);
    } catch (const Error &) {
        return "###";
    }
}

GridModel::GridModel(std::vector<Column> columns, const QByteArray &key) : columns_(std::move(columns)), key_(key)
{
    // Connected before a view or footer can connect, so the old texts are gone by the time those
    // hear of the change and ask again.
    const auto forget = [this] { footerTexts_.clear(); };
    connect(this, &QAbstractItemModel::modelReset, this, forget);
    connect(this, &QAbstractItemModel::dataChanged, this, forget);
}

const QStringList &GridModel::FooterTexts() const
{
    if (footerTexts_.isEmpty())
        for (const Column &column : columns_) footerTexts_ << column.FooterText(shown_);
    return footerTexts_;
}

// Rows that bring the tick field keep their own value. Others take over the tick of the old row
// with the same key; a key that is new here begins unticked.
void GridModel::KeepTicks(Rows &rows) const
{
    QSet<QString> ticked;
    for (const Row &row : all_)
        if (row.Has(ticking->field) && row.Flag(ticking->field)) ticked << row.Text(key_);
    for (Row &row : rows)
        if (!row.Has(ticking->field)) row = ChangedRow(row, {{ticking->field, ticked.contains(row.Text(key_))}});
}

void GridModel::SetRows(Rows rows)
{
    // Must come before `all_` is replaced, since the old ticks are read from there.
    if (ticking) KeepTicks(rows);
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

// Keeps `shown_` and `places_` in step: if the second of three rows doesn't fit, `shown_` has two
// rows and `places_` is 0, 2. It sends no signal, so callers put it between beginResetModel and
// endResetModel.
void GridModel::ShowFitting()
{
    shown_.clear();
    places_.clear();
    for (size_t place = 0; place < all_.size(); ++place) {
        if (!Fits(all_[place])) continue;
        shown_.push_back(all_[place]);
        places_.push_back(place);
    }
}

// A new row without the tick field takes the tick of the row it replaces, so an edit doesn't
// untick it.
void GridModel::Store(size_t place, Row with)
{
    if (ticking && !with.Has(ticking->field))
        with = ChangedRow(with, {{ticking->field, all_[place].Flag(ticking->field)}});
    all_[place] = std::move(with);
}

void GridModel::Replace(int row, Row with)
{
    // The filter isn't asked again: the row stays in its line until the next reset, even if it no
    // longer fits, and indexes to it stay valid.
    Store(places_[row], std::move(with));
    shown_[row] = all_[places_[row]];
    emit dataChanged(index(row, 0), index(row, columnCount() - 1));
}

void GridModel::ReplaceSame(Row with)
{
    const QString key = with.Text(key_);
    if (const int row = Find(key); row >= 0) return Replace(row, std::move(with));
    const auto hidden = std::ranges::find(all_, key, [this](const Row &row) { return row.Text(key_); });
    // No signal here: a hidden row is neither painted nor counted in the footers.
    if (hidden != all_.end()) Store(size_t(hidden - all_.begin()), std::move(with));
}

void GridModel::Remove(int row)
{
    // A copy, because SetRows still reads the ticks from `all_`.
    Rows rest = all_;
    rest.erase(rest.begin() + qsizetype(places_[row]));
    SetRows(std::move(rest));
}

QString GridModel::Key(int row) const
{
    if (!key_.isEmpty()) return shown_[row].Text(key_);
    return shown_[row].Has("id") ? shown_[row].Text("id") : QString();
}

int GridModel::Find(const QString &key) const
{
    for (int row = 0; row < rowCount(); ++row)
        if (Key(row) == key) return row;
    return -1;
}

static QFont BoldFont()
{
    QFont font;
    font.setBold(true);
    return font;
}

QVariant GridModel::data(const QModelIndex &cell, int role) const
{
    if (!cell.isValid()) return {}; // "copy" asks in an empty list, too
    const Column &column = columns_[cell.column()];
    const Row &row = shown_[cell.row()];
    switch (role) {
    // A box gives no text, or "是" or "否" would stand beside it. The text is for print and export.
    case Qt::DisplayRole: return column.Shows<CheckBox>() ? QVariant() : TextToPaint(column, row);
    case Qt::CheckStateRole:
        return column.Shows<CheckBox>() ? QVariant(row.Flag(column.field) ? Qt::Checked : Qt::Unchecked) : QVariant();
    case Qt::TextAlignmentRole: return int(Qt::AlignVCenter | (column.StandsRight() ? Qt::AlignRight : Qt::AlignLeft));
    case Qt::FontRole: return column.isBold ? QVariant(BoldFont()) : QVariant();
    case Qt::BackgroundRole:
        if (const QColor colour = groundColour ? groundColour(row, column.field) : QColor(); colour.isValid())
            return colour;
        return {};
    // The first that applies wins: the column's colour, then the one from `textColour`, then the
    // paler caption colour for a zero that can't be changed here. IsNumeric() is asked first so
    // that no text is read as an amount.
    case Qt::ForegroundRole:
        if (const auto colour = columnColours.find(column.field); colour != columnColours.end()) return colour->second;
        if (const QColor colour = textColour ? textColour(row, column.field) : QColor(); colour.isValid())
            return colour;
        if (column.IsNumeric() && !CanChange(cell) && row.Amount(column.field) == Money{}) return Colour::Caption;
        return {};
    default: return {};
    }
}

bool GridModel::CanChange(const QModelIndex &cell) const
{
    const Column &column = columns_[cell.column()];
    const Row &row = shown_[cell.row()];
    // For a tick `may` alone decides; the column's `retyped` and `isLocked` aren't asked.
    if (IsTick(column)) return !ticking->may || ticking->may(row);
    return (column.retyped || column.rewritten || column.picked) && !(column.isLocked && column.isLocked(row));
}

// The function gets a copy of the row and the cell is a persistent index, because the function may
// set other rows meanwhile. A reset makes the index invalid, and the result is then dropped. If
// the function throws, nothing is stored and `changed` isn't called.
void GridModel::Change(const QPersistentModelIndex &cell, const std::function<Row(const Row &)> &change)
{
    Row row = change(Row(shown_[cell.row()]));
    if (cell.isValid()) Replace(cell.row(), std::move(row)); // else whoever made the change has set all rows anew
    if (changed) changed();
}

void GridModel::Retype(const QModelIndex &cell, const QString &typed)
{
    const Column &column = columns_[cell.column()];
    // `rewritten` goes before `retyped` and gets the text as typed. Without it the text must be a
    // number: anything else leaves the row as it was, with no error.
    if (column.rewritten) return Change(cell, [&](const Row &row) { return column.rewritten(row, typed); });
    const auto number = Money::Parse(typed);
    if (!number) return;
    if (*number < Money() && !column.takesMinus) throw Error(NumberField::noMinus);
    Change(cell, [&](const Row &row) { return column.retyped(row, *number); });
}

void GridModel::Pick(const QModelIndex &cell, const QString &firstLetter)
{
    const Column &column = columns_[cell.column()];
    Change(cell, [&](const Row &row) { return column.picked(row, firstLetter); });
}

void GridModel::TurnOver(const QModelIndex &box)
{
    const Column &column = columns_[box.column()];
    const bool ticked = !shown_[box.row()].Flag(column.field);
    // A plain box belongs to its column, which gets 1 or 0 and returns the row. A tick is written
    // by the model itself.
    if (!IsTick(column)) return Change(box, [&](const Row &row) { return column.retyped(row, Money::Whole(ticked)); });
    // A copy of its own, still good if `ticking->changed` sets new rows.
    const Row row = ChangedRow(shown_[box.row()], {{column.field, ticked}});
    Replace(box.row(), row);
    if (ticking->changed) ticking->changed(row, ticked);
    if (changed) changed();
}

// Works in two passes: first the ticks of hidden and shown rows are stored, then the listeners
// hear of those that turned. So a listener finds the list complete, and may set other rows, since
// `turned` holds copies. With ticks 1, 0, 0 and a wish for 1, 1, 0, the second row alone is
// reported.
void GridModel::SetTicks(const std::function<bool(const Row &)> &isTicked)
{
    Rows turned;
    for (Row &row : all_) {
        const bool ticked = isTicked(row);
        if (ticked == row.Flag(ticking->field) || (ticking->may && !ticking->may(row))) continue;
        row = ChangedRow(row, {{ticking->field, ticked}});
        turned.push_back(row);
    }
    // `shown_` holds copies, which would still have the old ticks.
    for (size_t row = 0; row < shown_.size(); ++row) shown_[row] = all_[places_[row]];
    if (!shown_.empty()) emit dataChanged(index(0, 0), index(rowCount() - 1, columnCount() - 1));
    if (ticking->changed)
        for (const Row &row : turned) ticking->changed(row, row.Flag(ticking->field));
    if (changed && !turned.empty()) changed();
}

QModelIndex GridModel::TickOf(int row) const
{
    const auto column = std::ranges::find_if(columns_, [this](const Column &one) { return IsTick(one); });
    // Without a tick column this asks for the column after the last, for which index() gives an
    // invalid one.
    const QModelIndex tick = index(row, int(column - columns_.begin()));
    return tick.isValid() && CanChange(tick) ? tick : QModelIndex();
}

QModelIndex GridModel::BoxNear(const QModelIndex &cell) const
{
    const auto isBox = [this](const QModelIndex &one) {
        return columns_[one.column()].Shows<CheckBox>() && CanChange(one);
    };
    if (isBox(cell)) return cell;
    // Where rows have ticks, no other box stands in for one that can't be changed.
    if (ticking) return TickOf(cell.row());
    for (int column = 0; column < columnCount(); ++column)
        if (isBox(cell.siblingAtColumn(column))) return cell.siblingAtColumn(column);
    return {};
}

Qt::ItemFlags GridModel::flags(const QModelIndex &cell) const
{
    // Boxes aren't editable in Qt's sense although they can change: the view turns them over at a
    // press and would otherwise open a field. Elsewhere it takes this flag as the sign that a cell
    // can be typed in.
    const bool isTyped = cell.isValid() && !columns_[cell.column()].Shows<CheckBox>() && CanChange(cell);
    return QAbstractTableModel::flags(cell).setFlag(Qt::ItemIsEditable, isTyped);
}

QVariant GridModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    if (orientation == Qt::Vertical) {
        if (role == Qt::DisplayRole) return section + 1;
        // The chosen row is dark all over; its number still tells what kind it is.
        if (role == Qt::ForegroundRole)
            if (const QColor colour = textColour ? textColour(shown_[section], {}) : QColor(); colour.isValid())
                return QBrush(colour);
        return role == Qt::TextAlignmentRole ? QVariant(Qt::AlignCenter) : QVariant();
    }
    const Column &column = columns_[section];
    if (role == Qt::DisplayRole) return column.caption;
    if (role == Qt::TextAlignmentRole)
        return int(Qt::AlignVCenter | (column.StandsRight() ? Qt::AlignRight : Qt::AlignLeft));
    return {};
}

void GridModel::SetCaption(int column, const QString &caption)
{
    columns_[column].caption = caption;
    emit headerDataChanged(Qt::Horizontal, column, column);
}
