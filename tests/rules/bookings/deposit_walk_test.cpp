/*
 * Walks a party of booked tables through forty random deeds: cancelling, restoring, opening,
 * undoing an opening, moving the day, raising the deposit and adding a table. After each deed the
 * money according to the log must equal the deposits still held on bookings plus those on open
 * bills, which the test tracks itself in bills_. A refused deed is noted and the walk goes on, so
 * refusals must keep the sums intact too. The test parameter seeds the dice, so a failing walk can
 * be repeated.
 */
#include "rules/bookings/booking_entry.h"
#include "rules/bookings/bookings.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

#include <QRegularExpression>

#include <random>

namespace {

// Whatever is done with the tables of a party: the reception holds what the log says that it took, no table is booked
// twice, and each table of a meal names the same deposit, since any of them may be opened first.
class DepositWalkTest : public DataModuleTest, public testing::WithParamInterface<int> {
protected:
    // Gives 0 to sides - 1; sides must be above zero. The plain remainder keeps a seed's walk the
    // same with every standard library, which std::uniform_int_distribution does not promise.
    int Roll(int sides) { return int(dice_() % unsigned(sides)); }

    Money TakenByLog() const
    {
        // A text with 原1000元 and 现1100元 counts -1000 and +1100, so a change adds just its
        // difference of 100.
        static const QRegularExpression amount("(原|现|收取押金：|退还押金：)(-?[0-9.]+)元");
        Money taken;
        for (const Row &row : dm.db.Query("select xtrz_nr from c_xtrz"))
            for (const auto &found : amount.globalMatch(row.Text("xtrz_nr")))
                if (found.captured(1) == "原" || found.captured(1) == "退还押金：") taken -= Money(found.captured(2));
                else taken += Money(found.captured(2));
        return taken;
    }
    Money Held() const
    {
        // Each table repeats the party's deposit, so max counts it once: three tables at 1000 hold
        // 1000, not 3000. A row without ydxx_zh is grouped by its own id and counts as a party by
        // itself.
        return dm.db
            .First("select coalesce(sum(deposit), 0) as held from (select max(ydxx_ydyj) as deposit from c_ydxx "
                   "where ydxx_zt = 0 group by coalesce(nullif(ydxx_zh, ''), ydxx_id), BookedDay(ydxx_ydsj)) party")
            ->Amount("held");
    }
    int Doubles(const QString &what, const QString &each)
    {
        return Value("select count(*) from (select 1 from c_ydxx where ydxx_zt = 0 group by BookedDay(ydxx_ydsj), " +
                     each + " having count(" + what + ") > 1) doubles")
            .toInt();
    }

    // Their bills: the last one that is cancelled gives the money back.
    void Open(const QString &id)
    {
        Transaction change(dm.db);
        // The right side is evaluated first, so if TakeUp throws, no entry appears in bills_.
        bills_[id] = Bookings(dm.db).TakeUp(change, id);
        change.Commit();
    }
    void CancelOpening(const QString &id)
    {
        const auto bill = bills_.find(id);
        if (bill == bills_.end()) return;
        // Another open bill inherits the money: with bills of 1000 and 0, cancelling the first
        // returns nothing and leaves the second at 1000. bills_ changes only after the commit, so
        // a throw before it leaves the expected sum alone.
        const auto heir = std::ranges::find_if(bills_, [&](const auto &other) { return other.first != id; });
        Transaction change(dm.db);
        Bookings(dm.db).ExpectAgain(change, id, heir == bills_.end() ? bill->second : Money());
        change.Commit();
        if (heir != bills_.end()) heir->second += bill->second;
        bills_.erase(bill);
    }
    void Change(const QString &id, Reach reach, const std::function<void(Booking &)> &typed)
    {
        const Booking before = entry_.Read({id});
        Booking booking = before;
        typed(booking);
        entry_.SaveChangedBooking(booking, before, reach);
    }
    void Step(const QString &id, int deed, Reach reach)
    {
        switch (deed) {
        case 0: return entry_.Cancel({id}, reach);
        case 1: return entry_.Restore({id}, reach);
        case 2: return Open(id);
        case 3: return CancelOpening(id);
        case 4:
            // Just three days to choose from, so tables of the party part and meet again often.
            return Change(id, reach,
                          [&](Booking &booking) { booking.arrival = QString("2090-05-0%1 19:00").arg(1 + Roll(3)); });
        case 5: return Change(id, reach, [](Booking &booking) { booking.deposit += Money("100"); });
        default:
            return Change(id, reach, [&](Booking &booking) {
                const QString table = QString("A%1").arg(1 + Roll(8));
                if (table != booking.tables.front().code) booking.tables.push_back({table, table});
            });
        }
    }

    BookingEntry entry_{dm.db, BookedFrom::List};
    std::map<QString, Money> bills_; // by booking
    std::mt19937 dice_{unsigned(GetParam())};
};

} // namespace

TEST_P(DepositWalkTest, TheDepositOfAPartyIsThereOnce)
{
    entry_.SaveNewBooking({.customer = "王先生",
                           .phone = "555",
                           .mealPeriod = "晚餐",
                           .arrival = "2090-05-01 19:00",
                           .deposit = Money("1000"),
                           .tables = {{"A1", "A1"}, {"A2", "A2"}, {"A3", "A3"}}});
    QStringList steps;
    for (int i = 0; i < 40; ++i) {
        // Read anew because deeds can change the rows. Cancelled bookings stay in the draw so that
        // they can be restored, and the fixed order lets the same roll pick the same row.
        const Rows bookings = dm.db.Query("select ydxx_id, ydxx_ctbh from c_ydxx order by id");
        const Row &booking = bookings[size_t(Roll(int(bookings.size())))];
        const int deed = Roll(7);
        const Reach reach = Roll(2) ? Reach::WholeParty : Reach::OneTable;
        const QString refusal = RefusalOf([&] { Step(booking.Text("ydxx_id"), deed, reach); });
        steps << QString("%1 %2 %3 ").arg(booking.Text("ydxx_ctbh")).arg(deed).arg(int(reach)) + refusal;
        Money onBills;
        for (const auto &[id, money] : bills_) onBills += money;
        // Stops at the first deed that breaks a rule and prints the steps up to it.
        ASSERT_EQ(TakenByLog(), Held() + onBills) << steps.join('\n').toStdString();
        ASSERT_EQ(Doubles("*", "ydxx_ctbh"), 0) << steps.join('\n').toStdString();
        ASSERT_EQ(Doubles("distinct ydxx_ydyj", "coalesce(nullif(ydxx_zh, ''), ydxx_id)"), 0)
            << steps.join('\n').toStdString();
    }
}

// Each of these found a fault once.
INSTANTIATE_TEST_SUITE_P(Seeds, DepositWalkTest, testing::Values(89, 134, 188));
