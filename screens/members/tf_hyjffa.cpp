/*
 * Describes the points plans and their exclusions to ListPage, which does the showing, editing and
 * removing through the callbacks given here. Each callback that reads or removes makes its own
 * PointsPlanSetup on the shared database. They hold that database by reference, so it has to
 * outlive the page.
 */
#include "screens/members/tf_hyjffa.h"

#include "rules/chain/scheme_download.h"
#include "screens/download_button.h"
#include "screens/members/tf_hyjffa_add.h"
#include "screens/setup_page.h"

namespace {

ListPage::Detail Exclusions(Database &db, const SetupVariant &variant)
{
    return {
        .caption =
            [](const Row *plan) {
                // There may be no chosen plan, and the caption is then empty.
                return plan ? "[" + plan->Text("hyjffa_mc") + "]积分方案中不参与积分的菜品" : QString();
            },
        .rows = [&db](const Row &plan) { return PointsPlanSetup(db).Exclusions(plan.Text("hyjffa_bh")); },
        .list = {.what = "不参与积分的菜品",
                 .key = "id",
                 .columns = {{"类型", "hyjffamx_lx", Choice{"对菜类不积分", "对菜品不积分"}}, {"名称", "mc"}},
                 .mayRemove = {Confirmed(variant.asksWhether ? "是否要删除该积分方案中的菜品信息吗?"
                                                             : "确定要删除该积分方案中的菜品信息吗?")},
                 .remove = [&db](const SeenRow &row) { PointsPlanSetup(db).RemoveExclusion(row); },
                 .gridKeys = false,
                 .menu = ListPage::Menu{.remove = "删除菜品", .replacesButtons = true}},
    };
}

ListPage::Description Plans(Database &db, const SetupVariant &variant)
{
    // The words for 积分方式 stand in the same order as in the combo box of TF_hyjffa_add, whose index
    // is the stored way; change both together. The edit callback copies the variant because it
    // runs long after the constructor's argument may be gone. In mayRemove the test for use is
    // listed ahead of the question, as there is no point in confirming the removal of a plan still
    // in use.
    return {
        .title = "会员积分设置 ",
        .what = "积分方案",
        .right = variant.rights.pointsPlans,
        .key = "hyjffa_bh",
        .columns = {{"积分方案名称", "hyjffa_mc"},
                    {"积分方式", "hyjffa_jffs", Choice{"按消费金额", "按折后金额", "按消费次数"}},
                    {"当前状态", "hyjffa_zt", Choice{"禁用", "可用"}},
                    {"备注", "hyjffa_bz"}},
        .rows = [&db] { return PointsPlanSetup(db).List(); },
        .edit = [&db, variant](const Row *row) { return TF_hyjffa_add(db, row, variant).Run(); },
        .mayRemove = {NotUsed([&db](const Row &row) { PointsPlanSetup(db).MustBeUnused(row.Text("hyjffa_bh")); }),
                      Confirmed("是否要删除该积分方案信息?")},
        .remove = [&db](const SeenRow &row) { PointsPlanSetup(db).Remove(row); },
        .gridKeys = variant.gridKeys,
        .help = HelpText(
            "会员积分设置",
            "会员（客户）是同行业竞争中相互争夺的宝贵资源，灵活的营销策略是制胜的关键。会员积分设置，"
            "实际上是一套控制会员积分在什么样情况下，产生多少会员积分的条件组合，也称为积分方案。\n"
            "    方案中可以选择是根据金额还是消费次数产生积分，及不产生积分的条件。条件丰富，设置灵活，以最大程序满足客户的业务需要。",
            "会员积分方案可以设置多套，对于不同类型的会员，可以选择使用不同的积分方案。"),
        .details = {Exclusions(db, variant)},
        .heading = "所有积分方案",
        .menu = ListPage::Menu(),
    };
}

} // namespace

TF_hyjffa::TF_hyjffa(Database &db, const SetupVariant &variant) : ListPage(Plans(db, variant))
{
    // The button asks for the same right as the page, and its last argument reloads the list so
    // that downloaded plans can appear.
    if (variant.downloadsSchemes)
        AddToBar(new DownloadButton(variant.rights.pointsPlans, "下载总店会员积分方案", DownloadPointsPlans,
                                    [this] { Load(); }));
}
