/*
 * Edits one named group, an employee type or a department; the kind of the groups chooses the
 * titles and messages, and a null row means a new one.
 */
#include "screens/staff/tfemployee_lx_bm.h"

tfemployee_lx_bm::tfemployee_lx_bm(EmployeeGroups &groups, const Row *row, const QString &nameCaption,
                                   const SetupVariant &variant)
    : EditDialog((row ? "修改" : "新增") + QString(groups.Kind() == GroupedBy::Type ? "员工类型" : "行政部门"),
                 groups.Kind() == GroupedBy::Type ? "员工类型" : "部门")
{
    SetFieldKeys(variant.fieldKeys);
    const bool isType = groups.Kind() == GroupedBy::Type;
    const NamedGroup old = row ? NamedGroup::From(*row) : NamedGroup();
    auto *name = AddField(nameCaption, new TextEdit(old.name));
    auto *remark = AddField("备　　注：", new MemoEdit(old.remark));

    Required(name, isType ? "员工类型信息尚未填写！" : "员工所属部门信息尚未填写！");
    // The group's own code goes along, so that keeping its name doesn't count as a clash.
    if (variant.uniqueNames)
        Check(
            name, [=, &groups] { return !groups.IsNameTaken(name->Value(), old.row.code); },
            isType ? "该员工类型名称已经存在！" : "该部门名称已经存在！");
    // old.row is passed on unchanged, which keeps the saved values tied to the row that was
    // opened.
    SaveTo(groups, [=] { return NamedGroup{old.row, name->Value(), remark->Value()}; });
}
