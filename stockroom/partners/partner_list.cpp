/*
 * Columns and the add, change and delete commands shared by the partner screens. A derived list
 * describes its page with PartnerColumns, then creates the commands and places them itself. The
 * commands check the Partners right when they run, so a list can be open to someone who may not
 * edit it.
 */
#include "stockroom/partners/partner_list.h"

#include "core/tdm.h"
#include "rules/stock/stock_rights.h"
#include "stockroom/partners/tf_wldw_add.h"
#include "ui/forms/boxes.h"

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

Command PartnerList::Adding(const QString &caption, Partner::Kind proposed)
{
    // This is an assignment, so a list that later sets its own onAnswered loses the hint.
    Page().onAnswered = [=, this] { GetGrid().SetEmptyText("没有符合条件的单位，点击“" + caption + "”可以新增。"); };
    return {caption, "plus", [=, this] {
                if (!CheckRight(StockRight::Partners)) return;
                const auto added = TF_wldw_add({.kind = proposed}).Run();
                // Nothing was saved, so the list need not be asked again.
                if (!added) return;
                Query();
                GetGrid().GoTo(*added);
            }};
}

Command PartnerList::Changing()
{
    return ChangingRow("修改", "pencil", [](const Row &row) {
        // Read afresh by id, so the dialog starts from the stored partner and not from the columns
        // of the list.
        if (CheckRight(StockRight::Partners)) TF_wldw_add(Partners(DM().db).Read(row.Id())).Run();
    });
}

Command PartnerList::Removing()
{
    return RemovingRow([](const Row &row) {
        if (!CheckRight(StockRight::Partners)) return;
        Partners partners(DM().db);
        const Partner partner = partners.Read(row.Id());
        // A partner in use is refused before the question is put.
        partners.MustBeUnused(partner.row.code);
        if (ShowCautionBox("是否要删除该单位信息？") == BoxAnswer::Confirmed) partners.Remove(partner);
    });
}

} // namespace stockroom
