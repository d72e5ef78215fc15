/*
 * Keeps the areas as named groups, and refuses to delete one that still has tables.
 */
#include "rules/tables/areas.h"

Areas::Areas(Database &db)
    : NamedGroups(
          db, "c_ctqy",
          {{"select 1 from c_ctxx where ctxx_ctqybh = $1", "已经存在属于该区域的餐台，不允许删除该餐台区域信息！"}},
          "ctqy_mkbh = 0 and ctqy_xtnz = 0")
{
}

void Areas::Begin(Transaction &change, const QString &code)
{
    // Rows left under the same code go first, so that the area isn't assigned twice.
    change.Execute("delete from c_yyzdqy where yyzdqy_qybh = $1", code);
    change.Execute("insert into c_yyzdqy (yyzdqy_zdbh, yyzdqy_qybh) select yyzd_bh, $1 from c_yyzd where yyzd_xtnz = 1",
                   code);
}
