#include "screens/catalogue/tfgoodsout_bm.h"

tfgoodsout_bm::tfgoodsout_bm(OutputDepartments &departments, const Row *row) : EditDialog(row ? "修改出品部" : "新增出品部", "部门信息")
{
    const OutputDepartment old = row ? OutputDepartment::From(*row) : OutputDepartment();
    auto *name = AddField("出品部门名称：", new TextEdit(old.cpbm_mc));
    auto *remark = AddField("备　　注：", new MemoEdit(old.cpbm_bz));
    remark->setDisabled(row && row->Flag("cpbm_xtnz"));

    Required(name, "出品部门名称尚未填写！");
    Check(
        name, [=, &departments] { return !departments.IsNameTaken(name->Value(), old.cpbm_bh); }, "该出品部名称已经存在。请检查确认！");
    OnSave([=, &departments] { return departments.Save({old.cpbm_bh, name->Value(), remark->Value()}); });
}
