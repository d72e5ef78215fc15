#include "rules/settlement/service_fee_plans.h"

#include "rules/setup_row.h"

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from c_ctlx where ctlx_fwfabh = $1 limit 1", code).empty())
        throw Error("该服务费方案已经在“餐台类型”设置中被引用，不允许删除！");
}

} // namespace

ServiceFeePlan ServiceFeePlan::From(const Row &row)
{
    return {row.Text("fwffa_bh"),
            row.Text("fwffa_mc"),
            row.Text("fwffa_bz"),
            {row.Text("fwffa_jflx"), row.Amount("fwffa_jfje"), row.Amount("fwffa_fdje"), row.Flag("fwffa_jy")}};
}

Rows ServiceFeePlans::List() const { return db_.Query("select * from c_fwffa order by fwffa_bh"); }

QString ServiceFeePlans::Save(const ServiceFeePlan &plan)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_fwffa", "fwffa_bh", plan.fwffa_bh,
                                      {
                                          {"fwffa_mc", plan.fwffa_mc},
                                          {"fwffa_jflx", plan.fee.fwffa_jflx},
                                          {"fwffa_jfje", plan.fee.fwffa_jfje},
                                          {"fwffa_fdje", plan.fee.fwffa_fdje},
                                          {"fwffa_jy", plan.fee.fwffa_jy},
                                          {"fwffa_bz", plan.fwffa_bz},
                                      });
    change.Commit();
    return code;
}

void ServiceFeePlans::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void ServiceFeePlans::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("delete from c_fwffa where fwffa_bh = $1", code); // first: it waits for whoever is naming it just now
    RefuseUsed(change, code);
    change.Commit();
}
