/*
 * Asks for a new unit's name, place and scope, refuses a name already in use, and hands back the
 * saved name as the dialog's result.
 */
#include "setup/stock/tfgoodsunit.h"

tfgoodsunit::tfgoodsunit(GoodsUnits &units) : EditDialog("新增商品单位", "单位信息")
{
    auto *name = AddField("单位名称：", new TextEdit);
    auto *place = AddField("显示顺序：", new NumberEdit);
    auto *use = AddField("适用范围：", new ChoiceEdit({{"0", "物料和菜品"}, {"1", "仅用于物料"}, {"2", "仅用于菜品"}}, "0"));

    Required(name, "单位名称尚未填写！");
    Check(
        name, [=, &units] { return !units.IsTaken(name->Value()); }, "该计量单位名称已经存在！");
    OnSave([=, &units] {
        units.Add({name->Value(), place->Value(), use->Value().toInt()});
        return name->Value();
    });
}
