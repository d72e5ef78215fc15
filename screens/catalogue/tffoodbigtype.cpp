#include "screens/catalogue/tffoodbigtype.h"

tffoodbigtype::tffoodbigtype(BigCategories &categories, const Row *row)
    : EditDialog(row ? "修改菜品大类信息" : "新增菜品大类信息", "菜品大类信息")
{
    const BigCategory old = row ? BigCategory::From(*row) : BigCategory();
    auto *name = AddField("大类名称：", new TextEdit(old.cpdl_mc, 10));
    auto *remark = AddField("备    注：", new MemoEdit(old.cpdl_bz, 1000));

    Required(name, "菜品大类名称尚未填写！");
    Check(
        name, [=, &categories] { return !categories.IsNameTaken(name->Value(), old.cpdl_bh); }, "该菜品大类名称已经存在！");
    OnSave([=, &categories] { return categories.Save({old.cpdl_bh, name->Value(), remark->Value()}); });
}
