#include "rules/tables/table_types.h"

#include "rules/setup_row.h"

namespace {

// The list as a whole, in its order.
void WriteItems(Transaction &change, const QString &code, const std::vector<AutomaticItem> &items)
{
    change.Execute("delete from c_zdjd where zdjd_ctlxbh = $1", code);
    QStringList dishes, quantities;
    for (const AutomaticItem &item : items) {
        dishes << item.zdjd_cpbh;
        quantities << item.zdjd_cpsl.Exact();
    }
    MustStillExist(change, "c_cpxx", dishes, "菜品");
    change.Execute("insert into c_zdjd (zdjd_ctlxbh, zdjd_cpbh, zdjd_cpsl) select $1, dish, quantity "
                   "from unnest($2::citext[], $3::numeric[]) with ordinality item (dish, quantity, place) order by place",
                   code, dishes, quantities);
}

} // namespace

TableType TableType::From(const Row &row)
{
    return {
        .ctlx_bh = row.Text("ctlx_bh"),
        .ctlx_mc = row.Text("ctlx_mc"),
        .ctlx_cdbh = row.Text("ctlx_cdbh"),
        .ctlx_zdxfje = row.Amount("ctlx_zdxfje"),
        .ctlx_zdxflx = row.Int("ctlx_zdxflx"),
        .ctlx_fwfabh = row.Text("ctlx_fwfabh"),
        .ctlx_yhfabh = row.Text("ctlx_yhfabh"),
        .ctlx_zdjdlx = AutomaticItems(row.Int("ctlx_zdjdlx")),
        .ctlx_xtnz = row.Flag("ctlx_xtnz"),
    };
}

Rows TableTypes::List() const
{
    return db_.Query("select c_ctlx.*, cd_mc, fwffa_mc, yhfa_mc from c_ctlx left join c_cd on cd_bh = ctlx_cdbh"
                     " left join c_fwffa on fwffa_bh = ctlx_fwfabh left join c_yhfa on yhfa_bh = ctlx_yhfabh"
                     " where ctlx_mkbh = 0 order by ctlx_bh");
}

Rows TableTypes::ForTables() const
{
    return db_.Query("select ctlx_bh, ctlx_mc from c_ctlx where ctlx_mkbh = 0 and ctlx_xtnz = 0 order by ctlx_bh");
}

Rows TableTypes::Items(const QString &code) const
{
    return db_.Query(
        "select c_zdjd.*, cpxx_mc, cpxx_dw from c_zdjd join c_cpxx on cpxx_bh = zdjd_cpbh where zdjd_ctlxbh = $1 order by c_zdjd.id", code);
}

bool TableTypes::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_ctlx", name, exceptCode);
}

QString TableTypes::Save(const TableType &type)
{
    Transaction change(db_);
    MustStillExist(change, "c_cd", type.ctlx_cdbh, "菜单");
    MustStillExist(change, "c_fwffa", type.ctlx_fwfabh, "服务费方案");
    MustStillExist(change, "c_yhfa", type.ctlx_yhfabh, "优惠方案");
    const QString code = SaveSetupRow(change, "c_ctlx", "ctlx_bh", type.ctlx_bh,
                                      {
                                          {"ctlx_mc", type.ctlx_mc},
                                          {"ctlx_cdbh", type.ctlx_cdbh},
                                          {"ctlx_zdxfje", type.ctlx_zdxfje},
                                          {"ctlx_zdxflx", type.ctlx_zdxflx},
                                          {"ctlx_fwfabh", type.ctlx_fwfabh},
                                          {"ctlx_yhfabh", type.ctlx_yhfabh},
                                          {"ctlx_zdjdlx", int(type.ctlx_zdjdlx)},
                                      });
    WriteItems(change, code, type.ctlx_zdjdlx == AutomaticItems::None ? std::vector<AutomaticItem>() : type.items);
    change.Commit();
    return code;
}

void TableTypes::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("delete from c_ctlx where ctlx_bh = $1", code); // first: it waits for whoever is naming it just now
    if (!change.Query("select 1 from c_ctxx where ctxx_ctlxbh = $1 limit 1", code).empty())
        throw Error("已经存在该类型的餐台，不允许删除该餐台类型信息！");
    change.Execute("delete from c_zdjd where zdjd_ctlxbh = $1", code);
    change.Commit();
}
