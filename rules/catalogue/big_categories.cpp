#include "rules/catalogue/big_categories.h"

BigCategories::BigCategories(Database &db)
    : NamedGroups(
          db, "c_cpdl",
          {{"select 1 from c_cpxx where cpxx_dlbh = $1", "已经存在该大类菜品，不允许删除该菜品大类信息！"},
           {"select 1 from c_cpxl where cpxl_ssdlbh = $1", "已经存在属于该大类的菜品小类，该菜品大类不允许删除！"}},
          "cpdl_xtnz = 0")
{
}

void BigCategories::Begin(Transaction &change, const QString &code)
{
    change.Execute("delete from c_yhfamx where yhfamx_yhlx = 0 and yhfamx_xmbh = $1", code);
}
