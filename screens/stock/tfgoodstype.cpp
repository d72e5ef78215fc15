#include "screens/stock/tfgoodstype.h"

tfgoodstype::tfgoodstype(GoodsTypes &types, const Row *row, const SetupVariant &variant)
    : EditDialog(row ? "修改商品类型" : "新增商品类型", "分类信息")
{
    SetFieldKeys(variant.fieldKeys);
    const GoodsType old = row ? GoodsType::From(*row) : GoodsType();
    auto *name = AddField("分类名称：", new TextEdit(old.splx_mc));
    auto *remark = AddField("备    注：", new MemoEdit(old.splx_bz));

    Required(name, "分类名称尚未填写！");
    if (variant.uniqueNames)
        Check(
            name, [=, &types] { return !types.IsNameTaken(name->Value(), old.splx_bh); }, "该分类名称已经存在！");
    OnSave([=, &types] { return types.Save({old.splx_bh, name->Value(), remark->Value()}); });
}
