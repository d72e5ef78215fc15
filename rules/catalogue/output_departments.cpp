#include "rules/catalogue/output_departments.h"

#include "rules/setup_row.h"

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    const auto uses = sql.Query("select 1 from c_cpfamx where cpfamx_cpbmbh = $1 union all "
                                "select 1 from s_djxx where djxx_ywdwbh = $1 limit 1",
                                code);
    if (!uses.empty()) throw Error("该出品部已经在“出品方案”设置中被引用或者已经做过领料开单，不允许删除！");
}

} // namespace

Rows OutputDepartments::List() const { return db_.Query("select * from c_cpbm order by cpbm_bh"); }

bool OutputDepartments::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_cpbm", name, exceptCode);
}

QString OutputDepartments::Save(const OutputDepartment &department)
{
    Transaction change(db_);
    const QString code =
        SaveSetupRow(change, "c_cpbm", "cpbm_bh", department.cpbm_bh, {{"cpbm_mc", department.cpbm_mc}, {"cpbm_bz", department.cpbm_bz}});
    change.Commit();
    return code;
}

void OutputDepartments::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void OutputDepartments::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("delete from c_cpbm where cpbm_bh = $1", code); // first: it waits for whoever is naming it just now
    RefuseUsed(change, code);
    change.Commit();
}
