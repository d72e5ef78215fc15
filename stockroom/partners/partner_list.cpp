#include "stockroom/partners/partner_list.h"

#include "core/tdm.h"
#include "rules/stock/stock_rights.h"
#include "stockroom/partners/tf_wldw_add.h"

namespace stockroom {

Columns PartnerList::PartnerColumns(const Columns &own)
{
    return Joined({
        {{"单位类型", "wldw_lx", Choice{"供货商", "客户"}},
         {"单位名称", "wldw_mc"},
         {"联系人", "wldw_lxr"},
         {"联系电话", "wldw_lxdh"},
         {"联系地址", "wldw_lxdz"}},
        own,
        {{"默认单位", "wldw_mr", Choice{"否", "是"}},
         {"单位状态", "wldw_jy", Choice{"禁用", "可用"}},
         {"备注", "wldw_bz"}},
    });
}

void PartnerList::Edit(const Partner &partner)
{
    if (!CheckRight(StockRight::Partners)) return;
    const auto saved = TF_wldw_add(partner).Run();
    if (!saved) return;
    Query();
    GetGrid().GoTo(*saved);
}

Command PartnerList::Adding(const QString &caption, Partner::Kind proposed)
{
    return {caption, "plus", [=, this] { Edit({.wldw_lx = proposed}); }};
}

Command PartnerList::Changing()
{
    return OnRow("修改", "pencil", [this](const Row &row) { Edit(Partner::From(row)); });
}

Command PartnerList::Removing(Partners::Log log)
{
    return OnRow("删除", "bin", [=, this](const Row &row) {
        if (!CheckRight(StockRight::Partners)) return;
        Partners partners(DM().db);
        partners.MustBeUnused(row.Text("wldw_bh"));
        if (!IsConfirmed("是否要删除该单位信息？")) return;
        partners.Remove(Partner::From(row), log);
        Query();
    });
}

} // namespace stockroom
