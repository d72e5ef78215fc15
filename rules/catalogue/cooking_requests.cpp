#include "rules/catalogue/cooking_requests.h"

#include "core/pinyin.h"
#include "rules/setup_row.h"

namespace {

ColumnValues Values(const CookingRequest &request)
{
    return {
        {"zzyq_mc", request.text},
        {"zzyq_jm", MakeMnemonicCode(request.text)},
        {"zzyq_fyje", request.charge},
        {"zzyq_cpxlbh", request.category, "c_cpxl", "菜品小类"},
    };
}

} // namespace

CookingRequest CookingRequest::From(const Row &row)
{
    return {SeenRow::From(row, "zzyq_bh"), row.Text("zzyq_mc"), row.Amount("zzyq_fyje"), {row.Text("zzyq_cpxlbh")}};
}

Rows CookingRequests::List() const
{
    return db_.Query(
        "select c_zzyq.id, zzyq_bh, zzyq_mc, zzyq_fyje, zzyq_cpxlbh, case zzyq_cpxlbh when '-1' then '所有分类' "
        "else cpxl_mc end as syfw from c_zzyq left join c_cpxl on cpxl_bh = zzyq_cpxlbh order by zzyq_bh");
}

Rows CookingRequests::Categories() const { return db_.Query("select id, cpxl_bh, cpxl_mc from c_cpxl order by id"); }

bool CookingRequests::IsTaken(const QString &request, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_zzyq", request, exceptCode);
}

QString CookingRequests::Save(const CookingRequest &request, const CookingRequest &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_zzyq", request.row, Values(request), Values(before));
    change.Commit();
    return code;
}

void CookingRequests::Remove(const SeenRow &request) { RemoveSetupRow(db_, "c_zzyq", request); }
