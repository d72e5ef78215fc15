/*
 * Gives the list its look and decides what keys and clicks do. Attach has to supply the model
 * before the view is shown, since painting asks it for its row count without a test for null. From
 * then on a move to another row reaches onChosen, Enter and a double click reach onEnter, and
 * ticking goes through Toggle into the model's setData.
 */
#include "frontdesk/settlement/item_view.h"

#include "frontdesk/tables/empty_text.h"
#include "ui/commands.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QStyledItemDelegate>

namespace {

class BoldWhenChosen : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;
    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override
    {
        QStyleOptionViewItem chosen = option; // so that it fits then, too
        // The base class calls initStyleOption while measuring, so this state makes it measure the
        // bold font and the columns don't cut off a chosen row.
        chosen.state |= QStyle::State_Selected;
        return QStyledItemDelegate::sizeHint(chosen, index);
    }

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const override
    {
        QStyledItemDelegate::initStyleOption(option, index);
        option->font.setBold(option->state & QStyle::State_Selected);
    }
};

} // namespace

ItemView::ItemView()
{
    setItemDelegate(new BoldWhenChosen(this));
    setSelectionBehavior(SelectRows);
    setSelectionMode(SingleSelection);
    setEditTriggers(AnyKeyPressed | DoubleClicked | SelectedClicked);
    setAlternatingRowColors(true);
    setShowGrid(false);
    setWordWrap(false);
    setTabKeyNavigation(false);
    setHorizontalScrollMode(ScrollPerPixel);
    verticalHeader()->hide();
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setDefaultSectionSize(32);
    horizontalHeader()->setHighlightSections(false);
    connect(this, &QTableView::clicked, this, [this](const QModelIndex &cell) {
        // Without a tick column tickColumn_ is -1, which no clicked cell matches.
        if (cell.column() == tickColumn_) Toggle(cell.row());
    });
    connect(this, &QTableView::doubleClicked, this, [this] {
        if (onEnter) RunCommand(std::function(onEnter)); // a copy: the action may close the window
    });
}

void ItemView::Attach(QAbstractItemModel *items, int wideColumn, int tickColumn)
{
    setModel(items);
    tickColumn_ = tickColumn;
    horizontalHeader()->setSectionResizeMode(QHeaderView::ResizeToContents);
    // Must follow the general mode above, which would overwrite it.
    horizontalHeader()->setSectionResizeMode(wideColumn, QHeaderView::Stretch);
    // setModel has just made a new selection model, so this connection can't be made any earlier.
    connect(selectionModel(), &QItemSelectionModel::currentRowChanged, this, [this] {
        if (onChosen) onChosen();
    });
}

void ItemView::Toggle(int row)
{
    const QModelIndex cell = model()->index(row, tickColumn_);
    const bool ticked = cell.data(Qt::CheckStateRole).toInt() == Qt::Checked;
    model()->setData(cell, ticked ? Qt::Unchecked : Qt::Checked, Qt::CheckStateRole);
}

void ItemView::keyPressEvent(QKeyEvent *event)
{
    const bool enter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    const bool ticks = tickColumn_ != NoColumn && (event->key() == Qt::Key_Space || enter);
    // With no row chosen or a cell editor open, keys stay with the table, so Enter during typing
    // doesn't start the list's action. Otherwise onEnter goes before ticking.
    if (Chosen() < 0 || state() == EditingState) QTableView::keyPressEvent(event);
    else if (enter && onEnter) RunCommand(std::function(onEnter));
    else if (ticks) Toggle(Chosen());
    else QTableView::keyPressEvent(event);
}

void ItemView::paintEvent(QPaintEvent *event)
{
    QTableView::paintEvent(event);
    if (model()->rowCount() == 0 && !emptyText_.isEmpty()) PaintEmptyText(*viewport(), emptyText_);
}
