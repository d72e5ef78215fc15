/*
 * Shows a PricedDishModel and lets its cells be edited in place. The delegate chooses the editor
 * by the kind of column and paints the model's background mark, while the view decides which keys
 * and clicks open an editor. The model stays the caller's and must outlive the list.
 */
#include "frontdesk/prices/priced_dish_list.h"

#include "ui/forms/money_edit.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>
#include <QStyledItemDelegate>

namespace {

class CellEditor : public QStyledItemDelegate {
public:
    CellEditor(const PricedDishModel &dishes, QObject *parent) : QStyledItemDelegate(parent), dishes_(dishes) {}

    QWidget *createEditor(QWidget *list, const QStyleOptionViewItem &option, const QModelIndex &cell) const override
    {
        // Other columns get Qt's usual editor for their value.
        if (dishes_.KindOf(cell.column()) != PricedColumn::Price) return QStyledItemDelegate::createEditor(list, option, cell);
        auto *price = new MoneyEdit;
        price->setParent(list);
        return price;
    }

    void paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &cell) const override
    {
        const QVariant mark = cell.data(Qt::BackgroundRole); // the style sheet knows nothing of it
        // Comes before the base class, which draws the text on top; the other way round the colour
        // would cover it.
        if (mark.isValid()) painter->fillRect(option.rect, mark.value<QColor>());
        QStyledItemDelegate::paint(painter, option, cell);
    }

private:
    const PricedDishModel &dishes_;
};

} // namespace

PricedDishList::PricedDishList(PricedDishModel &dishes, int widestColumn) : widest_(widestColumn)
{
    setModel(&dishes);
    setItemDelegate(new CellEditor(dishes, this));
    setSelectionMode(SingleSelection);
    setEditTriggers(AnyKeyPressed | SelectedClicked | DoubleClicked);
    setAlternatingRowColors(true);
    setShowGrid(false);
    setWordWrap(false);
    // Tab leaves the table and goes on to the next field.
    setTabKeyNavigation(false);
    verticalHeader()->hide();
    verticalHeader()->setDefaultSectionSize(34);
}

void PricedDishList::TakeTyped()
{
    // Taking the focus from the open editor makes the delegate store its value and close it. Call
    // this before the prices are read.
    if (state() == EditingState) setFocus();
}

void PricedDishList::showEvent(QShowEvent *event)
{
    QTableView::showEvent(event);
    // A spontaneous event comes from the window system, as when a minimised window returns; widths
    // somebody has set by then are kept.
    if (event->spontaneous()) return;
    resizeColumnsToContents();
    horizontalHeader()->setSectionResizeMode(widest_, QHeaderView::Stretch);
}

// Enter opens a cell, as a click does; the one that ends typing comes by here, too.
void PricedDishList::keyPressEvent(QKeyEvent *event)
{
    const bool enter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    const Qt::ItemFlags cell = model()->flags(currentIndex());
    // With no current cell the flags are empty, and Enter goes to the base class. The check of the
    // state keeps Enter from opening an editor that is already open.
    if (enter && state() != EditingState && cell & Qt::ItemIsEditable) edit(currentIndex());
    else QTableView::keyPressEvent(event);
}
