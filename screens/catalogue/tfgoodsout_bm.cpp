/*
 * Builds the form for one output department, with a required name that must be free, and passes
 * name and remark to the departments on saving.
 */
#include "screens/catalogue/tfgoodsout_bm.h"

tfgoodsout_bm::tfgoodsout_bm(OutputDepartments &departments, const Row *row)
    : EditDialog(row ? "修改出品部" : "新增出品部", "部门信息")
{
    const NamedGroup old = row ? NamedGroup::From(*row) : NamedGroup();
    auto *name = AddField("出品部门名称：", new TextEdit(old.name));
    auto *remark = AddField("备　　注：", new MemoEdit(old.remark));
    // Only the remark of a flagged row is locked; its name can still be changed.
    remark->setDisabled(row && row->Flag("cpbm_xtnz"));

    Required(name, "出品部门名称尚未填写！");
    Check(
        name, [=, &departments] { return !departments.IsNameTaken(name->Value(), old.row.code); },
        "该出品部名称已经存在。请检查确认！");
    SaveTo(departments, [=] { return NamedGroup{old.row, name->Value(), remark->Value()}; });
}
