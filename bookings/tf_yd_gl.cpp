/*
 * Lists saved bookings and lets the user add, change, cancel, restore, print and export them.
 * SavedBookings describes filters and columns, and BookingsFor turns the answers of the filters
 * into a query. The four commands that alter bookings go through Run, which reads the list again
 * afterwards and, if a booking came back, has Show find its line. Buttons, keys, double click and
 * the menu lead to the same methods.
 */
#include "bookings/tf_yd_gl.h"

#include "bookings/entry/booking_rights.h"
#include "core/clock.h"
#include "core/tdm.h"
#include "rules/bookings/booking_lists.h"
#include "rules/bookings/booking_periods.h"
#include "ui/forms/commands.h"
#include "ui/forms/popup_menu.h"
#include "ui/lists/export_sheet.h"

#include <QLabel>
#include <QLayout>
#include <QPushButton>

namespace bookings {

namespace {

Rows BookingsFor(const Asked &asked)
{
    // The empty code is the entry for all states and becomes no restriction; "2" becomes
    // BookingState(2). The tick makes the range apply to the time of entry instead of the arrival.
    const QString state = asked.chosen.front();
    return BookingLists(DM().db).Saved(asked.from, asked.to,
                                       state.isEmpty() ? std::nullopt : std::optional(BookingState(state.toInt())),
                                       asked.text, asked.ticked ? BookingLists::By::Entry : BookingLists::By::Arrival);
}

ReportPage::Description SavedBookings()
{
    // The four states stand here twice, as codes of the filter and as texts of the state column.
    // Both lists must keep the same order.
    return {
        .filters = {.range = {"预订时间：", Precision::Minute, ComingRanges()},
                    .lists = {{"预订状态：", "全部", {{"0", "预订"}, {"1", "过期"}, {"2", "退订"}, {"3", "已开台"}}}},
                    .search = "输入查询条件：",
                    .searchHint = "可以输入客户名称、联系电话、餐台号或房间号查询",
                    .tick = "按添加时间查询"},
        .lists = {{
            .title = "预订管理",
            .columns = {{"预抵时间", "ydxx_ydsj"},
                        {"客户姓名", "ydxx_khmc"},
                        {"联系电话", "ydxx_lxdh"},
                        {"餐台号", "ydxx_ctbh"},
                        {"餐台名称", "ctxx_mc"},
                        {"添加时间", "ydxx_tjsj"},
                        {"预订时段", "ydxx_ydsd"},
                        {"保留时长", "ydxx_blsc", Number{}},
                        {"预订押金", "yj", Amount{}, Footer::Sum},
                        {"营销人员", "ydxx_ygmc"},
                        {"预订状态", "ydxx_zt", Choice{"预订", "过期", "退订", "已开台"}},
                        {"消费人数", "ydxx_xfrs", Number{}},
                        {"备注", "ydxx_bzxx"}},
            .rows = BookingsFor,
            .key = "ydxx_id",
        }},
    };
}

} // namespace

TF_yd_gl::TF_yd_gl() : ReportScreen({"预订管理", {SavedBookings()}})
{
    struct Command {
        QPushButton *button;
        Qt::Key key;
    };
    const auto add = [this](const QString &caption, const QString &icon, void (TF_yd_gl::*action)()) {
        return AddCommand(caption, icon, [this, action] { (this->*action)(); });
    };
    // The last two buttons come from ReportScreen and only receive a key here.
    const Command commands[] = {{add("增加预订", "plus", &TF_yd_gl::Add), Qt::Key_F2},
                                {add("修改预订", "pencil", &TF_yd_gl::Change), Qt::Key_F3},
                                {add("取消预订", "cross", &TF_yd_gl::Cancel), Qt::Key_F4},
                                {add("恢复预订", "undo", &TF_yd_gl::Restore), Qt::Key_F5},
                                {exportButton, Qt::Key_F6},
                                {printButton, Qt::Key_F7}};
    auto *keys = new QLabel;
    // The line of hints is made from the buttons themselves, as in "增加预订-F2", so a changed caption
    // or key shows up in it without further work.
    for (const Command &command : commands) {
        PressWith(command.key, command.button);
        keys->setText(keys->text() + command.button->text() + '-' + QKeySequence(command.key).toString() + "  ");
    }
    keys->setText(keys->text() + "退出-Esc");
    keys->setProperty("role", "caption");
    layout()->addWidget(keys);

    Page().Filters().Pickers().quick->keepsTimes = true;
    Page().Filters().Pickers().from->setDate(BookedDay(Now())); // after midnight also those of tonight
    GetGrid().OnDoubleClick([this] { Change(); });
    OfferMenu(GetGrid(), [this](PopupMenu &menu) {
        menu.Add("新增预订", [this] { Add(); });
        menu.Add("修改预订", [this] { Change(); });
        menu.Add("取消预订", [this] { Cancel(); });
        menu.Add("恢复预订", [this] { Restore(); });
        menu.Add("导出", [this] { Export(); });
        menu.Add("打印", [this] { Print(); });
    });
    setWindowState(Qt::WindowMaximized);
    // Comes last, so that the first list already obeys the starting date set above.
    Query();
}

SeenRow TF_yd_gl::Chosen()
{
    // With no row to act on, the command receives an empty SeenRow.
    const auto row = GetGrid().ForCommand();
    return row ? SeenRow::From(*row, "ydxx_id") : SeenRow();
}

void TF_yd_gl::Run(const std::function<std::optional<Booking>()> &command)
{
    std::optional<Booking> saved;
    try {
        saved = command();
    } catch (const Error &) {
        // A refusal can mean that the list no longer matches the database, so it is read before
        // the error goes on. The bare throw keeps the error's own type.
        Query();
        throw;
    }
    Query();
    if (saved) Show(*saved);
}

// A booking for another day than those that were listed turns the list to its day.
void TF_yd_gl::Show(const Booking &saved)
{
    // If 1 to 7 May is listed and the saved booking arrives on the 12th, its number is missing;
    // the range becomes the 12th alone, state and search text are cleared, and the list is read
    // again. When listing by time of entry, the day is today instead. A booking already listed
    // leaves the filters untouched.
    if (!TextsOf(GetGrid().GetRows(), "ydxx_id").contains(saved.row.code)) {
        ReportFilters &filters = Page().Filters();
        const QDate day = filters.Question().ticked ? Today() : BookedDay(saved.arrival);
        filters.Pickers().SetDays({day, day});
        filters.Choice(0).setCurrentIndex(0);
        filters.Text().clear();
        Query();
    }
    GetGrid().GoTo(saved.row.code);
}

void TF_yd_gl::Add()
{
    Run([this] { return commands_.Add({}); });
}

void TF_yd_gl::Change()
{
    Run([this] { return commands_.Change(Chosen()); });
}

void TF_yd_gl::Cancel()
{
    // Returns no booking, so Run reads the list again but looks for no line.
    Run([this] {
        commands_.Cancel(Chosen());
        return std::nullopt;
    });
}

void TF_yd_gl::Restore()
{
    Run([this] {
        commands_.Restore(Chosen());
        return std::nullopt;
    });
}

void TF_yd_gl::Print()
{
    // Overrides the base method so that the right is checked before anything is printed; the menu
    // calls it too.
    if (CheckRight(RightTo::Print)) ReportScreen::Print();
}

void TF_yd_gl::Export()
{
    // The sheet is passed as a function, so nothing is collected from the grid unless the right is
    // there.
    if (CheckRight(RightTo::Export)) ExportSheet([this] { return SheetOf(GetGrid()); }, windowTitle(), "导出完成！");
}

} // namespace bookings
