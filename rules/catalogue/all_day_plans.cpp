#include "rules/catalogue/all_day_plans.h"

#include "rules/setup_row.h"

namespace {

ColumnValues Values(const AllDayPlan &plan)
{
    return {
        {"jsqt_mc", plan.name},           {"jsqt_sj1", plan.newDayAfter},   {"jsqt_sj2", plan.halfDayAfter},
        {"jsqt_sj3", plan.wholeDayAfter}, {"jsqt_kxsj", plan.graceMinutes}, {"jsqt_btayt", plan.partCountsAsDay},
    };
}

} // namespace

AllDayPlan AllDayPlan::From(const Row &row)
{
    return {SeenRow::From(row, "jsqt_bh"), row.Text("jsqt_mc"),       row.Text("jsqt_sj1"),  row.Text("jsqt_sj2"),
            row.Text("jsqt_sj3"),          row.Quantity("jsqt_kxsj"), row.Flag("jsqt_btayt")};
}

Rows AllDayPlans::List() const
{
    return db_.Query(
        "select *, jsqt_sj1 || '点后进店按新一天计费，' || jsqt_sj2 || '点后离店追加半天费用，' || jsqt_sj3 ||"
        " '点后进店的追加一天费用' as bz from c_jsqt order by jsqt_bh");
}

bool AllDayPlans::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_jsqt", name, exceptCode);
}

QString AllDayPlans::Save(const AllDayPlan &plan, const AllDayPlan &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_jsqt", plan.row, Values(plan), Values(before));
    change.Commit();
    return code;
}

void AllDayPlans::Remove(const SeenRow &plan) { RemoveSetupRow(db_, "c_jsqt", plan); }
