/*
 * Changes the registration of an open bill through ModifyOpenRegistration and checks what ends up
 * in the bill, its lines and the log. The fixture opens a table for four guests; Change then plays
 * the operator, editing the preset the screen was given and handing it back. Staff are compared by
 * number and also by the person behind it, since a number can pass to someone else.
 */
#include "rules/table_service/registration_change.h"

#include "rules/table_service/guest_opening.h"
#include "tests/rules/tables/opening_test.h"

namespace {

class RegistrationChangeTest : public OpeningTest {
protected:
    RegistrationChangeTest()
    {
        Registers({.guests = 4, .waiters = "1001,1002", .manager = "1003", .note = "靠窗"});
        GuestOpening(dm, screens).OpenTableGuest(TableLock::Take("牡丹"), "B1"); // its type brings tea for each guest
    }
    void Change(const std::function<void(Registration &)> &change)
    {
        screens.registration = [=](const RegistrationTask &task) {
            // Starting from the preset sends untouched fields back as they came, so a test alters
            // just what it names.
            Registration guests = task.preset;
            change(guests);
            task.accept(guests);
            return RegistrationEnd::Accepted;
        };
        ModifyOpenRegistration(dm, screens, TableLock::Take("牡丹"), BillAt("牡丹"));
    }
    QString Tea() { return Value("select string_agg(trim_scale(bkkdmx_cpsl)::text, ' ' order by id) from c_bkkdmx"); }
};

} // namespace

TEST_F(RegistrationChangeTest, OnlyWhatTheOperatorChangesIsDifferentAfterwards)
{
    Change([](Registration &guests) { guests.waiters = "1002"; });
    EXPECT_EQ(Value("select concat_ws('|', bkkd_bkrs, bkkd_fwy, bkkd_yxygbh, bkkd_bz) from c_bkkd"),
              "4|1002|1003|靠窗");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '修改开台'"),
              "餐台：牡丹，开台单号：" + BillAt("牡丹") + "，服务员工：原1001,1002，现1002")
        << "who earns a commission";
}

TEST_F(RegistrationChangeTest, WhoeverServesStaysWhenHisNumberIsGivenToSomebodyElse)
{
    const auto staff = [&] {
        // Looks up names by the stored staff ids, keeping the waiters in their stored order.
        return Value("select concat(array(select ygxx_mc from unnest(bkkd_fwyid) with ordinality served (who, place) "
                     "join c_ygxx on c_ygxx.id = who order by place), ' ', "
                     "(select ygxx_mc from c_ygxx where id = bkkd_yxygid)) from c_bkkd");
    };
    dm.db.Execute("update c_ygxx set ygxx_mc = 'W' || ygxx_bh");
    // W1001 and W1003 give up their numbers, which the two new people take over.
    dm.db.Execute("update c_ygxx set ygxx_bh = 'X' || ygxx_bh where ygxx_bh in ('1001', '1003')");
    dm.db.Execute("insert into c_ygxx (ygxx_bh, ygxx_mc) values ('1001', 'new'), ('1003', 'newer')");

    Change([](Registration &guests) { guests.guests = 5; });
    EXPECT_EQ(staff(), "{W1001,W1002} W1003");
    // A number entered now means its present holder, so 1001 is the new person.
    Change([](Registration &guests) { guests.manager = "1001"; });
    EXPECT_EQ(staff(), "{W1001,W1002} new");
    // The 1001 already in the list still means W1001, while the added 1003 is looked up afresh.
    Change([](Registration &guests) { guests.waiters += ",1003"; });
    EXPECT_EQ(staff(), "{W1001,W1002,newer} new");
}

TEST_F(RegistrationChangeTest, GuestsWhoJoinBringTheirItems)
{
    EXPECT_EQ(Tea(), "4");
    Change([](Registration &guests) { guests.guests = 6; });
    // The two extra guests get a line of their own; the line of 4 isn't raised to 6.
    EXPECT_EQ(Tea(), "4 2");
    prompts.Expect("宾客人数减少了，账单上仍有[茶位6位]。没有用过的，请退菜！");
    Change([](Registration &guests) { guests.guests = 3; });
    EXPECT_EQ(Tea(), "4 2"); // who leaves has been served
}
