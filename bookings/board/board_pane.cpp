/*
 * Runs the booking board for one meal period at a time. The filter row and the front tab make up
 * question_, from which Refresh() reads a board at once and Poll() reads one through the poller
 * every five seconds. Commands on a cell go through commands_; a successful one ends in a new read
 * or a mark in the shown board, then in onChanged. periods_ and the tabs must keep the same order,
 * because the tab index is used to look into periods_.
 */
#include "bookings/board/board_pane.h"

#include "bookings/board/board_filters.h"
#include "core/clock.h"
#include "core/tdm.h"
#include "rules/bookings/booking_periods.h"
#include "rules/bookings/coming_days.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/forms/popup_menu.h"
#include "ui/forms/shown_text.h"
#include "ui/forms/till_dialog.h"
#include "ui/lists/field_keys.h"
#include "ui/theme/theme.h"

#include <QApplication>
#include <QBoxLayout>
#include <QTabBar>
#include <QTimer>
#include <QToolButton>

namespace bookings {

namespace {

// Throwing on an empty list keeps periods_ filled, which Period() relies on: it indexes with the
// current tab, and a bar without tabs has none.
std::vector<MealPeriod> RequirePeriods()
{
    std::vector<MealPeriod> periods = BookingPeriods(DM().db).All();
    if (periods.empty()) throw Error("就餐时段不能为空，请先添加就餐时段！");
    return periods;
}

class DaysDialog : public TillDialog {
public:
    DaysDialog()
        : TillDialog("其它", "预订时间", "确定", "取消"), from_(AddField("从", new DateEdit)),
          to_(AddField("至", new DateEdit))
    {
        constexpr int mostDays = 999;
        // Both ends count, so a difference of 998 days is a span of 999, the most that the three
        // digits of the days field can hold. The same day twice is a span of one.
        const auto isSpan = [this] {
            return from_->date() <= to_->date() && from_->date().daysTo(to_->date()) < mostDays;
        };
        OnEnterIn(to_);
        Check(to_, isSpan, "查询的天数超出范围，请重新输入！");
        OnSave([] { return QString(); });
    }
    DateRange Days() const { return {from_->date(), to_->date()}; }

private:
    DateEdit *from_, *to_;
};

} // namespace

BoardPane::BoardPane()
    : poller_(DM()), start_(new DateEdit(BookedDay(Now()).toString(Qt::ISODate))), days_(MakeSmallNumber(usualDays)),
      type_(MakeTableTypes("所有类型")), range_(new ShownText({}, "caption")), tabs_(new QTabBar),
      view_(new BoardView(BoardView::Kind::OnePeriod))
{
    ShowPeriods(RequirePeriods());
    // PeriodAt() points into periods_, so the distance from its start is the index of the tab.
    tabs_->setCurrentIndex(int(PeriodAt(periods_, Now().time()) - periods_.data()));
    tabs_->setExpanding(false);
    tabs_->setDrawBase(false);
    auto *aboveBoard = new QHBoxLayout;
    aboveBoard->addWidget(tabs_, 1);
    aboveBoard->addWidget(range_);

    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->addLayout(MakeFilters());
    column->addLayout(aboveBoard);
    column->addWidget(view_, 1);
    setFocusProxy(view_);

    // Connected after the tabs are filled and one is selected, so that building them reads no
    // board. The first read is the Refresh() further down.
    connect(tabs_, &QTabBar::currentChanged, this, [this] {
        view_->SetBoard({}); // a failure must not leave another period's cells
        ShowErrorsOf([this] { Refresh(); });
    });
    view_->onChosen = [this] { isCellMeant_ = true; };
    view_->onActivated = [this] { Activate(); };
    view_->hint = [this](BoardView::Place place) { return WhoseText(view_->Board().At(place.line, place.day)); };
    OfferMenu(*view_, [this](PopupMenu &menu) { FillMenu(menu); });
    Refresh();

    auto *timer = new QTimer(this);
    timer->callOnTimeout(this, [this] { Poll(); });
    timer->start(std::chrono::seconds(5));
}

// Rebuilds the tabs and keeps the same period in front by its code, so a changed name or time
// doesn't lose it. If the code is gone, the first tab is in front. Signals are blocked meanwhile,
// so no board is read here and the caller has to call Refresh().
void BoardPane::ShowPeriods(const std::vector<MealPeriod> &periods)
{
    const QString chosen = periods_.empty() ? QString() : periods_[tabs_->currentIndex()].row.code;
    const QSignalBlocker quiet(tabs_);
    while (tabs_->count() > 0) tabs_->removeTab(0);
    periods_ = periods;
    for (const MealPeriod &period : periods_) {
        // A single ampersand would be taken as the mark of a shortcut key; doubled, it is shown as
        // it is.
        const int tab = tabs_->addTab("  " + PeriodCaption(period).replace('&', "&&") + "  ");
        tabs_->setTabToolTip(tab, PlainTip(period.name));
        if (period.row.code == chosen) tabs_->setCurrentIndex(tab);
    }
}

QLayout *BoardPane::MakeFilters()
{
    auto *ranges = new QToolButton;
    ranges->setObjectName("ranges");
    ranges->setIcon(ThemeIcon("quick-range"));
    ranges->setToolTip("选择日期范围");
    OnClick(ranges, [=, this] { ShowMenuBelow(*ranges, [this](PopupMenu &menu) { OfferDays(menu); }); });
    auto *refresh = new QToolButton;
    refresh->setText("刷新(F5)");
    refresh->setIcon(ThemeIcon("refresh"));
    refresh->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);

    const auto read = [this] { Refresh(); };
    OnClick(refresh, read);
    OnEnter(start_, read);
    OnEnter(days_, read);
    connect(type_, &QComboBox::activated, this, [=] { ShowErrorsOf(read); });

    auto *row = new QHBoxLayout;
    AddCaptioned(row, "预订时间从", start_);
    row->addWidget(ranges);
    AddCaptioned(row, "起未来", days_);
    row->addWidget(new QLabel("天内的预订"));
    row->addSpacing(14);
    AddCaptioned(row, "餐台类型：", type_);
    row->addWidget(refresh);
    row->addStretch();
    return row;
}

void BoardPane::OfferDays(PopupMenu &menu)
{
    for (const ComingDays &choice : ComingDays::From(Today()))
        menu.Add(choice.caption, [this, days = choice.days] { ShowDays(days); });
    menu.Add("其它", [this] { AskDays(); });
}

void BoardPane::AskDays()
{
    DaysDialog dialog;
    if (dialog.Run()) ShowDays(dialog.Days());
}

void BoardPane::ShowDays(const DateRange &days)
{
    start_->setDate(days.first);
    // The field counts both ends: from the 1st to the 3rd is a difference of 2, shown as 3 days.
    days_->SetValue(int(days.first.daysTo(days.last)) + 1);
    Refresh();
}

void BoardPane::Refresh()
{
    // An empty field falls back to the usual 30 days and zero becomes 1, and the field then shows
    // what is used. The last day is start plus days minus one: 7 days from the 1st end on the 7th.
    days_->SetValue(days_->text().isEmpty() ? usualDays : std::max(1, days_->Value()));
    const DateRange days{start_->date(), start_->date().addDays(days_->Value() - 1)};
    poller_.DropAnswer(); // it would be older
    question_ = {days, {Period()}, type_->Value(), MealAt(periods_, Now())};
    view_->SetBoard(BookingBoard(DM().db, question_));
    range_->setText(DaysText(days));
}

void BoardPane::Poll()
{
    // Just the time moves on. Days, period and type stay as Refresh() last took them, so a
    // half-typed filter has no effect on the poll.
    question_.now = MealAt(periods_, Now());
    // The question goes in by value and the reading uses the database handed in. Widgets and
    // members are touched only in the returned function, which shows the answer.
    poller_.Ask([this, question = question_](Database &db) {
        return [this, periods = BookingPeriods(db).All(), board = BookingBoard(db, question)] {
            if (QApplication::activeModalWidget() || QApplication::activePopupWidget())
                return; // it belongs to the chosen cell
            // With unchanged captions the new board can be shown as it is. Otherwise the tabs are
            // rebuilt and the board is read again, since the answer was asked for a period that
            // may have a new name or be gone. An empty list is passed over, so that periods_ never
            // becomes empty.
            if (periods.empty() || std::ranges::equal(periods, periods_, {}, PeriodCaption, PeriodCaption))
                return view_->SetBoard(board);
            ShowPeriods(periods);
            Refresh();
        };
    });
}

QString BoardPane::Period() const { return periods_[tabs_->currentIndex()].name; }

BookingBoard::Cell BoardPane::Cell() const
{
    const auto place = view_->Current();
    return place ? view_->Board().At(place->line, place->day) : BookingBoard::Cell();
}

// addToMenu is called without a test, and an empty std::function throws, so the owner has to set
// it before a menu is opened. The same holds for onChanged and the commands.
void BoardPane::FillMenu(PopupMenu &menu)
{
    const bool hasCell = view_->Current().has_value(), isBooked = Cell().state == BookingBoard::State::Booked;
    menu.Add(
        "增加预订", [this] { AddHere(); }, hasCell);
    menu.Add(
        "修改预订", [this] { Activate(); }, isBooked);
    menu.Add(
        "取消预订", [this] { Cancel(); }, isBooked);
    menu.Add(
        "恢复预订", [this] { Restore(); }, hasCell && !isBooked);
    menu.addSeparator();
    addToMenu(menu);
}

// A booked cell opens its booking and a just cancelled one does nothing. The other states, an
// occupied table among them, start a new booking.
void BoardPane::Activate()
{
    if (Cell().state == BookingBoard::State::Booked) ShowSaved(commands_.Change(Cell().booking));
    else if (Cell().state != BookingBoard::State::JustCancelled) AddHere();
}

void BoardPane::AddHere(BookingCommands::PeriodBox period)
{
    const auto place = view_->Current();
    if (!place) return AddBookingFor({});
    // On a booked cell the new booking keeps the period and the day but gets no table, as this one
    // is already taken.
    const bool isTaken = Cell().state == BookingBoard::State::Booked;
    const std::vector<BookedTable> tables = {view_->Board().Lines()[place->line].table};
    ShowSaved(commands_.Add(
        BookingAt(Period(), view_->Board().Day(place->day), isTaken ? std::vector<BookedTable>() : tables), period));
}

void BoardPane::AddBooking()
{
    if (isCellMeant_) AddHere(BookingCommands::PeriodBox::Open);
    else AddBookingFor({});
}

void BoardPane::AddBookingFor(const QString &phone)
{
    Booking preset = BookingAt(Period(), BookedDay(Now()));
    preset.phone = phone;
    ShowSaved(commands_.Add(preset));
}

void BoardPane::Cancel()
{
    const SeenRow booking = Cell().booking;
    const auto reach = commands_.Cancel(booking);
    if (!reach) return;
    isCellMeant_ = false;
    // When the whole party was cancelled, other cells may have changed too, so the board is read
    // again. Otherwise the one booking is marked in a copy of the board, which then replaces the
    // shown one without a read.
    if (*reach == Reach::WholeParty) {
        Refresh();
    } else {
        BookingBoard board = view_->Board();
        board.MarkCancelled(booking);
        view_->SetBoard(std::move(board));
    }
    onChanged();
}

void BoardPane::Restore()
{
    const auto place = view_->Current();
    if (!place) return;
    // The booking to restore is looked up by table, period and day, not taken from the cell.
    const QString table = view_->Board().Lines()[place->line].table.code;
    if (!commands_.RestoreAt(table, Period(), view_->Board().Day(place->day))) return;
    isCellMeant_ = false;
    Refresh();
    onChanged();
}

void BoardPane::ShowSaved(const std::optional<Booking> &booking)
{
    if (!booking) return;
    isCellMeant_ = false; // whoever calls next rarely comes on that day, too
    const auto period = std::ranges::find(periods_, booking->mealPeriod, &MealPeriod::name);
    // Selecting another tab emits currentChanged, which refreshes. Selecting the tab already in
    // front emits nothing, so that case refreshes directly, as does a period that has no tab.
    if (period == periods_.end() || booking->mealPeriod == Period()) Refresh();
    else tabs_->setCurrentIndex(int(period - periods_.begin()));
    onChanged();
}

} // namespace bookings
