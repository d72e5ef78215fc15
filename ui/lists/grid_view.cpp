/*
 * Shows the model as a table and turns presses and keys into changes of its cells. A press turns a
 * box over, while a click, Enter or a letter opens a cell for typing, in a window of its own or,
 * on a touch screen, in a box. Text typed in a cell goes in two steps: commitData keeps it, and
 * closeEditor gives it to the model once the field is closed. Column widths are measured once and
 * then fitted to the viewport, until one is resized by hand.
 */
#include "ui/lists/grid_view.h"

#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/lists/band_header.h"
#include "ui/lists/cell_delegate.h"
#include "ui/lists/column_widths.h"
#include "ui/lists/empty_text.h"
#include "ui/touch/touch_screen.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QScopedValueRollback>

namespace {

constexpr int heightOfRows = 32;

// On a touch screen an amount is typed in a box with a keypad, not in its cell.
void AskAmount(GridModel &model, const QPersistentModelIndex &cell)
{
    const Column &column = model.Columns()[cell.column()];
    Money amount = Money::Parse(cell.data().toString()).value_or(Money{});
    if (InputMoneyBox(column.caption + "：", "输入信息", amount) == InputResult::Changed && cell.isValid())
        model.Retype(cell, amount.Shortest());
}

} // namespace

GridView::GridView(GridModel &model) : model_(model)
{
    setModel(&model);
    setItemDelegate(new CellDelegate(model, *this));
    setSelectionBehavior(SelectRows);
    setSelectionMode(SingleSelection);
    // Qt opens no field by itself; Open alone decides when and how.
    setEditTriggers(NoEditTriggers);
    setAlternatingRowColors(true);
    setShowGrid(false);
    setWordWrap(false);
    setTextElideMode(Qt::ElideMiddle); // names that begin alike differ at their end
    setTabKeyNavigation(false);
    setHorizontalScrollMode(ScrollPerPixel);
    verticalHeader()->hide();
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setDefaultSectionSize(heightOfRows);
    if (std::ranges::any_of(model.Columns(), [](const Column &column) { return !column.band.isEmpty(); }))
        setHorizontalHeader(new BandHeader(model));
    else setHorizontalHeader(new CaptionHeader);
    horizontalHeader()->setHighlightSections(false);
    connect(&model, &QAbstractItemModel::modelReset, this, &GridView::HideEmptyColumns);
    // A change of width outside FitColumns and HideEmptyColumns counts as made by hand, and
    // FitColumns leaves the widths alone from then on.
    connect(horizontalHeader(), &QHeaderView::sectionResized, this, [this] { fittedByHand_ |= !fitting_; });
    connect(this, &QTableView::clicked, this, [this](const QModelIndex &cell) {
        if (cell.flags() & Qt::ItemIsEditable) Open(cell);
    });
}

// Where rows can be ticked, they are those that are. Numbers are exact, also where the list rounds them.
QStringList GridView::Lines() const
{
    QStringList lines;
    for (const Row &row : model_.AllRows()) {
        if (model_.ticking && !row.Flag(model_.ticking->field)) continue;
        QStringList cells;
        // A number stands right after its caption, as "数量1.5" for a column "数量". A box gives its
        // caption when it is set, the tick itself gives nothing, and empty texts are dropped so
        // that no double spaces remain.
        for (const Column &column : model_.Columns())
            if (column.Shows<CheckBox>()) {
                const bool isTick = model_.ticking && column.field == model_.ticking->field;
                if (!isTick && row.Flag(column.field)) cells << column.caption;
            } else {
                cells << (column.IsNumeric() ? column.caption + row.Amount(column.field).Shortest() : column.Text(row));
            }
        cells.removeAll(QString());
        lines << cells.join(' ');
    }
    return lines;
}

void GridView::HideEmptyColumns()
{
    // Hiding or showing a column resizes its section, which would otherwise pass for a change by
    // hand.
    const QScopedValueRollback fitting(fitting_, true);
    for (int number = 0; number < model_.columnCount(); ++number) {
        const Column &column = model_.Columns()[number];
        const auto isEmpty = [&](const Row &row) {
            if (column.Shows<CheckBox>()) return !row.Flag(column.field);
            return column.IsNumeric() ? row.Amount(column.field) == Money{} : column.Text(row).isEmpty();
        };
        // Hidden rows count too, so a filter doesn't make columns come and go. In a list without
        // rows these columns are hidden.
        if (hidingWhileEmpty.contains(column.field))
            setColumnHidden(number, std::ranges::all_of(model_.AllRows(), isEmpty));
    }
}

void GridView::MeasureColumns()
{
    naturalWidths_.clear();
    QFont widest = font();
    // Bold texts are wider: without this the current row could be cut off once it turns bold.
    widest.setBold(model_.isCurrentBold);
    for (const Column &column : model_.Columns()) {
        const int place = int(naturalWidths_.size());
        // A hidden column gets an empty width, which keeps the widths in step with the columns.
        naturalWidths_.push_back(isColumnHidden(place) ? ColumnWidth()
                                                       : NaturalWidth(column, model_.GetRows(),
                                                                      model_.FooterTexts()[place], widest, margins));
    }
    FitColumns();
}

void GridView::FitColumns()
{
    // The test for no columns also ends the recursion: MeasureColumns would find no widths and
    // come back here without end.
    if (fittedByHand_ || model_.Columns().empty()) return;
    if (naturalWidths_.empty()) return MeasureColumns(); // nothing has been looked for yet
    const std::vector<int> widths = FittedWidths(model_.Columns(), naturalWidths_, viewport()->width());
    const QScopedValueRollback fitting(fitting_, true);
    for (int column = 0; column < int(widths.size()); ++column) setColumnWidth(column, widths[column]);
}

// The first column that scrolls begins where the fixed ones end: two fixed ones of 80 and 120 give
// 200.
int GridView::FixedWidth() const { return horizontalHeader()->sectionPosition(fixedColumns); }

void GridView::ChooseRow(int row)
{
    if (row < 0) {
        clearSelection();
        return setCurrentIndex({}); // says that this is meant: else the first row becomes current with the focus
    }
    // The column stays, so that going to another row doesn't move the operator sideways. Without a
    // current cell it is the leftmost in sight; columnAt() gives -1 where there is none, hence the
    // max.
    const int column = currentIndex().isValid() ? currentIndex().column() : std::max(columnAt(0), 0);
    updateGeometries(); // else a list that has just grown can't scroll to the row yet
    const auto choice = QItemSelectionModel::ClearAndSelect | QItemSelectionModel::Rows;
    // In a list that is only read, the row becomes current and is scrolled to, but isn't selected.
    selectionModel()->setCurrentIndex(model_.index(row, column),
                                      selectionMode() == NoSelection ? QItemSelectionModel::NoUpdate : choice);
}

// Commands act on the current row, so nothing takes its highlight away: no click below the rows, and none with Ctrl.
QItemSelectionModel::SelectionFlags GridView::selectionCommand(const QModelIndex &cell, const QEvent *event) const
{
    const auto command = QTableView::selectionCommand(cell, event);
    return cell.isValid() && !(command & QItemSelectionModel::Deselect) ? command : QItemSelectionModel::NoUpdate;
}

// Cells for typing are left out first, as a click opens them. What can still be changed then is a
// box. Elsewhere in the row the tick is meant, if `byRow` lets the whole row turn it.
QModelIndex GridView::BoxAt(const QPoint &point) const
{
    const QModelIndex cell = indexAt(point);
    if (!cell.isValid() || cell.flags() & Qt::ItemIsEditable) return {};
    if (model_.CanChange(cell)) return cell;
    const QModelIndex tick = model_.TickOf(cell.row());
    return tick.isValid() && model_.ticking->byRow ? tick : QModelIndex();
}

void GridView::mousePressEvent(QMouseEvent *event)
{
    // First, so that the row is already current when turning the box calls its listeners.
    QTableView::mousePressEvent(event);
    const QModelIndex box = BoxAt(event->position().toPoint());
    if (box.isValid() && event->button() == Qt::LeftButton && !IsCommandRunning())
        ShowErrorsOf([&] { model_.TurnOver(box); });
}

// The second of two quick taps doesn't turn a tick back.
void GridView::mouseDoubleClickEvent(QMouseEvent *event)
{
    const QPoint point = event->position().toPoint();
    // Qt sends this event in place of the second press, so leaving it out keeps what the first
    // press did.
    if (BoxAt(point).isValid()) return;
    // A cell for typing was opened by the first click, so a double click there isn't reported.
    if (!(indexAt(point).flags() & Qt::ItemIsEditable)) QTableView::mouseDoubleClickEvent(event);
}

// Lets the operator type while another cell of the row is current: the first editable one takes
// the letters.
QModelIndex GridView::CellToType() const
{
    const QModelIndex current = currentIndex();
    if (!current.isValid() || current.flags() & Qt::ItemIsEditable) return current;
    for (int column = 0; column < model_.columnCount(); ++column)
        if (const QModelIndex cell = current.siblingAtColumn(column); cell.flags() & Qt::ItemIsEditable) return cell;
    return {};
}

void GridView::Open(const QModelIndex &cell, QKeyEvent *typed)
{
    // Becoming current can call listeners that set new rows, after which the plain index would
    // point to a wrong row or none.
    const QPersistentModelIndex kept = cell;
    setCurrentIndex(cell);
    if (!kept.isValid()) return;
    // A column with a window of its own goes before both ways of typing. The letter that was
    // pressed goes along, or an empty text after a click or Enter.
    if (model_.Columns()[kept.column()].picked)
        return RunCommand([&] { model_.Pick(kept, typed ? typed->text().trimmed() : QString()); });
    if (IsTouchScreen() && !typed && model_.Columns()[kept.column()].retyped)
        return RunCommand([&] { AskAmount(model_, kept); });
    open_ = kept;
    // AllEditTriggers opens the field in spite of NoEditTriggers above.
    edit(kept, AllEditTriggers, nullptr);
    // The key came before the field was there, so it is sent on; otherwise the first letter would
    // be lost.
    if (auto *field = qobject_cast<QLineEdit *>(indexWidget(kept)); field && typed)
        QApplication::sendEvent(field, typed);
}

void GridView::commitData(QWidget *editor)
{
    // `typed_` isn't written to the model here: the field is still open and a reset would take it
    // away.
    if (editor != indexWidget(open_)) return; // it has closed already
    if (const auto text = CellDelegate::TypedIn(*editor)) typed_ = {open_, *text};
}

// The row changes only now, since that may show a box or set other rows.
void GridView::closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint)
{
    // Emptied before Retype, which may open a box: the text can't be taken a second time.
    const auto typed = std::exchange(typed_, {});
    // Without the hint, as Qt would move on to the next cell before the text is accepted. The hint
    // is followed below, and not after a refusal.
    QTableView::closeEditor(editor, QAbstractItemDelegate::NoHint);
    if (typed && typed->cell.isValid()) {
        // Taken as refused until Retype comes back: an error skips the line that clears it.
        wasRefused_ = true;
        ShowErrorsOf([&] {
            model_.Retype(typed->cell, typed->text);
            wasRefused_ = false;
        });
        if (wasRefused_) return;
    }
    if (hint == QAbstractItemDelegate::EditNextItem) OpenBeside(1);
    if (hint == QAbstractItemDelegate::EditPreviousItem) OpenBeside(-1);
}

// Stays within the row and passes over hidden columns and cells that can't be typed in; at the end
// of the row nothing opens. A cell with a window of its own just becomes current, so that Tab
// doesn't bring up the window.
void GridView::OpenBeside(int step)
{
    const QModelIndex current = currentIndex();
    if (!current.isValid()) return;
    for (int column = current.column() + step; column >= 0 && column < model_.columnCount(); column += step) {
        const QModelIndex cell = current.siblingAtColumn(column);
        if (isColumnHidden(column) || !(cell.flags() & Qt::ItemIsEditable)) continue;
        return model_.Columns()[column].picked ? setCurrentIndex(cell) : Open(cell);
    }
}

bool GridView::TakeTyped()
{
    QWidget *editor = indexWidget(open_);
    if (!editor) return true;
    // closeEditor sets this only when there is a text to take, so an older refusal must be cleared
    // first.
    wasRefused_ = false;
    commitData(editor);
    closeEditor(editor, QAbstractItemDelegate::NoHint);
    return !wasRefused_;
}

bool GridView::TakeKey(QKeyEvent &event)
{
    const int key = event.key() == Qt::Key_Enter ? int(Qt::Key_Return) : event.key();
    const auto action = keys_.find(key);
    // Signs and digits may come with Shift: Shift and "+" still finds the action for "+", while
    // Shift and A doesn't find the one for A. Ctrl and Alt rule an action out in both cases.
    const bool isSign = key > Qt::Key_Space && key < Qt::Key_A; // some need Shift, like "+"
    if (action != keys_.end() &&
        !(event.modifiers() & ~(isSign ? Qt::KeypadModifier | Qt::ShiftModifier : Qt::KeypadModifier))) {
        RunCommand(std::function(action->second)); // a copy: the action may close the window
        return true;
    }
    const QModelIndex current = currentIndex();
    if (!current.isValid() || event.modifiers() & (Qt::ControlModifier | Qt::AltModifier)) return false;

    const bool isEnter = key == Qt::Key_Return, standsInField = current.flags() & Qt::ItemIsEditable;
    const QModelIndex box = model_.BoxNear(current), field = CellToType();
    const bool ticks = key == Qt::Key_Space || (isEnter && !standsInField && model_.ticking && model_.ticking->byEnter);
    const bool types = !event.text().isEmpty() && event.text().front().isPrint();
    // The order matters for Space: it turns a box if the row has one to change, and otherwise
    // opens the cell for typing without putting a space into it.
    if (ticks && box.isValid()) ShowErrorsOf([&] { model_.TurnOver(box); });
    else if (isEnter && standsInField) Open(current);
    else if (types && field.isValid()) Open(field, key == Qt::Key_Space ? nullptr : &event);
    else return ticks && model_.ticking;
    return true;
}

void GridView::keyPressEvent(QKeyEvent *event)
{
    // While a field is open, keys run no command and turn no tick.
    if (state() == EditingState || !TakeKey(*event)) QTableView::keyPressEvent(event);
}

void GridView::paintEvent(QPaintEvent *event)
{
    QTableView::paintEvent(event);
    // Painted after the table, which would cover it. It also shows when a filter hides all rows.
    if (model_.rowCount() == 0) PaintEmptyText(*viewport(), emptyText);
}

void GridView::resizeEvent(QResizeEvent *event)
{
    QTableView::resizeEvent(event);
    // After the base call, and from the widths measured before, so resizing a window doesn't go
    // through the rows again.
    FitColumns();
}
