#include "rules/catalogue/all_day_plans.h"

#include "rules/setup_row.h"

AllDayPlan AllDayPlan::From(const Row &row)
{
    return {row.Text("jsqt_bh"),  row.Text("jsqt_mc"),     row.Text("jsqt_sj1"),  row.Text("jsqt_sj2"),
            row.Text("jsqt_sj3"), row.Amount("jsqt_kxsj"), row.Flag("jsqt_btayt")};
}

Rows AllDayPlans::List() const
{
    return db_.Query("select *, jsqt_sj1 || '点后进店按新一天计费，' || jsqt_sj2 || '点后离店追加半天费用，' || jsqt_sj3 ||"
                     " '点后进店的追加一天费用' as bz from c_jsqt order by jsqt_bh");
}

bool AllDayPlans::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_jsqt", name, exceptCode);
}

QString AllDayPlans::Save(const AllDayPlan &plan)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_jsqt", "jsqt_bh", plan.jsqt_bh,
                                      {
                                          {"jsqt_mc", plan.jsqt_mc},
                                          {"jsqt_sj1", plan.jsqt_sj1},
                                          {"jsqt_sj2", plan.jsqt_sj2},
                                          {"jsqt_sj3", plan.jsqt_sj3},
                                          {"jsqt_kxsj", plan.jsqt_kxsj},
                                          {"jsqt_btayt", plan.jsqt_btayt},
                                      });
    change.Commit();
    return code;
}

void AllDayPlans::Remove(const QString &code) { db_.Execute("delete from c_jsqt where jsqt_bh = $1", code); }
