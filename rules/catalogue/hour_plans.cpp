/*
 * Maps hourly price plans between HourPlan and the table c_jszd, and lists, saves and removes
 * them. Values and HourPlan::From are mirror images: a column added to one must be added to the
 * other, or it is lost on saving or loading. Dishes refer to a plan by its code in cpxx_jsfabh,
 * which is why saving a new plan touches c_cpxx too.
 */
#include "rules/catalogue/hour_plans.h"

#include "rules/setup_row.h"

namespace {

// Save calls this for both the new and the earlier plan, so the two lists name the same columns in
// the same order.
ColumnValues Values(const HourPlan &plan)
{
    return {
        {"jszd_mc", plan.name},
        {"jszd_fdje", plan.cap},
        {"jszd_sj1", plan.firstMinutes},
        {"jszd_je1", plan.firstPrice, ColumnValue::WithPrevious},
        {"jszd_sj2", plan.secondMinutes},
        {"jszd_je2", plan.secondPrice, ColumnValue::WithPrevious},
        {"jszd_sj3", plan.furtherMinutes},
        {"jszd_je3", plan.furtherPrice, ColumnValue::WithPrevious},
        {"jszd_dwsj", plan.unitMinutes},
        {"jszd_bzyxs", plan.partOfAnHour},
        {"jszd_sfzdxh", plan.startsAnew},
        {"jszd_xhsj", plan.startsAnewAfter, ColumnValue::WithPrevious},
        {"jszd_xhfdje", plan.capOfEachRound, ColumnValue::WithPrevious},
        {"jszd_sfzdzh", plan.becomesWholeDay},
        {"jszd_sj4", plan.wholeDayAfter, ColumnValue::WithPrevious},
        {"jszd_sj5", plan.wholeDayFrom, ColumnValue::WithPrevious},
    };
}

} // namespace

HourPlan HourPlan::From(const Row &row)
{
    // Designated initializers must follow the order in which HourPlan declares its fields.
    return {
        .row = SeenRow::From(row, "jszd_bh"),
        .name = row.Text("jszd_mc"),
        .cap = row.Amount("jszd_fdje"),
        .firstMinutes = row.Quantity("jszd_sj1"),
        .firstPrice = row.Amount("jszd_je1"),
        .secondMinutes = row.Quantity("jszd_sj2"),
        .secondPrice = row.Amount("jszd_je2"),
        .furtherMinutes = row.Quantity("jszd_sj3"),
        .furtherPrice = row.Amount("jszd_je3"),
        .unitMinutes = row.Quantity("jszd_dwsj"),
        .partOfAnHour = row.Int("jszd_bzyxs"),
        .startsAnew = row.Flag("jszd_sfzdxh"),
        .startsAnewAfter = row.Quantity("jszd_xhsj"),
        .capOfEachRound = row.Amount("jszd_xhfdje"),
        .becomesWholeDay = row.Flag("jszd_sfzdzh"),
        .wholeDayAfter = row.Quantity("jszd_sj4"),
        .wholeDayFrom = row.Text("jszd_sj5"),
    };
}

Rows HourPlans::List() const { return db_.Query("select * from c_jszd order by jszd_bh"); }

bool HourPlans::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_jszd", name, exceptCode);
}

QString HourPlans::Save(const HourPlan &plan, const HourPlan &before)
{
    // The plan and the clearing of old references are committed together, so no dish is charged by
    // a new plan it was never given.
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_jszd", plan.row, Values(plan), Values(before));
    if (plan.row.IsNew()) // dishes may still name a deleted plan that had this code
        change.Execute("update c_cpxx set cpxx_jsfabh = '' where cpxx_jsfabh = $1", code);
    change.Commit();
    return code;
}

// Dishes that name the plan are not changed here; their reference is cleared when a new plan gets
// the same code.
void HourPlans::Remove(const SeenRow &plan) { RemoveSetupRow(db_, "c_jszd", plan); }
