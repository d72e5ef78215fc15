#include "rules/office/log_book.h"

#include "core/system_log.h"
#include "rules/staff/administrator.h"

namespace {

QString DayText(QDate day) { return day.toString("yyyy-MM-dd"); }

// Later than any time of that day, also one with seconds.
QString EndOf(QDate day) { return DayText(day) + " 24"; }

} // namespace

Rows LogBook::Find(const DateRange &days, const QString &operatorName, const QString &text) const
{
    return dm_.db.QueryPeriod(
        "select * from c_xtrz where xtrz_rq between $1 and $2 and ($3::citext = '' or xtrz_czy = $3) "
        "and ($4::text = '%%' or exists (select from unnest(array[xtrz_lx, xtrz_nr, xtrz_yyzdmc, xtrz_jsjmc, "
        "xtrz_mkmc]) field where field::text ilike $4 escape '')) order by xtrz_rq desc, id desc",
        DayText(days.first), EndOf(days.last), operatorName, '%' + text.trimmed() + '%');
}

bool LogBook::Clear(const DateRange &days)
{
    if (!IsAdministrator()) throw Error("只有系统管理员“admin”可以进行日志清理操作！");
    if (!dm_.prompts.ConfirmIrreversible("确定要删除当前时间段内的日志记录吗？")) return false;
    Transaction change(dm_.db);
    change.Execute("delete from c_xtrz where xtrz_rq between $1 and $2", DayText(days.first), EndOf(days.last));
    WriteSystemLog(change, "清理日志", "清理" + DayText(days.first) + "至" + DayText(days.last) + "的日志记录",
                   "系统日志");
    change.Commit();
    return true;
}
