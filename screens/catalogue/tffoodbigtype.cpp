/*
 * Builds the entry form for one big dish category: the name is required and must be free, and both
 * fields go to the categories on saving.
 */
#include "screens/catalogue/tffoodbigtype.h"

tffoodbigtype::tffoodbigtype(BigCategories &categories, const Row *row)
    : EditDialog(row ? "修改菜品大类信息" : "新增菜品大类信息", "菜品大类信息")
{
    const NamedGroup old = row ? NamedGroup::From(*row) : NamedGroup();
    auto *name = AddField("大类名称：", new TextEdit(old.name, 10));
    auto *remark = AddField("备    注：", new MemoEdit(old.remark, 1000));

    Required(name, "菜品大类名称尚未填写！");
    // The categories are held by reference and must outlive the dialog.
    Check(
        name, [=, &categories] { return !categories.IsNameTaken(name->Value(), old.row.code); },
        "该菜品大类名称已经存在！");
    SaveTo(categories, [=] { return NamedGroup{old.row, name->Value(), remark->Value()}; });
}
