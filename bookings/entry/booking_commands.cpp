/*
 * Carries out what an operator wants done with a booking, from the right to the saved result. Add
 * and Change go through the TF_yd_add dialog, and SavedIn() gives back what it saved. Cancel and
 * the two ways to restore read the booking, check its state where the row was chosen from a list,
 * and let AskReach() find out whether one table or the whole party is meant. BookingAt() prepares
 * the preset for a new booking on a board.
 */
#include "bookings/entry/booking_commands.h"

#include "bookings/entry/booking_rights.h"
#include "bookings/entry/tf_yd_add.h"
#include "core/moment_text.h"
#include "core/tdm.h"
#include "rules/bookings/booking_periods.h"
#include "rules/bookings/bookings.h"

namespace bookings {

namespace {

// The dialog's value doesn't carry the number under which it was saved, so that is put in here.
// Callers can then find the booking again, also a new one.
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
    // Back to the last full quarter, then half an hour on, so the guest has more than 15 and at
    // most 30 minutes. At 18:07:30, 450 seconds of the quarter have gone: 1800 - 450 = 1350
    // seconds later it is 18:30.
    return MinuteText(now.addSecs(2 * quarter - QTime(0, 0).secsTo(now.time()) % quarter));
}

QString TextOf(Money deposit, const QString &deed)
{
    return deposit == Money{} ? QString() : "<br>" + deed + "押金" + deposit.Text() + "元。";
}

// Nothing when the operator thinks better of it.
std::optional<Reach> AskReach(const Booking &booking, const QString &deed, const QString &money)
{
    Prompts &prompts = DM().prompts;
    const QString table = "[" + booking.tables.front().name.trimmed() + "]";
    const QString whose = "客户[" + booking.customer.trimmed() + "]，餐台" + table + "，预抵时间" + booking.arrival +
                          "。";
    // A table booked alone needs only yes or no. With others in the party there are three answers,
    // and anything but yes or no means that nothing is done.
    if (booking.others.isEmpty())
        return prompts.Confirm("是否要" + deed + "该餐台预订信息?<br>" + whose + money) ? std::optional(Reach::OneTable)
                                                                                        : std::nullopt;
    switch (prompts.AskUnlikely(whose + "<br>同时预订的" + OthersOf(booking) + "，是否一起" + deed + "？<br>选“否”只" +
                                deed + table + "。" + money)) {
    case Answer::Yes: return Reach::WholeParty;
    case Answer::No: return Reach::OneTable;
    default: return {};
    }
}

} // namespace

QString OthersOf(const Booking &booking)
{
    constexpr int mostNamed = 12;
    // Of 14 other tables the first 12 are named, then "…" follows; the number in front still says
    // 14.
    const QString more = booking.others.size() > mostNamed ? "…" : "";
    return QString("另外%1张餐台[").arg(booking.others.size()) + booking.others.mid(0, mostNamed).join("、") + more +
           "]";
}

Booking BookingAt(const QString &period, QDate day, const std::vector<BookedTable> &tables)
{
    const std::vector<MealPeriod> periods = BookingPeriods(DM().db).All();
    const auto found = std::ranges::find(periods, period, &MealPeriod::name);
    // A period that isn't found, or whose start can't be read, gives an invalid time. The booking
    // then begins at the present time of day.
    const QTime start = found == periods.end() ? QTime() : QTime::fromString(found->start.trimmed(), "H:mm");
    const QString begins = start.isValid() ? MinuteText({ArrivalDate(day, start), start})
                                           : day.toString(Qt::ISODate) + ' ' + ClockTime();
    // The moments are compared as text. That works only while both are written alike, with the
    // year first and every part at full width.
    if (begins > MinuteText()) return {.mealPeriod = period, .arrival = begins, .tables = tables};
    // The start has passed, so the asked period may no longer fit. It is looked up again from the
    // new arrival time, and isn't kept when no period covers that.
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
    // The period can only be fixed when there is one. BookingAt() may have found none, and then
    // the operator must be able to choose.
    if (period == PeriodBox::Fixed && !dialog.Value().mealPeriod.isEmpty()) dialog.FixPeriod();
    return SavedIn(dialog);
}

std::optional<Booking> BookingCommands::Change(const SeenRow &chosen) const
{
    if (!CheckRight(RightTo::Change) || chosen.code.isEmpty()) return {};
    // Read again, because the list may be older than the booking's state. The checks below rest on
    // what is stored now.
    const Booking booking = Entry().Read(chosen);
    if (booking.state == BookingState::Cancelled) throw Error("该预订已经取消，不能修改！");
    if (booking.state == BookingState::Seated) throw Error(Bookings::IsOver);
    TF_yd_add dialog(booking, place_);
    return SavedIn(dialog);
}

std::optional<Reach> BookingCommands::Cancel(const SeenRow &chosen) const
{
    if (!CheckRight(RightTo::Cancel) || chosen.code.isEmpty()) return {};
    const Booking booking = Entry().Read(chosen);
    if (booking.state == BookingState::Cancelled || booking.state == BookingState::Seated)
        throw Error(BookingEntry::NotToCancel);
    // For a party the amount is the booking's whole deposit, and the text says it is due when all
    // are cancelled together. A single table shows only what is at stake for itself.
    const Money deposit = booking.others.isEmpty() ? Bookings(DM().db).DepositAtStake(chosen.code) : booking.deposit;
    const QString together = booking.others.isEmpty() ? "" : "一起取消";
    const auto reach = AskReach(booking, "取消", TextOf(deposit, together + "需退还"));
    if (reach) Entry().Cancel(chosen, *reach);
    return reach;
}

bool BookingCommands::Restore(const SeenRow &chosen) const
{
    if (!CheckRight(RightTo::Restore) || chosen.code.isEmpty()) return false;
    const Booking booking = Entry().Read(chosen);
    if (booking.state != BookingState::Cancelled) throw Error(BookingEntry::NotToRestore);
    return AskAndRestore(booking);
}

bool BookingCommands::RestoreAt(const QString &table, const QString &period, QDate day) const
{
    if (!CheckRight(RightTo::Restore)) return false;
    // The board knows a table, a period and a day but no number, so the cancelled booking is
    // looked up first. An empty number means there was none.
    const SeenRow cancelled = Entry().FindCancelled(table, period, day);
    if (cancelled.code.isEmpty()) throw Error("该餐台在[" + period + "]时段没有被取消过预订，不能恢复预订！");
    return AskAndRestore(Entry().Read(cancelled));
}

// Both ways to restore end here, after the right was checked. False means that the operator
// declined; a failure comes as an exception.
bool BookingCommands::AskAndRestore(const Booking &booking) const
{
    const Money deposit = Bookings(DM().db).DepositAtStake(booking.row.code);
    const auto reach = AskReach(booking, "恢复", TextOf(deposit, "需重新收取"));
    if (reach) Entry().Restore(booking.row, *reach);
    return reach.has_value();
}

} // namespace bookings
