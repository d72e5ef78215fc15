/*
 * Shows the bookings of all meal periods, or of one, on a single board in a maximized window.
 * Find() checks the filters and stores them in question_; Load() and Poll() read the board for
 * that question, so edited filters count only after the next Find(). Choosing a cell describes it
 * in the facts panel, and activating it adds or changes a booking. The shown board can also be
 * exported as a sheet.
 */
#include "bookings/board/tf_yd_ftll.h"

#include "bookings/board/board_filters.h"
#include "bookings/entry/booking_commands.h"
#include "core/tdm.h"
#include "rules/bookings/booking_periods.h"
#include "rules/bookings/coming_days.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/facts_panel.h"
#include "ui/lists/export_sheet.h"

#include <QApplication>
#include <QBoxLayout>
#include <QLabel>
#include <QPushButton>
#include <QTimer>

namespace bookings {

namespace {
constexpr int mostDays = 30;
// These are the labels in the facts panel and also the keys by which Set() is told which fact to
// fill.
const QString shownDays = "查询日期：", chosenCell = "当前选中：";
} // namespace

TF_yd_ftll::TF_yd_ftll()
    : TFbaseform("房态浏览"), poller_(DM()), start_(new DateEdit(BookedDay(Now()).toString(Qt::ISODate))),
      days_(MakeSmallNumber(usualDays)), type_(MakeTableTypes("所有餐台")),
      facts_(new FactsPanel(FactsPanel::OneRow, {{shownDays}, {chosenCell}})),
      view_(new BoardView(BoardView::Kind::AllPeriods))
{
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(14, 10, 14, 8);
    // Also creates period_ and fills periodNames_, so it has to run before Find().
    column->addLayout(MakeFilters());
    column->addWidget(facts_);
    column->addWidget(view_, 1);

    // The view remembers the cell before it calls onChosen, so Current() has a value here.
    view_->onChosen = [this] { facts_->Set(chosenCell, Describe(*view_->Current(), " ")); };
    view_->onActivated = [this] { Activate(); };
    view_->hint = [this](BoardView::Place place) {
        const BookingBoard::Cell cell = view_->Board().At(place.line, place.day);
        return cell.booking.IsNew() ? Describe(place, "  ") : "预订时间：" + cell.moment + '\n' + WhoseText(cell);
    };
    setWindowFlag(Qt::WindowMaximizeButtonHint);
    setWindowState(Qt::WindowMaximized);
    view_->setFocus();
    Find();

    auto *timer = new QTimer(this);
    timer->callOnTimeout(this, [this] { Poll(); });
    timer->start(std::chrono::seconds(5));
}

QBoxLayout *TF_yd_ftll::MakeFilters()
{
    // The entry for all periods must stay first, as Find() recognizes it by index 0.
    std::vector<Option> periods = {{"", "所有时段"}};
    for (const MealPeriod &period : BookingPeriods(DM().db).All()) {
        periods.push_back({period.name, PeriodCaption(period)});
        periodNames_ << period.name;
    }
    period_ = new ChoiceEdit(periods);
    period_->setCurrentIndex(0);
    days_->setToolTip("范围为：1至30天");

    auto *row = new QHBoxLayout;
    AddCaptioned(row, "从", start_);
    AddCaptioned(row, "起未来", days_);
    row->addWidget(new QLabel("天内的预订情况"));
    row->addSpacing(14);
    AddCaptioned(row, "就餐时段：", period_);
    AddCaptioned(row, "餐台类型：", type_);
    AddMainButton(row, "查询", [this] { Find(); });
    row->addStretch();
    AddButton(row, "导出", [this] { ExportSheet([this] { return Sheet(); }, windowTitle(), "导出完成！"); });
    AddCancelButton(row, "退出");
    return row;
}

void TF_yd_ftll::Find()
{
    // Checked before question_ is touched, so after a refused number the board and its polling go
    // on with the last valid question.
    if (days_->Value() < 1 || days_->Value() > mostDays) {
        days_->setFocus(Qt::TabFocusReason);
        throw Error("查询的天数超出范围，请重新输入！");
    }
    // The first entry passes the names of all periods, any other just its own. Both ends of the
    // range count: 30 days from the 1st end on the 30th.
    question_ = {.days = {start_->date(), start_->date().addDays(days_->Value() - 1)},
                 .periods = period_->currentIndex() == 0 ? periodNames_ : QStringList{period_->Value()},
                 .tableType = type_->Value()};
    Load();
    facts_->Set(shownDays, DaysText(question_.days));
    facts_->Set(chosenCell, {});
}

void TF_yd_ftll::Load()
{
    poller_.DropAnswer(); // it would be older
    view_->SetBoard(BookingBoard(DM().db, question_));
}

void TF_yd_ftll::Poll()
{
    poller_.Ask([this, question = question_](Database &db) {
        return [this, board = BookingBoard(db, question)] {
            // The answer is dropped while a menu or another dialog is open, so the board doesn't
            // change beneath a command on one of its cells. A later poll brings it up to date.
            if (QApplication::activeModalWidget() == this && !QApplication::activePopupWidget()) view_->SetBoard(board);
        };
    });
}

// Needs a chosen cell, which the view ensures before it calls onActivated. A cell without a
// booking starts a new one with its table, period and day filled in; otherwise the existing
// booking is opened. The board is read again only if something was saved.
void TF_yd_ftll::Activate()
{
    const BookingBoard &board = view_->Board();
    const BoardView::Place place = *view_->Current();
    const BookingBoard::Line &line = board.Lines()[place.line];
    const SeenRow booking = board.At(place.line, place.day).booking;
    const BookingCommands commands(BookedFrom::Board);
    const auto saved = booking.IsNew() ? commands.Add(BookingAt(line.period, board.Day(place.day), {line.table}))
                                       : commands.Change(booking);
    if (saved) Load();
}

QString TF_yd_ftll::Describe(BoardView::Place place, const QString &beforeDay) const
{
    const auto &[table, period] = view_->Board().Lines()[place.line];
    return "餐台类型：[" + table.type + "] 餐台名称：[" + table.name + "] 餐段：[" + period + "]" + beforeDay +
           "日期：[" + view_->Board().Day(place.day).toString(Qt::ISODate) + "]";
}

// Writes the board as the view holds it, without a new read, and includes lines and days that are
// scrolled out of sight. Captions() and TextsOf() have the same number of entries, which keeps the
// day columns beneath their dates.
SheetWriter TF_yd_ftll::Sheet() const
{
    const BookingBoard &board = view_->Board();
    QStringList captions = view_->Captions();
    for (int day = 0; day < board.DayCount(); ++day)
        captions << board.Day(day).toString("MM-dd ") + WeekdayName(board.Day(day));
    SheetWriter sheet;
    sheet.AddHeader(captions);
    for (int line = 0; line < std::ssize(board.Lines()); ++line) {
        std::vector<SheetCell> cells;
        for (const QString &text : view_->TextsOf(line)) cells.push_back({text});
        for (int day = 0; day < board.DayCount(); ++day) cells.push_back({view_->TextOf({line, day})});
        sheet.AddRow(cells);
    }
    return sheet;
}

} // namespace bookings
