#include "rules/table_service/registration_change.h"

#include "rules/front_profile.h"
#include "rules/table_service/follow_up.h"
#include "rules/table_service/order_then_settle.h"
#include "rules/tables/tables.h"

namespace {

AddedItems Change(tdm &dm, const QString &number, const Registration &guests)
{
    Transaction change(dm.db);
    const auto row = change.First("select * from c_bkkd where bkkd_bh = $1 and bkkd_sfzd = 1 for update", number);
    if (!row) throw Error("该账单已经结账或取消，不能修改登记！");
    OpenBill bill = OpenBill::From(*row);
    const int joined = guests.guests - bill.bkkd_bkrs;
    bill.bkkd_bkrs = guests.guests;
    change.Execute("update c_bkkd set bkkd_bkrs = $1, bkkd_bz = $2, bkkd_fwy = $3, bkkd_yxygbh = $4 where bkkd_bh = $5",
                   guests.guests, guests.note.trimmed(), guests.waiters, guests.manager, number);
    const AddedItems items = SystemItems(dm.login, dm.printer).AddForGuests(change, bill, joined);
    change.Commit();
    return items;
}

} // namespace

void ModifyOpenRegistration(tdm &dm, const FrontScreens &screens, TableLock lock, const QString &number)
{
    const auto bill = OpenBills(dm.db).Find(number);
    const auto table = bill ? Tables(dm).Find(bill->bkkd_ctbh) : std::nullopt;
    if (!table) return;

    FollowUp after(dm);
    bool orderNext = false;
    const auto accept = [&](const Registration &guests) {
        const Missing missing = CheckRegistration(dm, guests);
        if (missing != Missing::Nothing) return missing;
        after.Add(Change(dm, number, guests));
        orderNext = guests.orderNext;
        return Missing::Nothing;
    };
    screens.registration({RegistrationTask::Change,
                          bill->bkkd_ctbh,
                          table->Trimmed("ctxx_mc"),
                          {bill->bkkd_bkrs, bill->bkkd_fwy, bill->bkkd_yxygbh, bill->bkkd_bz},
                          ThisFront().orderAfterRegistrationChange,
                          accept});
    after.Run();
    if (orderNext && MayOrder()) OrderThenSettle(dm, screens, std::move(lock), *bill, {bill->bkkd_ctbh});
}
