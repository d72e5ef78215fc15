#include "bookings/entry/booking_commands.h"

#include "bookings/entry/booking_rights.h"
#include "bookings/entry/tf_yd_add.h"
#include "core/moment_text.h"
#include "core/tdm.h"
#include "rules/bookings/booking_periods.h"
#include "rules/bookings/bookings.h"

namespace bookings {

namespace {

std::optional<Booking> SavedIn(TF_yd_add &dialog)
{
    const auto id = dialog.Run();
    if (!id) return {};
    Booking saved = dialog.Value();
    saved.row.code = *id;
    return saved;
}

// For guests who come today: there is still time to write their names down.
QString SoonestArrival()
{
    constexpr int quarter = 15 * 60;
    const QDateTime now = Now();
    const int wait = 2 * quarter - QTime(0, 0).secsTo(now.time()) % quarter;
    return std::min(MinuteText(now.addSecs(wait)), now.date().toString(Qt::ISODate) + " 23:59");
}

} // namespace

Booking BookingAt(const QString &period, QDate day, const std::vector<BookedTable> &tables)
{
    const std::vector<MealPeriod> periods = BookingPeriods(DM().db).All();
    const auto found = std::ranges::find(periods, period, &MealPeriod::name);
    const QTime start = found == periods.end() ? QTime() : QTime::fromString(found->start.trimmed(), "H:mm");
    const QString begins = day.toString(Qt::ISODate) + ' ' + (start.isValid() ? start.toString("HH:mm") : ClockTime());
    if (begins > MinuteText()) return {.mealPeriod = period, .arrival = begins, .tables = tables};
    Booking soon{.arrival = SoonestArrival(), .tables = tables};
    if (const MealPeriod *meal = PeriodAt(periods, QTime::fromString(soon.Time(), "HH:mm")))
        soon.mealPeriod = meal->name;
    return soon;
}

BookingEntry BookingCommands::Entry() const { return {DM().db, place_}; }

std::optional<Booking> BookingCommands::Add(const Booking &preset, PeriodBox period) const
{
    if (!CheckRight(RightTo::Add)) return {};
    TF_yd_add dialog(preset, place_);
    if (period == PeriodBox::Fixed && !dialog.Value().mealPeriod.isEmpty()) dialog.FixPeriod();
    return SavedIn(dialog);
}

std::optional<Booking> BookingCommands::Change(const SeenRow &chosen) const
{
    if (!CheckRight(RightTo::Change) || chosen.code.isEmpty()) return {};
    const Booking booking = Entry().Read(chosen);
    if (booking.state == BookingState::Cancelled) throw Error("该预订已经取消，不能修改！");
    if (booking.state == BookingState::Seated) throw Error(Bookings::IsOver);
    TF_yd_add dialog(booking, place_);
    return SavedIn(dialog);
}

bool BookingCommands::Cancel(const SeenRow &chosen) const
{
    if (!CheckRight(RightTo::Cancel) || chosen.code.isEmpty()) return false;
    const BookingState state = Entry().Read(chosen).state;
    if (state == BookingState::Cancelled || state == BookingState::Seated) throw Error(BookingEntry::NotToCancel);
    const Money deposit = Bookings(DM().db).DepositAtStake(chosen.code);
    const QString repaid = deposit == Money{} ? QString() : "<br>需退还押金" + deposit.Text() + "元。";
    if (!DM().prompts.Confirm("是否要取消该餐台预订信息?" + repaid)) return false;
    Entry().Cancel(chosen);
    return true;
}

bool BookingCommands::Restore(const SeenRow &chosen) const
{
    if (!CheckRight(RightTo::Restore) || chosen.code.isEmpty()) return false;
    if (Entry().Read(chosen).state != BookingState::Cancelled) throw Error(BookingEntry::NotToRestore);
    return AskAndRestore(chosen);
}

bool BookingCommands::RestoreAt(const QString &table, const QString &period, QDate day) const
{
    if (!CheckRight(RightTo::Restore)) return false;
    const SeenRow cancelled = Entry().FindCancelled(table, period, day);
    if (cancelled.code.isEmpty()) throw Error("该餐台在[" + period + "]时段没有被取消过预订，不能恢复预订！");
    return AskAndRestore(cancelled);
}

bool BookingCommands::AskAndRestore(const SeenRow &booking) const
{
    const Money deposit = Bookings(DM().db).DepositAtStake(booking.code);
    const QString taken = deposit == Money{} ? QString() : "<br>需重新收取押金" + deposit.Text() + "元。";
    if (!DM().prompts.Confirm("是否要恢复该餐台预订信息?" + taken)) return false;
    Entry().Restore(booking);
    return true;
}

} // namespace bookings
