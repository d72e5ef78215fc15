/*
 * Shows tables as painted tiles in an icon list and reports the one that is clicked or pressed
 * with Space or Enter. Items and tables_ run in the same order, so one row number serves both.
 * After onPressed the tile is painted anew, because isPicked_ may then give another answer.
 */
#include "frontdesk/tables/free_tables.h"

#include "ui/commands.h"

#include <QKeyEvent>
#include <QPainter>

namespace {

constexpr QSize tile(96, 74);
constexpr int frame = 4; // shows which table the keys work on

} // namespace

FreeTables::FreeTables(const Settings &printer, std::function<bool(const QString &)> isPicked) : texts_(TileTexts::Read(printer)), isPicked_(std::move(isPicked))
{
    setViewMode(IconMode);
    setMovement(Static);
    setResizeMode(Adjust);
    setUniformItemSizes(true);
    setIconSize(tile);
    // Cells of 106 by 84 around items of 104 by 82, which leaves a small gap between neighbouring
    // frames.
    setGridSize(tile + QSize(2 * frame + 2, 2 * frame + 2));
    connect(this, &QListWidget::itemClicked, this, [this](QListWidgetItem *item) { Press(row(item)); });
}

void FreeTables::SetTables(std::vector<TTableInfo> tables)
{
    tables_ = std::move(tables);
    clear();
    for (const TTableInfo &table : tables_) {
        auto *item = new QListWidgetItem(Picture(table), {}, this);
        item->setSizeHint(tile + QSize(2 * frame, 2 * frame));
        item->setToolTip(table.name);
    }
    setCurrentRow(0);
}

void FreeTables::Press(int row)
{
    // In an empty list currentRow() is -1, so a key does nothing.
    if (row < 0 || !onPressed) return;
    RunCommand([this, row] {
        // onPressed gets a reference into tables_, and the row is used again afterwards, so it
        // must not call SetTables.
        onPressed(tables_[size_t(row)]);
        item(row)->setIcon(Picture(tables_[size_t(row)]));
    });
}

void FreeTables::keyPressEvent(QKeyEvent *event)
{
    const int key = event->key();
    if (key == Qt::Key_Space || key == Qt::Key_Return || key == Qt::Key_Enter) Press(currentRow());
    else QListWidget::keyPressEvent(event);
}

QIcon FreeTables::Picture(const TTableInfo &table) const
{
    const qreal scale = devicePixelRatioF();
    // Made in device pixels: at a scale of 1.5 the tile is 144 by 111. With the ratio set,
    // painting still uses 96 by 74 and stays sharp.
    QPixmap picture(tile * scale);
    picture.setDevicePixelRatio(scale);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setFont(font());
    PaintTableTile(painter, QRect({}, tile), table, isPicked_(table.code) ? TileMark::Chosen : TileMark::Plain, texts_);
    QIcon icon;
    for (const QIcon::Mode mode : {QIcon::Normal, QIcon::Selected}) icon.addPixmap(picture, mode); // not tinted under the cursor
    return icon;
}
