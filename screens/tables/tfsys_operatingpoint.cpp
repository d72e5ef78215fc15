/*
 * Shows the operating points as a single list in a settings page. The list reads and removes rows
 * through points_, while the edit dialog also gets the areas, departments and plans to choose
 * from.
 */
#include "screens/tables/tfsys_operatingpoint.h"

#include "screens/tables/tfoperatingpointedit.h"

tfsys_operatingpoint::tfsys_operatingpoint(Database &db)
    : SetupPage("营业站点设置"), points_(db), areas_(db), departments_(db, GroupedBy::Department), plans_(db)
{
    AddList(EditPoint());
}

// The functions in the description hold this page and use its members when they are called, so the
// list must not outlive the page.
ListPage::Description tfsys_operatingpoint::EditPoint()
{
    return {
        .title = "营业站点 ",
        .what = "营业站点",
        .key = "yyzd_bh",
        .columns = {{"营业点名称", "yyzd_mc"}, {"所属部门", "ygbm_mc"}, {"出品方案", "cpfa_mc"}, {"备注", "yyzd_bz"}},
        .rows = [this] { return points_.List(); },
        .edit =
            [this](const Row *row) { return tfoperatingpointedit(points_, areas_, departments_, plans_, row).Run(); },
        .mayRemove = {Confirmed("确定要删除该营业站点吗？")},
        .remove = [this](const SeenRow &row) { points_.Remove(row); },
        .help = HelpText(
            "营业站点",
            "营业站点可以直观的理解为营业场所中，可以为客户提供开台、下单、收银服务的工作台。营业站点中，可以设置该站点可以管理的"
            "餐台区域，及物料的出品方案。\n    操作员打开软件登录时，可以选择一个合适的营业站点。它是对业务进行精细管理的重要设置。"
            "可根据实际业务需要进行设置。",
            "若实际经营业务并不复杂，不需要详细划分营业点，则此处不需要做其它设置，只使用“默认营业站点”即可。"),
    };
}
