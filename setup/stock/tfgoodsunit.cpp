#include "setup/stock/tfgoodsunit.h"

tfgoodsunit::tfgoodsunit(GoodsUnits &units, const Row *row) : EditDialog(row ? "修改商品单位" : "新增商品单位", "单位信息")
{
    const bool isNew = !row;
    auto *name = AddField("单位名称：", new TextEdit(row ? row->Text("dw_mc") : QString()));
    name->setEnabled(isNew); // goods and dishes refer to it by name
    auto *order = AddField("显示顺序：", new NumberEdit(row ? row->Int("dw_xh") : 0));
    auto *use = AddField("适用范围：",
                         new ChoiceEdit({{"0", "物料和菜品"}, {"1", "仅用于物料"}, {"2", "仅用于菜品"}}, row ? row->Text("dw_syfw") : "0"));

    Required(name, "单位名称尚未填写！");
    Check(
        name, [=, &units] { return !isNew || !units.IsTaken(name->Value()); }, "该计量单位名称已经存在！");
    OnSave([=, &units] {
        const GoodsUnit unit{name->Value(), order->Value(), use->Value().toInt()};
        isNew ? units.Add(unit) : units.Change(unit);
        return unit.dw_mc;
    });
}
