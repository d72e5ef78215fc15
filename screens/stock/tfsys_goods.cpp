/*
 * Brings together the lists for goods, their categories, their units and the conversions between
 * units on one page. Each Edit method describes one list: its columns, how its rows are read, and
 * what happens on a command. The constructor passes these descriptions to AddList(). Their
 * callbacks work on goods_, types_, units_ and conversions_, which the page holds for as long as
 * it is in use.
 */
#include "screens/stock/tfsys_goods.h"

#include "core/setting_log.h"
#include "screens/catalogue/tfgoodsunit.h"
#include "screens/stock/tfgoodsedit.h"
#include "screens/stock/tfgoodstype.h"
#include "screens/stock/tfunitconvert.h"
#include "ui/forms/boxes.h"

#include <QTabWidget>

tfsys_goods::tfsys_goods(Database &db, const SetupVariant &variant)
    : SetupPage("物料信息设置 ", variant), db_(db), goods_(db, variant.catalogue), types_(db), units_(db),
      conversions_(db)
{
    AddList(EditGoods());
    AddList(EditGoodsType());
    AddList(EditUnit());
    ListPage &conversions = AddList(EditConversion());
    // The reference from AddList() is kept for this: a variant can open the page on the
    // conversions, which otherwise come last.
    if (variant.opensOnConversions) PageControl1->setCurrentWidget(&conversions);
}

ListPage::Description tfsys_goods::EditGoods()
{
    // Before a removal, the use of the goods is checked first and the question comes second, so
    // nobody confirms a removal that is then refused. The edit dialog gets the database and not
    // goods_, as it also works with dishes, categories and units.
    return {
        .title = "物料信息管理 ",
        .what = "物料",
        .key = "spxx_bh",
        .columns = {{"物料编码", "spxx_bh"},
                    {"名称", "spxx_mc"},
                    {"物料类型", "splx_mc"},
                    {"单位", "spxx_dw"},
                    {"成本价", "spxx_dj", Amount{}},
                    {"库存下限", "spxx_kcxx", Amount{}},
                    {"保质期", "spxx_bzq", Amount{}},
                    {"是否停用", "spxx_jy", CheckBox{}},
                    {"备注", "spxx_bz"}},
        .rows = [this] { return goods_.List(); },
        .edit = [this](const Row *row) { return tfgoodsedit(db_, row, variant).Run(); },
        .mayRemove = {NotUsed([this](const Row &row) { goods_.MustBeUnused(row.Text("spxx_bh")); }),
                      Confirmed("确定要删除该物料信息信息吗？")},
        .remove = [this](const SeenRow &row) { goods_.Remove(row); },
        .help = HelpText(
            "物料信息管理",
            "此处的物料，是指餐饮企业在制作消费项目时，需要的原材料或者日常用品。例如，制作菜品时用到的佐料、食材，打扫卫生用的拖把等。"
            "在这里做好设置后，可以配合软件的库存管理模块，实现物料的领取、出入库等精确管理。\n"
            "    若需要进一步管理物料的消费情况，可以在设置菜品信息时，设置所包含的成份（物料），在宾客消费菜品时，软件会自动计算物料库存。",
            "在进行物料信息录入前，需要先设置物料的“分类”、“单位”及物料的单位转换关系。若平时业务中不需要对物料进行管理，"
            "这里可以不进行设置。"),
    };
}

ListPage::Description tfsys_goods::EditGoodsType()
{
    // These categories are also offered in the goods dialog and in the filter of the conversions,
    // and both read them from the database through GoodsTypes.
    return {
        .title = "物料分类设置 ",
        .what = "物料分类",
        .key = "splx_bh",
        .columns = {{"分类名称", "splx_mc"}, {"备注", "splx_bz"}},
        .rows = [this] { return types_.List(); },
        .edit = [this](const Row *row) { return tfgoodstype(types_, row, variant).Run(); },
        .mayRemove = {NotUsed([this](const Row &row) { types_.MustBeUnused(row.Text("splx_bh")); }),
                      Confirmed("确定要删除该商品类型信息吗？")},
        .remove = [this](const SeenRow &row) { types_.Remove(row); },
        .help = HelpText("物料分类设置", "物料分类，就是设置物料的类型信息。在录入物料时，对其进行归类，方便管理。",
                         "在进行分类前，建议先考虑好要如何划分，以免造成混乱。"),
    };
}

ListPage::Description tfsys_goods::EditUnit()
{
    // The name of a unit is its key, and goods refer to their unit by that name.
    return {
        .title = "物料单位设置 ",
        .what = "物料单位",
        .key = "dw_mc",
        .columns = {{"单位名称", "dw_mc"},
                    {"适用范围", "dw_syfw", Choice{"物料和菜品", "仅用于物料", "仅用于菜品"}},
                    {"显示顺序", "dw_xh", Number{}}},
        .rows = [this] { return units_.List(); },
        .edit = [this](const Row *row) { return tfgoodsunit(units_, row, variant).Run(); },
        .mayRemove = {Confirmed("确定要删除该商品单位信息吗？")},
        .remove = [this](const SeenRow &row) { units_.Remove(row); },
        .help = HelpText(
            "物料单位设置", "此处的物料单位是指物料的计量单位。如，千克、吨、两等。",
            "物料单位在设置时，有一个所属分类的选择，用于设置这个计量单位是只用于物料、菜品、还是都适用。显示顺序用于控制在选择单位信息时，"
            "是靠前还是靠后显示。"),
    };
}

ListPage::Description tfsys_goods::EditConversion()
{
    // The rows of this list are goods, so removing a conversion is a command of its own and not
    // the removal of a row. The goods item itself is meant to stay.
    const auto remove = [this](const Row &goods) {
        const QString name = goods.Text("spxx_mc");
        if (ShowCautionBox("确定要删除菜品[" + name + "]的单位换算设置吗？") != BoxAnswer::Confirmed) return;
        // Created after the confirmation, so a refusal gets no entry. It takes its words from the
        // row before the conversion is removed, and lives until the function ends.
        const SettingLog log("删除单位换算", "物料：" + name + "，小单位：" + goods.Text("dwzh_xdw") + "，大单位：" +
                                                 goods.Text("dwzh_ddw"));
        conversions_.Remove(SeenRow::From(goods, "spxx_bh"));
    };
    // The list has neither an edit nor a remove callback; the two commands at the end do that
    // work. The two columns with the same caption hold the ratio of the unit just before them. The
    // filter and the search also use fields that aren't shown as columns, such as spxx_lxbh and
    // spxx_txm, so the rows from List() must contain them.
    return {
        .title = "物料单位换算设置 ",
        .what = "物料",
        .key = "spxx_bh",
        .columns = {{"物料编码", "spxx_bh"},
                    {"名称", "spxx_mc"},
                    {"所属分类", "splx_mc"},
                    {"基本单位", "spxx_dw"},
                    {"小单位", "dwzh_xdw"},
                    {"比例", "dwzh_xdwzhbl", Shortest{}},
                    {"大单位", "dwzh_ddw"},
                    {"比例", "dwzh_ddwzhbl", Shortest{}}},
        .rows = [this] { return conversions_.List(); },
        .help = HelpText(
            "物料单位换算设置",
            "物料单位换算，是指设置不同计量单位之间的换算关系。如，某物料有箱、瓶两种单位，可以设置一箱可以换算成十瓶。在进行物料采购时，"
            "根据使用的单位，便于自动计算。",
            "若实际业务中，不涉及物料单位换算，则此处可以不用设置。"),
        .filters = {{"物料类型：", "所有类型", "spxx_lxbh",
                     [this] { return OptionsOf(types_.List(), "splx_bh", "splx_mc"); }}},
        .search = ListSearch{"输入物料信息查询：", {"spxx_bh", "spxx_jm", "spxx_txm", "spxx_mc"}},
        .commands = {{"大小单位换算比例",
                      [this](const Row &goods) { tfunitconvert(conversions_, units_, goods, variant).Run(); }},
                     {"删除大小单位换算比例", remove}},
    };
}
