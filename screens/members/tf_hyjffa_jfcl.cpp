/*
 * Offers the dish categories for ticking and returns the ticked ones as rows that TF_hyjffa_add
 * can put straight into its list.
 */
#include "screens/members/tf_hyjffa_jfcl.h"

#include "core/made_row.h"
#include "rules/catalogue/dish_categories.h"
#include "ui/lists/tick_list.h"

TF_hyjffa_jfcl::TF_hyjffa_jfcl(Database &db) : EditDialog("添加不积分菜类", "选择不积分的菜类", "保存(F5)", "退出(Esc)")
{
    std::vector<Option> all = OptionsOf(DishCategoryTree(db), "cpxl_bh", "cpxl_mc");
    // An option without a code names no category that could be excluded.
    std::erase_if(all, [](const Option &category) { return category.code.isEmpty(); });
    AddWide(categories_ = new TickList("菜类名称", all, {}));
    categories_->setMinimumHeight(360);
    categories_->setFocus();
    // Nothing is written here; the caller collects the ticks through Ask.
    OnSave([] { return QString(); });
}

Rows TF_hyjffa_jfcl::Ask()
{
    Rows ticked;
    if (!Run()) return ticked;
    for (const Row &category : categories_->Ticked())
        ticked.push_back(
            MakeRow({{"id", category.Id()}, {"bh", category.Text("code")}, {"mc", category.Text("name")}}));
    return ticked;
}
