/*
 * Gives the shared named-group rules their table and the query that blocks deleting a type while
 * goods still have it.
 */
#include "rules/stock/goods_types.h"

GoodsTypes::GoodsTypes(Database &db)
    : NamedGroups(db, "s_splx",
                  {{"select 1 from s_spxx where spxx_lxbh = $1", "已经存在该类型的商品，不允许删除该商品类型！"}})
{
}
