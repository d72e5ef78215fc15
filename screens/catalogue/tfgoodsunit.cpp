/*
 * Builds the form for one unit of measure with its place in the order and its range of use.
 */
#include "screens/catalogue/tfgoodsunit.h"

tfgoodsunit::tfgoodsunit(GoodsUnits &units, const Row *row, const SetupVariant &variant)
    : EditDialog(row ? "修改商品单位" : "新增商品单位", "单位信息")
{
    SetFieldKeys(variant.fieldKeys);
    auto *name = AddField("单位名称：", new TextEdit(row ? row->Trimmed("dw_mc") : QString()));
    auto *place = AddField("显示顺序：", new NumberEdit(row ? row->Int("dw_xh") : 0));
    auto *use = AddField("适用范围：", new ChoiceEdit({{"0", "物料和菜品"}, {"1", "仅用于物料"}, {"2", "仅用于菜品"}},
                                                      row ? row->Text("dw_syfw") : "0"));
    name->setEnabled(!row);

    Required(name, "单位名称尚未填写！");
    // An existing unit keeps its name, which would be found as taken by itself, so only new names
    // are checked.
    if (!row)
        Check(
            name, [=, &units] { return !units.IsTaken(name->Value()); }, "该计量单位名称已经存在！");
    AskIfNotPrintable(name);
    // The id is copied now, so the row need not outlive the constructor; a new unit gets 0.
    SaveTo(units, [=, id = row ? row->Id() : 0] {
        return GoodsUnit{{name->Value(), id}, place->Value(), use->Value().toInt()};
    });
}
