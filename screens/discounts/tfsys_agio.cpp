#include "screens/discounts/tfsys_agio.h"

#include "screens/discounts/tfagioplan.h"

tfsys_agio::tfsys_agio(Database &db) : SetupPage("优惠、促销设置"), plans_(db) { AddList(EditDiscountPlan(db)); }

ListPage::Description tfsys_agio::EditDiscountPlan(Database &db)
{
    return {
        .title = "优惠方案设置 ",
        .what = "优惠方案",
        .key = "yhfa_bh",
        .columns = {{"优惠方案名称", "yhfa_mc"},
                    {"折扣比例", "yhfa_zddzbl", Amount{}},
                    {"是否停用", "yhfa_sfjy", CheckBox{}},
                    {"适用时段", "period"},
                    {"起始有效日期", "first_day"},
                    {"终止有效日期", "last_day"}},
        .rows = [this] { return plans_.List(); },
        .edit = [&db](const Row *row) { return tfagioplan(db, row).Run(); },
        .mayRemove = {NotUsed([this](const Row &row) { plans_.MustBeUnused(row.Text("yhfa_bh")); }),
                      Confirmed("确定要删除该优惠方案信息吗？")},
        .remove = [this](const Row &row) { plans_.Remove(row.Text("yhfa_bh")); },
        .help = HelpText(
            "优惠方案设置",
            "优惠方案，也称为折扣优惠方案，是一套灵活、丰富的折扣条件设置。可以满足用户在不同时间段内，对菜品大类、小类、特殊消费项目设置折扣、"
            "促销条件。",
            "优惠方案可以设置多套。此处设置的优惠方案，在软件中设置“会员类型”、“餐台类型”的时候，可以直接选择。在结账的时候，"
            "也可以手动选择使用哪种优惠方案进行优惠。"),
    };
}
