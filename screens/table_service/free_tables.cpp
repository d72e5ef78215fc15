/*
 * Shows tables as wrapping tiles and reports a press on one through onPressed. A list row and its
 * index in tables_ are the same number, on which painting and Press both rely, so SetTables fills
 * the two together. Whether a table is picked isn't stored here: isPicked_ is asked at each
 * painting, and Press repaints once the callback is done.
 */
#include "screens/table_service/free_tables.h"

#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/lists/empty_text.h"
#include "ui/theme/palette.h"

#include <QKeyEvent>
#include <QPainter>
#include <QStyledItemDelegate>

namespace {

constexpr int frame = 4; // around the table that the keys work on

} // namespace

class FreeTables::Tile : public QStyledItemDelegate {
public:
    explicit Tile(FreeTables &list) : QStyledItemDelegate(&list), list_(list) {}

    QSize sizeHint(const QStyleOptionViewItem &, const QModelIndex &) const override
    {
        // The frame counts on both sides: a tile of 100 by 80 takes 108 by 88.
        return tableTileSize + 2 * QSize(frame, frame);
    }

    void paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const override
    {
        const TTableInfo &table = list_.tables_[size_t(index.row())];
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        // Painted before the tile, which covers its middle and leaves a ring three pixels wide.
        if (list_.hasFocus() && index.row() == list_.currentRow()) {
            painter->setPen(Qt::NoPen);
            painter->setBrush(Colour::Focus);
            painter->drawRoundedRect(option.rect.adjusted(1, 1, -1, -1), 8, 8);
        }
        const QRect place(option.rect.topLeft() + QPoint(frame, frame), tableTileSize);
        PaintTableTile(*painter, place, table, list_.isPicked_(table.code) ? TileMark::Chosen : TileMark::Plain,
                       list_.texts_);
        painter->restore();
    }

private:
    FreeTables &list_;
};

FreeTables::FreeTables(const Settings &printer, std::function<bool(const QString &)> isPicked)
    : texts_(TileTexts::Read(printer)), isPicked_(std::move(isPicked))
{
    // The view doesn't take ownership of a delegate; it is the parent passed to Tile that deletes
    // it.
    setItemDelegate(new Tile(*this));
    setFlow(LeftToRight);
    setWrapping(true);
    setResizeMode(Adjust);
    setUniformItemSizes(true);
    connect(this, &QListWidget::itemClicked, this, [this](QListWidgetItem *item) { Press(row(item)); });
}

void FreeTables::SetTables(std::vector<TTableInfo> tables)
{
    clear();
    tables_ = std::move(tables);
    for (const TTableInfo &table : tables_) addItem(table.name);
    // In an empty list this selects nothing and currentRow() stays -1.
    setCurrentRow(0);
}

void FreeTables::Press(int row)
{
    // Space and Enter still arrive when the list is empty and then bring row -1, which must not
    // reach tables_.
    if (row < 0 || !onPressed) return;
    RunCommand([this, row] { onPressed(tables_[size_t(row)]); });
    viewport()->update();
}

void FreeTables::keyPressEvent(QKeyEvent *event)
{
    const int key = event->key();
    if (key == Qt::Key_Space || IsEnter(key)) Press(currentRow());
    else QListWidget::keyPressEvent(event);
}

void FreeTables::paintEvent(QPaintEvent *event)
{
    QListWidget::paintEvent(event);
    if (count() == 0) PaintEmptyText(*viewport(), "这个区域没有空闲的餐台");
}
