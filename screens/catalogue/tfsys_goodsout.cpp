/*
 * Builds the setup page that decides which department makes the dishes of a category and which
 * warehouse they are taken from. It has two lists: output plans, with the contents of a plan
 * beneath, and the departments those plans refer to. Both descriptions work through plans_ and
 * departments_ by way of this, so the page must outlive its lists. Showing the page goes back to
 * the first tab before the common work of SetupPage is done.
 */
#include "screens/catalogue/tfsys_goodsout.h"

#include "screens/catalogue/tfgoodsout_bm.h"
#include "screens/catalogue/tfgoodsoutedit.h"

namespace {

// Shared by the help texts of both lists, so a change here shows in the two of them.
const QString hint = "这里的出品方案可以设置多个，即可以为不同营业站点设置不同的出品方案。";

}

tfsys_goodsout::tfsys_goodsout(Database &db) : SetupPage("出品设置"), plans_(db), departments_(db)
{
    // Plans are added first, which makes them the tab that FormShow goes back to.
    AddList(EditOutputPlan());
    AddList(EditDepartment());
}

void tfsys_goodsout::FormShow()
{
    // The tab is chosen before the base class handles the showing, so SetupPage::FormShow already
    // finds the first tab current.
    GoToFirstTab();
    SetupPage::FormShow();
}

ListPage::Description tfsys_goodsout::EditOutputPlan()
{
    // The plan dialog is also given departments_, since a plan assigns categories to departments.
    // Removal asks for a confirmation that names the plan and says its contents go too.
    return {
        .title = "出品方案设置 ",
        .what = "出品方案",
        .key = "cpfa_bh",
        .columns = {{"出品方案名称", "cpfa_mc"}, {"备注", "cpfa_bz"}, {"默认方案", "cpfa_mr", CheckBox{}}},
        .rows = [this] { return plans_.List(); },
        .edit = [this](const Row *row) { return tfgoodsoutedit(plans_, departments_, row).Run(); },
        .mayRemove = {NotBuiltIn("cpfa_xtnz", "该方案为系统内置出品方案，不允许删除！"), Confirmed([](const Row &row) {
                          return "确定要删除出品方案[" + row.Text("cpfa_mc") + "]及其内容吗？";
                      })},
        .remove = [this](const SeenRow &row) { plans_.Remove(row); },
        .help = HelpText(
            "出品方案设置",
            "出品方案中，主要有出品部门和出品仓库的设置。消费项目的出品部门和出品仓库设置后，表示该部门消费这类项目的时候，"
            "项目的出入库，均从对应的仓库里发生。",
            hint),
        .details = {{
            .caption =
                [](const Row *plan) {
                    // Without a current plan the pointer is null, so the name may be read only in
                    // the first branch.
                    return plan ? "出品方案[" + plan->Text("cpfa_mc") + "]的内容明细：" : "出品方案明细：";
                },
            .rows = [this](const Row &plan) { return plans_.Outputs(plan.Text("cpfa_bh")); },
            .list = {.what = "方案内容",
                     .key = "id",
                     .columns = {{"菜品分类", "cpxl_mc"}, {"出品部门", "cpbm_mc"}, {"出品仓库", "ckxx_mc"}}},
        }},
    };
}

ListPage::Description tfsys_goodsout::EditDepartment()
{
    // Unlike a plan, a department can be referred to from elsewhere, so its removal has a test for
    // use as well as the one for built-in entries.
    return {
        .title = "出品部设置 ",
        .what = "出品部",
        .key = "cpbm_bh",
        .columns = {{"出品部名称", "cpbm_mc"}, {"备注", "cpbm_bz"}},
        .rows = [this] { return departments_.List(); },
        .edit = [this](const Row *row) { return tfgoodsout_bm(departments_, row).Run(); },
        .mayRemove = {NotBuiltIn("cpbm_xtnz", "该出品部为系统内置出品部，不允许删除！"),
                      NotUsed([this](const Row &row) { departments_.MustBeUnused(row.Text("cpbm_bh")); }),
                      Confirmed("确定要删除该出品部信息吗？")},
        .remove = [this](const SeenRow &row) { departments_.Remove(row); },
        .help = HelpText(
            "出品部设置",
            "大中型餐饮企业一般会设置多个出品部，如餐饮部往往会对不同类型的消费项目指定不同的后厨来制作。为了对各个后厨进行成本控制和"
            "出品统计，就需要知道消费项目是哪个后厨加工制作的，同时实现对不同后厨的出品业绩进行统计分析。",
            hint),
    };
}
