#include "rules/staff/employees.h"

#include "core/pinyin.h"
#include "rules/setup_row.h"

namespace {

ColumnValues Values(const Employee &employee)
{
    return {
        {"ygxx_mc", employee.ygxx_mc},
        {"ygxx_mcjm", PinyinOfText(employee.ygxx_mc)},
        {"ygxx_yglxbh", employee.ygxx_yglxbh, "c_yglx", "员工类型"},
        {"ygxx_ygbmbh", employee.ygxx_ygbmbh, "c_ygbm", "部门"},
        {"ygxx_gzzt", employee.ygxx_gzzt},
        {"ygxx_zw", employee.ygxx_zw},
        {"ygxx_xb", employee.ygxx_xb},
        {"ygxx_csrq", employee.ygxx_csrq},
        {"ygxx_sfzh", employee.ygxx_sfzh},
        {"ygxx_lxdh", employee.ygxx_lxdh},
        {"ygxx_lxdz", employee.ygxx_lxdz},
        {"ygxx_bz", employee.ygxx_bz},
        {"ygxx_sycy", employee.ygxx_sycy},
        {"ygxx_sykf", employee.ygxx_sykf},
        {"ygxx_syxy", employee.ygxx_syxy},
    };
}

} // namespace

Employee Employee::From(const Row &row)
{
    return {
        .row = SeenRow::From(row, "ygxx_bh"),
        .ygxx_mc = row.Text("ygxx_mc"),
        .ygxx_yglxbh = {row.Text("ygxx_yglxbh")},
        .ygxx_ygbmbh = {row.Text("ygxx_ygbmbh")},
        .ygxx_gzzt = row.Text("ygxx_gzzt"),
        .ygxx_zw = row.Text("ygxx_zw"),
        .ygxx_xb = row.Text("ygxx_xb"),
        .ygxx_csrq = row.Text("ygxx_csrq"),
        .ygxx_sfzh = row.Text("ygxx_sfzh"),
        .ygxx_lxdh = row.Text("ygxx_lxdh"),
        .ygxx_lxdz = row.Text("ygxx_lxdz"),
        .ygxx_bz = row.Text("ygxx_bz"),
        .ygxx_sycy = row.Flag("ygxx_sycy"),
        .ygxx_sykf = row.Flag("ygxx_sykf"),
        .ygxx_syxy = row.Flag("ygxx_syxy"),
    };
}

Rows Employees::ServingGuests() const
{
    return db_.Query("select * from c_ygxx where ygxx_sycy <> 0 order by ygxx_bh");
}

Rows Employees::List() const
{
    return db_.Query("select c_ygxx.*, yglx_mc, ygbm_mc from c_ygxx left join c_yglx on yglx_bh = ygxx_yglxbh"
                     " left join c_ygbm on ygbm_bh = ygxx_ygbmbh order by ygxx_bh");
}

bool Employees::IsNumberTaken(const QString &number) const
{
    return !db_.Query("select 1 from c_ygxx where ygxx_bh = $1", number).empty();
}

bool Employees::IsNameTaken(const QString &name, const QString &exceptNumber) const
{
    return IsSetupNameTaken(db_, "c_ygxx", name, exceptNumber);
}

QString Employees::Save(const Employee &employee, const Employee &before)
{
    Transaction change(db_);
    const QString number = SaveSetupRow(change, "c_ygxx", employee.row, Values(employee), Values(before));
    change.Commit();
    return number;
}

// His commission is worked out from the bills whenever somebody asks.
void Employees::Remove(const SeenRow &employee)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_ygxx", employee);
    if (change.First("select from c_bkkd where bkkd_yxygid = $1 or $1 = any(bkkd_fwyid) "
                     "union all select from c_bkkdmx where bkkdmx_jdrid = $1 limit 1",
                     employee.id))
        throw Error("该员工在账单中有业绩记录，删除后无法统计提成，不能删除！<br>"
                    "不再上班时，请在修改窗口把工作状态改为“停用”。");
    change.Commit();
}
