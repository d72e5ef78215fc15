/*
 * Draws a grid's cells and makes the field that opens over one when it is edited. A field is
 * filled as it is made and keeps that first value as a property, so that TypedIn can later tell a
 * real change from none. Enter and a pick from a choice both end in Finish, which hands the value
 * over and then closes the field. For painting, the base class draws the cell with what
 * initStyleOption prepared, and paint adds frame, arrow or tick on top.
 */
#include "ui/lists/cell_delegate.h"

#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/shown_text.h"
#include "ui/lists/grid_model.h"
#include "ui/theme/palette.h"

#include <QAbstractItemView>
#include <QHelpEvent>
#include <QPainter>
#include <QTimer>
#include <QToolTip>

namespace {

constexpr const char *beganWith = "beganWith";
constexpr int textMargins = 6;
constexpr qreal inTwoLines = 10; // points

// Read the same way at the start and at the end of typing, so the two can be compared. Whatever is
// no ChoiceEdit is cast to QLineEdit unchecked, so MakeEditor may return nothing else.
QString ValueOf(const QWidget &editor)
{
    if (const auto *choice = dynamic_cast<const ChoiceEdit *>(&editor)) return choice->Value();
    return static_cast<const QLineEdit &>(editor).text().trimmed();
}

void PaintPlainTick(QPainter &painter, const QRect &cell)
{
    // In a cell with left 0 and centre 15 the stroke runs from (12, 16) down to (16, 20) and up to
    // (23, 11).
    const QPointF start(cell.left() + 12, cell.center().y() + 1);
    painter.setPen(QPen(Colour::Text, 1.8, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPolyline(QPolygonF({start, start + QPointF(4, 4), start + QPointF(11, -5)}));
}

void PaintArrow(QPainter &painter, const QRect &cell)
{
    const QPointF tip(cell.right() - 14, cell.center().y() + 3);
    painter.setPen(QPen(Colour::Text, 1.4));
    painter.drawPolyline(QPolygonF({tip + QPointF(-4, -4), tip, tip + QPointF(4, -4)}));
}

void PaintFrame(QPainter &painter, const QRect &cell, const QPen &pen)
{
    painter.setPen(pen);
    // The half pixels let a pen one pixel wide fill whole pixels instead of smearing over two.
    painter.drawRoundedRect(QRectF(cell).adjusted(2.5, 3.5, -2.5, -3.5), 3, 3);
}

} // namespace

CellDelegate::CellDelegate(const GridModel &model, QAbstractItemView &view)
    : QStyledItemDelegate(&view), model_(model), view_(view)
{
}

std::optional<QString> CellDelegate::TypedIn(const QWidget &editor)
{
    const QString value = ValueOf(editor);
    // "12" typed over as "12 " gives nothing, as blanks are trimmed, but a field that was emptied
    // gives an empty text: that is a change.
    return value == editor.property(beganWith).toString() ? std::nullopt : std::optional(value);
}

// It begins with all that the field holds, which may be more than the list shows: 0.875, not 0.88.
QWidget *CellDelegate::MakeEditor(const QModelIndex &cell) const
{
    const Column &column = model_.Columns()[cell.column()];
    const Row &row = model_.GetRows()[cell.row()];
    const bool isStored = row.Has(column.field);
    if (column.options) return new ChoiceEdit(column.options(row), row.Text(column.field));
    if (column.rewritten) return new TextEdit(isStored ? row.Text(column.field) : column.Text(row));

    const Money value = isStored ? row.Amount(column.field) : Money();
    NumberField *number = nullptr;
    if (column.Shows<Number>()) number = new NumberEdit(value.Shortest().toInt());
    else number = new MoneyEdit(value, column.Shows<Amount>() ? 2 : 0);
    number->SetMinus(column.takesMinus ? NumberField::Minus::Allowed : NumberField::Minus::RefusedOnSaving);
    // The number fields are made with a value, so a missing one would stand there as zero.
    // Emptied, the field begins with nothing, and a typed 0 counts as a change.
    if (!isStored || row.Text(column.field).isEmpty()) number->clear();
    return number;
}

QWidget *CellDelegate::createEditor(QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &cell) const
{
    QWidget *editor = MakeEditor(cell);
    editor->setParent(parent);
    // Asked of the finished field, not of the row, so that the field's own way of writing a number
    // isn't taken for typing.
    editor->setProperty(beganWith, ValueOf(*editor));
    if (auto *choice = qobject_cast<QComboBox *>(editor)) {
        auto *self = const_cast<CellDelegate *>(this);
        connect(choice, &QComboBox::activated, self, [=] { self->Finish(choice); });
        // Waits for the event loop, since the view places the field only after this method
        // returns. With the field as context, nothing happens if it is gone by then.
        QTimer::singleShot(0, choice, &QComboBox::showPopup);
    }
    return editor;
}

void CellDelegate::updateEditorGeometry(QWidget *editor, const QStyleOptionViewItem &option, const QModelIndex &) const
{
    editor->setGeometry(option.rect);
}

void CellDelegate::Finish(QWidget *editor)
{
    // The order matters: the view reads the value out of the field, which closing gives up.
    emit commitData(editor);
    emit closeEditor(editor);
}

// Enter ends the typing, and does nothing else.
bool CellDelegate::eventFilter(QObject *editor, QEvent *event)
{
    if (!IsEnterPress(*event)) return QStyledItemDelegate::eventFilter(editor, event);
    Finish(static_cast<QWidget *>(editor));
    return true;
}

void CellDelegate::initStyleOption(QStyleOptionViewItem *option, const QModelIndex &cell) const
{
    QStyledItemDelegate::initStyleOption(option, cell);
    // The base class calls this for painting and for sizeHint alike, so the fonts set here also
    // count when helpEvent asks whether a text is cut.
    if (model_.isCurrentBold && cell.row() == view_.currentIndex().row()) option->font.setBold(true);
    const bool wraps = option->features & QStyleOptionViewItem::WrapText;
    if (wraps && option->fontMetrics.horizontalAdvance(option->text) > option->rect.width() - textMargins)
        option->font.setPointSizeF(inTwoLines); // so that it stands apart from the next row
    if (!model_.CanChange(cell)) option->features &= ~QStyleOptionViewItem::HasCheckIndicator;
}

void CellDelegate::paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &cell) const
{
    const QVariant ground = cell.data(Qt::BackgroundRole); // the style sheet knows nothing of it
    QStyleOptionViewItem shown = option;
    if (ground.isValid() && !(option.state & QStyle::State_Selected)) {
        painter->fillRect(option.rect, ground.value<QColor>());
        // Otherwise the shade of every second row could cover the colour just filled in.
        shown.features &= ~QStyleOptionViewItem::Alternate;
    }
    QStyledItemDelegate::paint(painter, shown, cell);

    const Column &column = model_.Columns()[cell.column()];
    const bool isBox = column.Shows<CheckBox>(), canChange = model_.CanChange(cell);
    const bool hasFocus = view_.hasFocus() && view_.currentIndex() == cell;
    // The view uses one painter for many cells, so pen and smoothing must not leak into the next.
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    if (isBox && !canChange && cell.data(Qt::CheckStateRole) == Qt::Checked) PaintPlainTick(*painter, option.rect);
    if (!isBox && canChange) PaintFrame(*painter, option.rect, hasFocus ? QPen(Colour::Text, 2) : QPen(Colour::Edge));
    if (column.options && canChange) PaintArrow(*painter, option.rect);
    painter->restore();
}

// A text that is cut is told whole. Elsewhere the list has its own tip.
bool CellDelegate::helpEvent(QHelpEvent *event, QAbstractItemView *view, const QStyleOptionViewItem &option,
                             const QModelIndex &cell)
{
    if (event->type() != QEvent::ToolTip || !cell.isValid() || sizeHint(option, cell).width() <= option.rect.width())
        return QStyledItemDelegate::helpEvent(event, view, option, cell);
    // Given the cell's rectangle, the tip goes away once the mouse leaves it.
    QToolTip::showText(event->globalPos(), PlainTip(cell.data().toString()), view, option.rect);
    return true;
}
