#include "rules/tables/areas.h"

#include "rules/setup_row.h"

Rows Areas::List() const { return db_.Query("select * from c_ctqy where ctqy_mkbh = 0 and ctqy_xtnz = 0 order by ctqy_bh"); }

bool Areas::IsNameTaken(const QString &name, const QString &exceptCode) const { return IsSetupNameTaken(db_, "c_ctqy", name, exceptCode); }

QString Areas::Save(const Area &area, WorkedBy point)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_ctqy", "ctqy_bh", area.ctqy_bh, {{"ctqy_mc", area.ctqy_mc}, {"ctqy_bz", area.ctqy_bz}});
    if (area.ctqy_bh.isEmpty()) {
        change.Execute("delete from c_yyzdqy where yyzdqy_qybh = $1", code); // of a deleted area that had this code
        if (point == WorkedBy::BuiltInPoint)
            change.Execute("insert into c_yyzdqy (yyzdqy_zdbh, yyzdqy_qybh) select yyzd_bh, $1 from c_yyzd where yyzd_xtnz = 1", code);
    }
    change.Commit();
    return code;
}

void Areas::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("delete from c_ctqy where ctqy_bh = $1", code); // first: it waits for whoever is naming it just now
    if (!change.Query("select 1 from c_ctxx where ctxx_ctqybh = $1 limit 1", code).empty())
        throw Error("已经存在属于该区域的餐台，不允许删除该餐台区域信息！");
    change.Commit();
}
