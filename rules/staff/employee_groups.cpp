#include "rules/staff/employee_groups.h"

#include "rules/setup_row.h"

namespace {

QString Table(GroupedBy kind) { return kind == GroupedBy::Type ? "c_yglx" : "c_ygbm"; }
QString ColumnOf(GroupedBy kind, const char *ending) { return Table(kind).mid(2) + ending; }

void RefuseUsed(Sql &sql, GroupedBy kind, const QString &code)
{
    const auto isUsed = [&](const QString &uses) { return !sql.Query(uses + " limit 1", code).empty(); };
    if (kind == GroupedBy::Type) {
        if (isUsed("select 1 from c_ygxx where ygxx_yglxbh = $1")) throw Error("已经存在属于该类型的员工信息，该员工类型不允许删除！");
        if (isUsed("select 1 from c_ygtc where ygtc_yglxbh = $1")) throw Error("已经存在该类型员工的提成设置，该员工类型不允许删除！");
    } else if (isUsed("select 1 from c_yyzd where yyzd_ssbmbh = $1 union all select 1 from c_ygxx where ygxx_ygbmbh = $1")) {
        throw Error("该部门信息已经在“营业站点”或“员工信息”设置中被引用，不允许删除！");
    }
}

} // namespace

Rows EmployeeGroups::List() const
{
    const QString code = ColumnOf(kind_, "_bh");
    return db_.Query("select id, " + code + " as code, " + ColumnOf(kind_, "_mc") + " as name, " + ColumnOf(kind_, "_bz") +
                     " as remark from " + Table(kind_) + " order by " + code);
}

bool EmployeeGroups::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, Table(kind_), name, exceptCode);
}

QString EmployeeGroups::Save(const EmployeeGroup &group)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, Table(kind_), ColumnOf(kind_, "_bh"), group.code,
                                      {{ColumnOf(kind_, "_mc"), group.name}, {ColumnOf(kind_, "_bz"), group.remark}});
    change.Commit();
    return code;
}

void EmployeeGroups::MustBeUnused(const QString &code) const { RefuseUsed(db_, kind_, code); }

void EmployeeGroups::Remove(const QString &code)
{
    Transaction change(db_);
    // First: it waits for whoever is naming it just now.
    change.Execute("delete from " + Table(kind_) + " where " + ColumnOf(kind_, "_bh") + " = $1", code);
    RefuseUsed(change, kind_, code);
    change.Commit();
}
