#include "screens/members/tf_khgl_khlx.h"

#include "rules/chain/scheme_download.h"
#include "rules/members/member_types.h"
#include "screens/download_button.h"
#include "screens/members/tf_khlx_add.h"
#include "screens/setup_page.h"

namespace {

ListPage::Description Types(Database &db, const SetupVariant &variant)
{
    return {
        .title = "会员类型设置 ",
        .what = "会员类型",
        .right = variant.rights.memberTypes,
        .key = "hyjb_bh",
        .columns = {{"类型名称", "hyjb_mc"}, {"优惠方案", "yhfa_mc"}, {"积分方案", "hyjffa_mc"}},
        .rows = [&db] { return MemberTypes(db).List(); },
        .edit = [&db, variant](const Row *row) { return TF_khlx_add(db, row, variant).Run(); },
        .mayRemove = {NotUsed([&db](const Row &row) { MemberTypes(db).MustBeUnused(row.Text("hyjb_bh")); }),
                      Confirmed(variant.asksWhether ? "是否要删除该会员类型信息?" : "确定要删除该会员类型信息吗?")},
        .remove = [&db](const SeenRow &row) { MemberTypes(db).Remove(row); },
        .gridKeys = variant.gridKeys,
        .help = HelpText("会员类型设置",
                         "会员类型，或者称为会员级别，用以对会员进行归类管理。在会员管理模块中添加会员信息时，"
                         "可以对会员进行分类（选择这里设置的会员类型），以方便业营销策略的实施。",
                         "若在会员管理上有积分的考虑，请先在“会员积分设置”中设置好会员积分的方案，再设置会员类型。"),
    };
}

} // namespace

TF_khgl_khlx::TF_khgl_khlx(Database &db, const SetupVariant &variant) : ListPage(Types(db, variant))
{
    if (variant.downloadsSchemes)
        AddToBar(new DownloadButton(variant.rights.memberTypes, "下载总店会员类型", DownloadMemberTypes,
                                    [this] { Load(); }));
}
