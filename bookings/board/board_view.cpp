/*
 * Paints a board as a grid with captions on top and at the left, and turns mouse and keys into a
 * chosen cell. The scroll bars count whole lines and days, and RectOf() and PlaceAt() convert
 * between places and pixels with their values. The choice is kept as table, period and day instead
 * of indices, so Current() can find it again in whatever board SetBoard() brings. The owner hears
 * of choices through onChosen and onActivated and supplies the tool tips through hint.
 */
#include "bookings/board/board_view.h"

#include "rules/bookings/coming_days.h"
#include "screens/table_service/table_tile.h"
#include "ui/forms/commands.h"
#include "ui/forms/shown_text.h"
#include "ui/theme/in_lines.h"
#include "ui/theme/palette.h"

#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>
#include <QToolTip>

#include <numeric>

namespace bookings {

namespace {

using State = BookingBoard::State;

constexpr int headerHeight = 44;
// One width for each entry of Captions(). The fourth counts only when the period column is shown:
// the captions take 270 pixels without it and 330 with it.
constexpr int captionWidths[] = {90, 80, 100, 60};

TableState LookOf(State state)
{
    switch (state) {
    case State::Occupied: return TableState::Occupied;
    case State::Booked: return TableState::Reserved;
    case State::JustCancelled: return TableState::Disabled;
    default: return TableState::Free;
    }
}

void PaintCaption(QPainter &painter, const QRect &box, const QString &text, const QColor &colour = Colour::Text)
{
    constexpr int margin = 8;
    painter.setPen(Colour::Edge);
    painter.setBrush(Colour::Window);
    // An outline one pixel wide reaches one pixel beyond the width and height of its rectangle.
    // Shifted by one, the right edge of a box falls on the left edge of the next, and they share a
    // single line.
    painter.drawRect(box.translated(-1, -1));
    painter.setPen(colour);
    const QFontMetrics metrics = painter.fontMetrics();
    const int mostLines = std::max(1, box.height() / metrics.height());
    // Text that brings its own line breaks is kept as it is; other text is broken to fit the box,
    // with at least one line even in a low box.
    const QStringList lines = text.contains('\n') ? QStringList(text)
                                                  : InLines(text, metrics, box.width() - margin, mostLines);
    painter.drawText(box, Qt::AlignCenter, lines.join('\n'));
}

} // namespace

BoardView::BoardView(Kind kind) : kind_(kind)
{
    setFrameShape(QFrame::StyledPanel);
    setFocusPolicy(Qt::StrongFocus);
}

void BoardView::SetBoard(BookingBoard board)
{
    board_ = std::move(board);
    FitScrollBars();
    viewport()->update();
}

// With one period the period isn't compared, so the same table and day stay chosen when the board
// of another tab comes in. The day is found by its distance from the first: on a board from the
// 1st, the 3rd has index 2. The check for no days must come first, because Day(0) is asked for
// afterwards.
std::optional<BoardView::Place> BoardView::Current() const
{
    if (!chosen_ || board_.DayCount() == 0) return {};
    const auto line = std::ranges::find_if(board_.Lines(), [this](const BookingBoard::Line &one) {
        return one.table.id == chosen_->table && (kind_ == Kind::OnePeriod || one.period == chosen_->period);
    });
    const qint64 day = board_.Day(0).daysTo(chosen_->day);
    if (line == board_.Lines().end() || day < 0 || day >= board_.DayCount()) return {};
    return Place{int(line - board_.Lines().begin()), int(day)};
}

// The place must lie within the board; the callers get theirs from PlaceAt() or clamp it.
void BoardView::Remember(Place place)
{
    const auto &[table, period] = board_.Lines()[place.line];
    chosen_ = {table.id, period, board_.Day(place.day)};
    viewport()->update();
}

QStringList BoardView::Captions() const
{
    QStringList captions = {"餐台类型", "餐台编号", "餐台名称"};
    if (kind_ == Kind::AllPeriods) captions << "时段";
    return captions;
}

QStringList BoardView::TextsOf(int line) const
{
    const auto &[table, period] = board_.Lines()[line];
    // The period is the last text, so cutting the list to the number of captions drops it where
    // the board has no such column.
    return QStringList{table.type, table.code, table.name, period}.first(Captions().size());
}

// Free and just cancelled cells have no text. With all periods the mark is a single character, as
// the lines already tell the period and the cells are lower.
QString BoardView::TextOf(Place place) const
{
    const BookingBoard::Cell cell = board_.At(place.line, place.day);
    if (cell.state != State::Occupied && cell.state != State::Booked) return {};
    const bool isBooked = cell.state == State::Booked;
    if (kind_ == Kind::AllPeriods) return isBooked ? "订" : "占";
    return (isBooked ? cell.customer : "占") + '\n' + cell.Time();
}

QSize BoardView::CellSize() const { return kind_ == Kind::OnePeriod ? QSize(60, 44) : QSize(60, 32); }

QRect BoardView::CellArea() const
{
    return viewport()->rect().adjusted(std::accumulate(captionWidths, captionWidths + Captions().size(), 0),
                                       headerHeight, 0, 0);
}

// Scrolled to day 2, with cells 60 pixels wide, day 5 starts 180 pixels right of the captions.
// Places that are scrolled away get a rectangle outside the cell area.
QRect BoardView::RectOf(Place place) const
{
    const QSize size = CellSize();
    const QPoint offset((place.day - horizontalScrollBar()->value()) * size.width(),
                        (place.line - verticalScrollBar()->value()) * size.height());
    return {CellArea().topLeft() + offset, size};
}

std::optional<BoardView::Place> BoardView::PlaceAt(QPoint point) const
{
    if (!CellArea().contains(point)) return {};
    // The corner of the first cell moves left and up as the view scrolls, so the offset counts
    // from the start of the board. Scrolled to day 2 and 70 pixels into the cells, it is 190, and
    // 190 / 60 gives day 3. The test above keeps offsets from being negative, which division would
    // round towards zero.
    const QPoint offset = point - RectOf({0, 0}).topLeft();
    const Place place{offset.y() / CellSize().height(), offset.x() / CellSize().width()};
    return place.line < std::ssize(board_.Lines()) && place.day < board_.DayCount() ? std::optional(place)
                                                                                    : std::nullopt;
}

// They count lines and days.
void BoardView::FitScrollBars()
{
    // With 40 lines, of which 10 fit, the bar runs from 0 to 30, so the last page ends with the
    // last line. The page step stays at least 1 in a tiny window.
    const auto fit = [](QScrollBar &bar, int all, int fitting) {
        bar.setPageStep(std::max(1, fitting));
        bar.setRange(0, std::max(0, all - bar.pageStep()));
    };
    fit(*verticalScrollBar(), int(board_.Lines().size()), CellArea().height() / CellSize().height());
    fit(*horizontalScrollBar(), board_.DayCount(), CellArea().width() / CellSize().width());
}

void BoardView::Choose(Place place)
{
    const auto reach = [](QScrollBar &bar, int wanted) {
        bar.setValue(std::clamp(bar.value(), wanted - bar.pageStep() + 1, wanted));
    };
    Remember(place);
    reach(*verticalScrollBar(), place.line);
    reach(*horizontalScrollBar(), place.day);
    if (onChosen) onChosen();
}

void BoardView::paintEvent(QPaintEvent *)
{
    QPainter painter(viewport());
    painter.fillRect(viewport()->rect(), Colour::Map);
    const int firstLine = verticalScrollBar()->value(), firstDay = horizontalScrollBar()->value();
    // One more than the page, for the line that is cut off at the lower edge. The days do the same
    // at the right.
    const int endLine = std::min(int(board_.Lines().size()), firstLine + verticalScrollBar()->pageStep() + 1);
    const auto chosen = Current();
    const int endDay = std::min(board_.DayCount(), firstDay + horizontalScrollBar()->pageStep() + 1);
    for (int day = firstDay; day < endDay; ++day) {
        PaintDay(painter, day);
        for (int line = firstLine; line < endLine; ++line) PaintCell(painter, {line, day}, chosen == Place{line, day});
    }
    PaintCaptions(painter, firstLine, endLine);
}

void BoardView::PaintDay(QPainter &painter, int day) const
{
    const QDate date = board_.Day(day);
    const QRect box(RectOf({0, day}).left(), 0, CellSize().width(), headerHeight);
    PaintCaption(painter, box, date.toString("MM-dd") + '\n' + WeekdayName(date),
                 date.dayOfWeek() >= Qt::Saturday ? Colour::Alarm : Colour::Text);
}

// Equal captions below each other share one box.
void BoardView::PaintCaptions(QPainter &painter, int firstLine, int endLine) const
{
    const QStringList captions = Captions();
    int left = 0;
    for (int column = 0; column < captions.size(); left += captionWidths[column++]) {
        PaintCaption(painter, {left, 0, captionWidths[column], headerHeight}, captions[column]);
        // Lines are compared up to and including this column, so equal names under different types
        // don't merge. Starting at the first visible line, a group that is partly scrolled away
        // still shows its caption in the part that remains.
        for (int line = firstLine, end = line; line < endLine; line = end) {
            const QStringList texts = TextsOf(line).first(column + 1);
            while (end < endLine && TextsOf(end).first(column + 1) == texts) ++end;
            PaintCaption(painter,
                         {left, RectOf({line, 0}).top(), captionWidths[column], (end - line) * CellSize().height()},
                         texts.last());
        }
    }
}

void BoardView::PaintCell(QPainter &painter, Place place, bool isChosen) const
{
    const TableState look = LookOf(board_.At(place.line, place.day).state);
    const Colour::Tile &colours = Colour::Tiles[int(look)];
    const QRect box = RectOf(place).adjusted(1, 1, -1, -1);
    painter.fillRect(box, isChosen ? colours.chosen : colours.tint);
    if (look == TableState::Free) return;

    painter.setPen(colours.edge);
    painter.setBrush(Qt::NoBrush);
    painter.drawRect(box.adjusted(0, 0, -1, -1));
    painter.setPen(isChosen ? Colour::Surface : Colour::Text);
    // Splitting an empty text gives one empty line, so lines.first() exists for a just cancelled
    // cell, which then gets its sign alone.
    QStringList lines = TextOf(place).split('\n');
    for (QString &line : lines) line = painter.fontMetrics().elidedText(line, Qt::ElideRight, box.width() - 4);
    painter.drawText(box, Qt::AlignCenter, lines.join('\n'));
    if (lines.first().size() > 1) return; // a name says it, and leaves the sign no room
    painter.setRenderHint(QPainter::Antialiasing);
    PaintStateSign(painter, QRectF(box.right() - 15, box.top() + 4, 12, 12), look,
                   isChosen ? Colour::Surface : colours.chosen);
    painter.setRenderHint(QPainter::Antialiasing, false);
}

void BoardView::resizeEvent(QResizeEvent *) { FitScrollBars(); }

// The button isn't looked at, so a right click also chooses the cell that its menu will act on.
void BoardView::mousePressEvent(QMouseEvent *event)
{
    const auto place = PlaceAt(event->pos());
    if (!place) return;
    Remember(*place); // nothing scrolls: the second click must find the same cell
    if (onChosen) onChosen();
}

void BoardView::mouseDoubleClickEvent(QMouseEvent *event)
{
    mousePressEvent(event);
    // A double click beside the cells leaves the earlier choice standing, so the place is tested
    // again; otherwise the command would run on a cell that wasn't clicked.
    if (event->button() == Qt::LeftButton && PlaceAt(event->pos())) RunCommand(onActivated);
}

void BoardView::keyPressEvent(QKeyEvent *event)
{
    const auto current = Current();
    // Without a visible choice, an arrow key starts at the first cell. At the edges the step is
    // clamped, so it stays on the same cell.
    const auto step = [&](int lines, int days) {
        if (board_.Lines().empty() || board_.DayCount() == 0) return;
        if (!current) return Choose({0, 0});
        Choose({std::clamp(current->line + lines, 0, int(board_.Lines().size()) - 1),
                std::clamp(current->day + days, 0, board_.DayCount() - 1)});
    };
    switch (event->key()) {
    case Qt::Key_Up: return step(-1, 0);
    case Qt::Key_Down: return step(1, 0);
    case Qt::Key_Left: return step(0, -1);
    case Qt::Key_Right: return step(0, 1);
    case Qt::Key_Return:
    // Without a choice the key is ignored and thus passed on to the parent, as are keys not
    // handled here.
    case Qt::Key_Enter: return current ? RunCommand(onActivated) : event->ignore();
    default: event->ignore();
    }
}

bool BoardView::viewportEvent(QEvent *event)
{
    if (event->type() == QEvent::ContextMenu) { // a right click beside the cells means none of them
        // Only a menu opened with the mouse is held back; one opened by key goes through and is
        // about the current choice.
        const auto *click = static_cast<QContextMenuEvent *>(event);
        if (click->reason() == QContextMenuEvent::Mouse && !PlaceAt(click->pos())) return true;
    }
    if (event->type() != QEvent::ToolTip) return QAbstractScrollArea::viewportEvent(event);
    const auto *help = static_cast<QHelpEvent *>(event);
    // Given the rectangle of the cell, the tip disappears when the mouse moves on to another cell.
    if (const auto place = PlaceAt(help->pos()); place && hint)
        QToolTip::showText(help->globalPos(), PlainTip(hint(*place)), viewport(), RectOf(*place));
    return true;
}

} // namespace bookings
