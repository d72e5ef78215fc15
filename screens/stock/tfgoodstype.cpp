/*
 * Adds or changes a category of goods; its name is required and, if the variant says so, must be
 * unique.
 */
#include "screens/stock/tfgoodstype.h"

tfgoodstype::tfgoodstype(GoodsTypes &types, const Row *row, const SetupVariant &variant)
    : EditDialog(row ? "修改商品类型" : "新增商品类型", "分类信息")
{
    SetFieldKeys(variant.fieldKeys);
    const NamedGroup old = row ? NamedGroup::From(*row) : NamedGroup();
    auto *name = AddField("分类名称：", new TextEdit(old.name));
    auto *remark = AddField("备    注：", new MemoEdit(old.remark));

    Required(name, "分类名称尚未填写！");
    if (variant.uniqueNames)
        Check(
            name, [=, &types] { return !types.IsNameTaken(name->Value(), old.row.code); }, "该分类名称已经存在！");
    // Runs after the constructor has returned, so it holds copies of old and of the field
    // pointers.
    SaveTo(types, [=] { return NamedGroup{old.row, name->Value(), remark->Value()}; });
}
