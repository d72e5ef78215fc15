/*
 * Reads and writes the employees in c_ygxx. From turns a row into an Employee, and Values turns an
 * Employee back into columns. Save hands the setup helper the columns of both the wanted and the
 * earlier state, then carries a changed name into the bookings and members that store it as text.
 * Save and Remove each work in one transaction whose commit comes last, so an error on the way
 * keeps the whole step from taking effect.
 */
#include "rules/staff/employees.h"

#include "core/pinyin.h"
#include "core/remote/link_settings.h"
#include "rules/setup_row.h"

namespace {

// Save calls this for both states, so the two lists name the same columns in the same order. The
// pinyin is derived from the name here and can't get out of step with it.
ColumnValues Values(const Employee &employee)
{
    return {
        {"ygxx_mc", employee.name},
        {"ygxx_mcjm", PinyinOfText(employee.name)},
        {"ygxx_yglxbh", employee.type, "c_yglx", "员工类型"},
        {"ygxx_ygbmbh", employee.department, "c_ygbm", "部门"},
        {"ygxx_gzzt", employee.state},
        {"ygxx_zw", employee.position},
        {"ygxx_xb", employee.sex},
        {"ygxx_csrq", employee.birthday},
        {"ygxx_sfzh", employee.identityCard},
        {"ygxx_lxdh", employee.phone},
        {"ygxx_lxdz", employee.address},
        {"ygxx_bz", employee.remark},
        {"ygxx_sycy", employee.servesCatering},
        {"ygxx_sykf", employee.servesRooms},
        {"ygxx_syxy", employee.servesLeisure},
    };
}

// Members and bookings store their employee's name. If somebody else here has it too, it may be him they mean.
void Rename(Transaction &change, const QString &from, const QString &to)
{
    // A new employee has no earlier name, and an empty one must not match the members and bookings
    // that name nobody.
    if (from.isEmpty() || change.First("select 1 from c_ygxx where ygxx_mc = $1", from)) return;
    // Bookings in another state than 0 keep the name they have. The members that follow are locked
    // in the order of m_bh, so that two renames at once queue up for them instead of blocking each
    // other.
    change.Execute("update c_ydxx set ydxx_ygmc = $2 where ydxx_ygmc = $1 and ydxx_zt = 0", from, to);
    // Other branches have employees of that name, too.
    change.Execute("update c_hygl set m_yxyg = $2 where m_bh in (select m_bh from c_hygl where m_yxyg = $1 "
                   "and m_fdmc in ('', $3) order by m_bh for update)",
                   from, to, LinkSettings::Read().FdName);
}

} // namespace

Employee Employee::From(const Row &row)
{
    // Type and department get the stored code alone; only the employee's own row goes through
    // SeenRow::From.
    return {
        .row = SeenRow::From(row, "ygxx_bh"),
        .name = row.Text("ygxx_mc"),
        .type = {row.Text("ygxx_yglxbh")},
        .department = {row.Text("ygxx_ygbmbh")},
        .state = row.Text("ygxx_gzzt"),
        .position = row.Text("ygxx_zw"),
        .sex = row.Text("ygxx_xb"),
        .birthday = row.Text("ygxx_csrq"),
        .identityCard = row.Text("ygxx_sfzh"),
        .phone = row.Text("ygxx_lxdh"),
        .address = row.Text("ygxx_lxdz"),
        .remark = row.Text("ygxx_bz"),
        .servesCatering = row.Flag("ygxx_sycy"),
        .servesRooms = row.Flag("ygxx_sykf"),
        .servesLeisure = row.Flag("ygxx_syxy"),
    };
}

Rows Employees::ServingGuests() const
{
    return db_.Query("select * from c_ygxx where ygxx_sycy <> 0 order by ygxx_bh");
}

Rows Employees::List() const
{
    // Left joins keep an employee in the list even if his type or department matches no row; its
    // name is null then.
    return db_.Query("select c_ygxx.*, yglx_mc, ygbm_mc from c_ygxx left join c_yglx on yglx_bh = ygxx_yglxbh"
                     " left join c_ygbm on ygbm_bh = ygxx_ygbmbh order by ygxx_bh");
}

bool Employees::IsNumberTaken(const QString &number) const
{
    // His own number counts as taken too, so ask only about a number that he doesn't have yet.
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
    // Has to follow the saving: Rename looks for others with the old name, and before the update
    // it would find this employee himself and give up.
    if (employee.name != before.name) Rename(change, before.name, employee.name);
    change.Commit();
    return number;
}

// His commission is worked out from the bills whenever somebody asks.
void Employees::Remove(const SeenRow &employee)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_ygxx", employee);
    // Bills refer to him by id, not by number or name. bkkd_fwyid is an array and may hold several
    // employees, hence any(); one hit in the bills or their lines is enough. The throw leaves
    // before the commit, so the deletion above doesn't take effect.
    if (change.First("select from c_bkkd where bkkd_yxygid = $1 or $1 = any(bkkd_fwyid) "
                     "union all select from c_bkkdmx where bkkdmx_jdrid = $1 limit 1",
                     employee.id))
        throw Error("该员工在账单中有业绩记录，删除后无法统计提成，不能删除！<br>"
                    "不再上班时，请在修改窗口把工作状态改为“停用”。");
    change.Commit();
}
