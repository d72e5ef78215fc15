/*
 * Shows a vector of things as a table whose columns are described by small functions. The widget
 * owns a Qt model that keeps only a reference to the vector, so the vector must outlive the list,
 * and ShowItems must follow each change made from outside. Painting goes through data to a
 * column's text function; typing and ticking go through setData to its type function, the only way
 * back to the owner's things.
 */
#pragma once

#include "frontdesk/settlement/item_view.h"

#include <QAbstractTableModel>
#include <QColor>

#include <algorithm>
#include <vector>

// How a list shows one of its things, and what happens when the operator types there.
template <class Item> struct ItemColumn {
    enum Kind { Text, Wide, Number, Tick }; // one column is wide

    QString caption;
    Kind kind;
    std::function<QString(const Item &item)> text; // of a tick: empty when it isn't set
    // Left empty where nothing can be typed. A tick gets "1" when it is set and an empty string
    // when it is cleared.
    std::function<void(size_t row, const QString &typed)> type;
    QColor colour;
};

// Things in memory, one row each. They belong to somebody else, who says when they have changed.
template <class Item> class ItemList : public ItemView {
public:
    using Columns = std::vector<ItemColumn<Item>>;
    ItemList(const std::vector<Item> &items, Columns columns) : model_(items, std::move(columns))
    {
        // Only the first column of each kind counts. A list without ticks passes NoColumn, but
        // there has to be a Wide column, as Attach uses its number unchecked.
        Attach(&model_, model_.Find(Columns::value_type::Wide), model_.Find(Columns::value_type::Tick));
    }
    // Members are destroyed before the QTableView base, which would otherwise be left with a dead
    // model.
    ~ItemList() override { setModel(nullptr); } // the model goes first

    void SetTextColour(std::function<QColor(const Item &)> colour) { model_.rowColour = std::move(colour); }
    void ShowItems() // the same row stays chosen
    {
        // Read before the reset, which clears the current row. With row 4 chosen and three rows
        // left, the clamp gives row 2; with none chosen, -1 becomes row 0. The reset itself
        // doesn't signal a change of row, so for an empty list onChosen is called directly.
        const int row = Chosen();
        model_.Reload();
        if (model_.rowCount() > 0) Choose(std::clamp(row, 0, model_.rowCount() - 1));
        else if (onChosen) onChosen();
    }

private:
    class Model : public QAbstractTableModel {
    public:
        Model(const std::vector<Item> &items, Columns columns) : items_(items), columns_(std::move(columns)) {}

        std::function<QColor(const Item &)> rowColour;

        void Reload()
        {
            // There is nothing to load: the reset makes the view ask again for the row count and
            // the texts.
            beginResetModel();
            endResetModel();
        }
        int Find(typename ItemColumn<Item>::Kind kind) const
        {
            const auto found = std::ranges::find(columns_, kind, &ItemColumn<Item>::kind);
            return found == columns_.end() ? int(NoColumn) : int(found - columns_.begin());
        }

        int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(items_.size()); }
        int columnCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(columns_.size()); }

        QVariant data(const QModelIndex &cell, int role) const override
        {
            const Item &item = items_[size_t(cell.row())];
            const auto &column = columns_[size_t(cell.column())];
            const bool isTick = column.kind == ItemColumn<Item>::Tick;
            switch (role) {
            case Qt::DisplayRole:
            case Qt::EditRole: return isTick ? QVariant() : column.text(item);
            case Qt::CheckStateRole: return isTick ? QVariant(column.text(item).isEmpty() ? Qt::Unchecked : Qt::Checked) : QVariant();
            case Qt::TextAlignmentRole: return Alignment(column);
            case Qt::ForegroundRole:
                // The row's colour goes before the column's; an invalid colour means there is
                // none.
                if (const QColor colour = rowColour ? rowColour(item) : QColor(); colour.isValid()) return colour;
                return column.colour.isValid() ? QVariant(column.colour) : QVariant();
            default: return {};
            }
        }
        bool setData(const QModelIndex &cell, const QVariant &value, int role) override
        {
            const QString typed = role == Qt::CheckStateRole ? (value.toInt() == Qt::Checked ? "1" : "") : value.toString();
            // Called without a test for an empty function: flags lets only columns with one be
            // edited, but Toggle comes here directly, so a Tick column must have one.
            columns_[size_t(cell.column())].type(size_t(cell.row()), typed);
            // The whole row is redrawn, as one typed value can change what its other columns show.
            emit dataChanged(index(cell.row(), 0), index(cell.row(), columnCount() - 1));
            return true;
        }
        Qt::ItemFlags flags(const QModelIndex &cell) const override
        {
            const auto &column = columns_[size_t(cell.column())];
            // Ticks are neither editable nor checkable for Qt; ItemView turns them itself, so one
            // click can't count twice.
            const bool isTyped = column.type && column.kind != ItemColumn<Item>::Tick;
            return Qt::ItemIsEnabled | Qt::ItemIsSelectable | (isTyped ? Qt::ItemIsEditable : Qt::NoItemFlags);
        }
        QVariant headerData(int section, Qt::Orientation orientation, int role) const override
        {
            if (orientation == Qt::Vertical) return {};
            const auto &column = columns_[size_t(section)];
            if (role == Qt::DisplayRole) return column.caption;
            return role == Qt::TextAlignmentRole ? QVariant(Alignment(column)) : QVariant();
        }

    private:
        static int Alignment(const ItemColumn<Item> &column)
        {
            return int(Qt::AlignVCenter | (column.kind == ItemColumn<Item>::Number ? Qt::AlignRight : Qt::AlignLeft));
        }

        const std::vector<Item> &items_;
        const Columns columns_;
    };

    Model model_;
};
