/*
 * Builds a setup page with a single list, described by callbacks that read, edit and remove rows
 * through warehouses_. Three conditions for a removal are listed with it.
 */
#include "screens/stock/tfsys_stock.h"

#include "screens/stock/tfstockedit.h"

tfsys_stock::tfsys_stock(Database &db, const SetupVariant &variant)
    : SetupPage("仓库设置", variant), warehouses_(db, variant.catalogue)
{
    AddList(EditStock());
}

ListPage::Description tfsys_stock::EditStock()
{
    // The lambdas capture this and reach warehouses_ and variant through it, so the description
    // must not be used after the page is gone. MustBeUnused is given the code in ckxx_bh, the same
    // column that serves as the list's key.
    return {
        .title = "物料仓库设置 ",
        .what = "仓库",
        .key = "ckxx_bh",
        .columns = {{"仓库名称", "ckxx_mc"},
                    {"是否禁用", "ckxx_jy", CheckBox{}},
                    {"备注", "ckxx_bz"},
                    {"默认仓库", "ckxx_mr", CheckBox{}}},
        .rows = [this] { return warehouses_.List(); },
        .edit = [this](const Row *row) { return tfstockedit(warehouses_, row, variant).Run(); },
        .mayRemove = {NotBuiltIn("ckxx_xtnz", "该仓库是系统内置仓库，不允许删除！"),
                      NotUsed([this](const Row &row) { warehouses_.MustBeUnused(row.Text("ckxx_bh")); }),
                      Confirmed("确定要删除该仓库信息吗？")},
        .remove = [this](const SeenRow &row) { warehouses_.Remove(row); },
        .help = HelpText(
            "仓库设置",
            "这里的仓库，主要用于对物料进行管理。如，物料的进货、调拨、领用等活动，都涉及到仓库管理；不同的仓库可以保存不同的物料，"
            "不同的部门也可以有自己的仓库。\n    所以，合理的对仓库进行划分，对物料的准确管理起着关键作用。",
            "在软件的“出品设置”窗口设置出品方案时，可以设置不同部门使用物料时，这些物料将从哪个仓库里出库（扣除库存）。"),
    };
}
