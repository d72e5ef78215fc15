/*
 * Edits one output plan: its name, default mark and remark above, and a table that assigns its
 * categories below. The table is filled once from the plan's code, the departments and the
 * warehouses. Saving collects the fields and the whole table into one OutputPlan.
 */
#include "screens/catalogue/tfgoodsoutedit.h"

#include "rules/catalogue/output_departments.h"
#include "screens/catalogue/output_table.h"
#include "ui/forms/boxes.h"

tfgoodsoutedit::tfgoodsoutedit(OutputPlanSetup &plans, const OutputDepartments &departments, const Row *row)
    : EditDialog(row ? "修改出品方案" : "新增出品方案", "出品方案", "保存(F5)")
{
    const OutputPlan old = row ? OutputPlan::From(*row) : OutputPlan();
    auto *name = AddField("出品方案名称：", new TextEdit(old.name));
    auto *isDefault = AddFieldBeside(name, new TickEdit("默认方案", old.isDefault));
    auto *remark = AddField("备注：", new TextEdit(old.remark));
    remark->setReadOnly(row && row->Flag("cpfa_xtnz"));

    AddGroup("方案设置");
    auto *outputs = new OutputTable(plans.Categories(old.row.code), OptionsOf(departments.List(), "cpbm_bh", "cpbm_mc"),
                                    OptionsOf(plans.Warehouses(), "ckxx_bh", "ckxx_mc"));
    outputs->setMinimumSize(620, 370);
    AddWide(outputs);

    Required(name, "出品方案名称尚未填写！");
    Check(
        name, [=, &plans] { return !plans.IsNameTaken(name->Value(), old.row.code); },
        "出品方案名称已经存在。请检查确认！");
    // Shows its own message, as the text depends on what the table lacks.
    Check(outputs, [=] {
        const QString missing = outputs->WhatIsMissing();
        if (!missing.isEmpty()) ShowMessageBox(missing);
        return missing.isEmpty();
    });
    // A plan without categories, or with at least one planned, passes silently. With five
    // categories and none planned the user is asked: confirming closes the dialog unsaved,
    // declining returns to the table. False is returned either way, so saving never goes on from
    // here.
    Check(outputs, [=, this] {
        if (outputs->AllRows().empty() || std::ranges::any_of(outputs->Value(), &PlannedOutput::IsPlanned)) return true;
        if (ShowConfirmBox("当前出品方案[" + name->Value() + "]的内容尚未设置！<br>确定退出吗？") ==
            BoxAnswer::Confirmed)
            reject();
        return false;
    });
    SaveTo(plans, [=] {
        return OutputPlan{old.row, name->Value(), isDefault->Value(), remark->Value(), outputs->Value()};
    });
}
