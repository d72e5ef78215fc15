/*
 * Changes guests, staff and note of an open bill in one transaction and then goes on to ordering
 * if that is wanted. ModifyOpenRegistration shows what is stored and hands the screen an accept
 * function, which validates, calls Change and keeps the added items for FollowUp. The values that
 * were shown travel along to Change, which compares the staff with the new entries. FollowUp runs
 * after the screen has returned and before any ordering.
 */
#include "rules/table_service/registration_change.h"

#include "core/system_log.h"
#include "rules/front_profile.h"
#include "rules/table_service/follow_up.h"
#include "rules/table_service/order_then_settle.h"
#include "rules/tables/tables.h"

namespace {

// Who serves these guests, by the numbers that they have today.
Registration Shown(Database &db, const OpenBill &bill)
{
    // The waiters come in the order of the id array, which string_agg alone wouldn't promise.
    const auto staff = db.First(
        "select (select string_agg(ygxx_bh::text, ',' order by array_position(bkkd_fwyid, c_ygxx.id)) from c_ygxx "
        "where c_ygxx.id = any(bkkd_fwyid)) as waiters, "
        "(select ygxx_bh from c_ygxx where c_ygxx.id = bkkd_yxygid) as manager from c_bkkd where bkkd_bh = $1",
        bill.number);
    if (!staff) return {};
    return {bill.guests, staff->Text("waiters"), staff->Text("manager"), bill.note};
}

// Writing a number notes anew who has it, for both: whom the operator left alone stays the same person.
void ChangeStaff(Transaction &change, const Row &bill, const Registration &shown, const Registration &guests)
{
    // Compared as text, so the same waiters in another order count as a change.
    const bool sameWaiters = guests.waiters == shown.waiters, sameManager = guests.manager == shown.manager;
    if (sameWaiters && sameManager) return;
    change.Execute("update c_bkkd set bkkd_fwy = $1, bkkd_yxygbh = $2 where id = $3",
                   sameWaiters ? bill.Text("bkkd_fwy") : guests.waiters,
                   sameManager ? bill.Text("bkkd_yxygbh") : guests.manager, bill.Id());
    // Must follow the update above, which sets the ids anew from the numbers; the ids read before
    // it are put back.
    if (sameWaiters)
        change.Execute("update c_bkkd set bkkd_fwyid = $1::bigint[] where id = $2", bill.Text("bkkd_fwyid"), bill.Id());
    if (sameManager)
        change.Execute("update c_bkkd set bkkd_yxygid = $1 where id = $2", bill.Id("bkkd_yxygid"), bill.Id());
}

AddedItems Change(tdm &dm, const QString &number, const Registration &shown, const Registration &guests)
{
    Transaction change(dm.db);
    const auto row = change.First("select * from c_bkkd where bkkd_bh = $1 and bkkd_sfzd = 1 for update", number);
    if (!row) throw Error("该账单已经结账或取消，不能修改登记！");
    OpenBill bill = OpenBill::From(*row);
    // Counted from the locked row, not from what the form showed: 4 stored and 6 entered give 2,
    // the other way round -2.
    const int joined = guests.guests - bill.guests;
    LogChange(change, "修改开台", "餐台：" + bill.tableName + "，开台单号：" + number,
              {{"宾客人数", QString::number(bill.guests), QString::number(guests.guests)}, // fees may go by it,
               {"服务员工", shown.waiters, guests.waiters},                                // commissions by these
               {"营销经理", shown.manager, guests.manager}},
              frontDeskLogModule);
    // Comes after the log and the difference, which need the old number, and before AddForGuests,
    // which gets the bill with the new one.
    bill.guests = guests.guests;
    change.Execute("update c_bkkd set bkkd_bkrs = $1, bkkd_bz = $2 where bkkd_bh = $3", guests.guests,
                   guests.note.trimmed(), number);
    ChangeStaff(change, *row, shown, guests);
    const AddedItems items = SystemItems(dm.login, dm.printer).AddForGuests(change, bill, joined);
    change.Commit();
    return items;
}

} // namespace

void ModifyOpenRegistration(tdm &dm, const FrontScreens &screens, TableLock lock, const QString &number)
{
    const auto bill = OpenBills(dm.db).Find(number);
    const auto table = bill ? Tables(dm).Find(bill->table) : std::nullopt;
    if (!table) return;

    const Registration shown = Shown(dm.db, *bill);
    FollowUp after(dm);
    bool orderNext = false;
    // Works on locals by reference, so the screen must be done with it when it returns.
    const auto accept = [&](const Registration &guests) {
        CheckRegistration(dm, guests);
        after.Add(Change(dm, number, shown, guests));
        orderNext = guests.orderNext;
    };
    screens.registration({RegistrationTask::Change, bill->table, table->Trimmed("ctxx_mc"), shown,
                          ThisFront().orderAfterRegistrationChange, accept});
    after.Run();
    if (orderNext) OrderNext(dm, screens, std::move(lock), *bill, {bill->table});
}
