#include "rules/bookings/booking_periods.h"

#include "rules/setup_row.h"

Rows BookingPeriods::List() const { return db_.Query("select * from c_jcsd order by id"); }

std::vector<MealPeriod> BookingPeriods::All() const
{
    std::vector<MealPeriod> periods;
    for (const Row &row : List()) periods.push_back(MealPeriod::From(row));
    return periods;
}

QString BookingPeriods::Save(const MealPeriod &period)
{
    Transaction change(db_);
    RenameInBookings(change, period.jcsd_bh, period.jcsd_mc);
    const QString code = SaveSetupRow(change, "c_jcsd", "jcsd_bh", period.jcsd_bh,
                                      {
                                          {"jcsd_mc", period.jcsd_mc},
                                          {"jcsd_kssj", period.jcsd_kssj},
                                          {"jcsd_qc", "就餐时段：" + period.jcsd_mc + "，开始时间：" + period.jcsd_kssj},
                                      });
    change.Commit();
    return code;
}
