/*
 * Builds the form for one small dish category and ties it to a big one. The variant decides which
 * keys move between fields, whether the print switches are seen, whether names must be unique and
 * how new codes are formed.
 */
#include "screens/catalogue/tffoodsmalltype.h"

#include "rules/catalogue/big_categories.h"

tffoodsmalltype::tffoodsmalltype(DishCategories &categories, const BigCategories &bigOnes, const Row *row,
                                 const SetupVariant &variant)
    : EditDialog(row ? "修改菜品小类信息" : "新增菜品小类信息", "菜品小类信息")
{
    SetFieldKeys(variant.fieldKeys);
    const DishCategory old = row ? DishCategory::From(*row) : DishCategory();
    const bool isPlain = variant.plainDishCategories;
    auto *name = AddField("小类名称：", isPlain ? new TextEdit(old.name) : new TextEdit(old.name, 10));
    auto *big = AddField("所属大类：",
                         new ChoiceEdit(OptionsOf(bigOnes.List(), "cpdl_bh", "cpdl_mc"), old.bigCategory.code));
    auto *remark = AddField("备    注：", new MemoEdit(old.remark));
    auto *notInKitchen = AddField("", new TickEdit("本类菜品不在后厨单上打印", old.offKitchenTickets));
    auto *notAtCheckDesk = AddField("", new TickEdit("本类菜品不在划菜单上打印", old.offCheckTickets));
    // Hidden switches are still read on saving, so the plain variant hands back the stored print
    // settings as they were.
    for (TickEdit *printSwitch : {notInKitchen, notAtCheckDesk}) printSwitch->setHidden(isPlain);

    Required(name, "菜品小类名称尚未填写！");
    // Comes before the required check, so that an empty list leads to a hint where to add big
    // categories.
    Check(
        big, [=] { return big->count() > 0; }, "还没有菜品大类。请先在菜品信息设置的“菜品大类设置”中添加！");
    Required(big, "请选择本菜品小类所属的大类！");
    if (variant.uniqueNames)
        Check(
            name, [=, &categories] { return !categories.IsNameTaken(name->Value(), old.row.code); },
            "该菜品小类名称已经存在！");
    const auto read = [=] {
        return DishCategory{old.row,         name->Value(),         big->Chosen(),
                            remark->Value(), notInKitchen->Value(), notAtCheckDesk->Value()};
    };
    // before is filled once, while the form is being built, and keeps the first state of the
    // fields. The call of read() inside runs at saving, so both are passed for comparison.
    OnSave([=, &categories, before = read()] {
        return categories.Save(read(), before,
                               isPlain ? DishCategories::NewCode::Dated : DishCategories::NewCode::Counted);
    });
}
