/*
 * Builds a setup page with one list of menus and, beneath it, the dishes and prices of a menu. The
 * description holds callbacks instead of data: rows, removal and details go through menus_, while
 * the edit dialog gets the Database itself. The callbacks keep this and a reference to db, so both
 * must outlive the list made from them.
 */
#include "screens/catalogue/tfsys_cookbook.h"

#include "screens/catalogue/tfcookbookedit.h"

// menus_ is initialised before the body runs, so it exists by the time the list is added and its
// callbacks can be called.
tfsys_cookbook::tfsys_cookbook(Database &db) : SetupPage("菜单设置"), menus_(db) { AddList(EditMenu(db)); }

ListPage::Description tfsys_cookbook::EditMenu(Database &db)
{
    // cd_bh ties the parts together: it is the key of the list, the code tested for use before
    // removal and the code that selects the detail rows.
    return {
        .title = "菜单设置 ",
        .what = "菜单",
        .key = "cd_bh",
        .columns = {{"编号", "cd_bh"}, {"菜单名称", "cd_mc"}, {"备注", "cd_bz"}, {"默认菜单", "cd_mr", CheckBox{}}},
        .rows = [this] { return menus_.List(); },
        .edit = [&db](const Row *row) { return tfcookbookedit(db, row).Run(); },
        .mayRemove = {NotBuiltIn("cd_xtnz", "该菜单为系统内置菜单，不允许删除！"),
                      Confirmed([](const Row &row) { return "确定要删除菜单[" + row.Text("cd_mc") + "]及其内容吗？"; }),
                      NotUsed([this](const Row &row) { menus_.MustBeUnused(row.Text("cd_bh")); })},
        .remove = [this](const SeenRow &row) { menus_.Remove(row); },
        .help = HelpText(
            "设置菜单及菜单内容",
            "这里的“菜单”，是指开台后，添加消费项目时，可以看到的消费项目的清单。菜单可以设置多套，不同的餐台类型，可以设置使用哪一个菜单。"
            "而各个菜单中可以设置不同的消费项目及不同的价格。\n"
            "    业务中，若要求不同的消费区域可以消费不同的项目，同一个消费项目在不同消费区域价格不同，那么，就需要在这里设置多个菜单。然后，"
            "在“餐台类型”设置中，选择合适的菜单，即可。",
            "顾客按菜单上的价格（标准价格、会员价格）付款。只调整某一个菜单的价格，在这里修改；所有菜单一起调价，在“菜品信息设置”中修改更方便。\n"
            "    若无多菜单的业务需要，则可以使用系统中的“默认菜单”。"),
        .details = {{
            .caption =
                [](const Row *menu) {
                    // The pointer is null when there is no menu to name, and then a caption
                    // without a name is used.
                    return menu ? "菜单[" + menu->Text("cd_mc") + "]的内容明细：" : "菜单内容明细：";
                },
            .rows = [this](const Row &menu) { return menus_.Dishes(menu.Text("cd_bh")); },
            .list = {.what = "菜品",
                     .key = "cpxx_bh",
                     .columns = {{"菜品编号", "cpxx_bh"},
                                 {"菜品名称", "cpxx_mc"},
                                 {"菜品类型", "cpxl_mc"},
                                 {"标准价格", "cdmx_cpbzdj", Amount{}},
                                 {"会员价格", "cdmx_cphydj", Amount{}}}},
        }},
    };
}
