/*
 * Builds the dialog that adds or changes an operating point: its fields, the tick list of table
 * areas, and the checks before saving. The constructor does all the work, while the lambdas it
 * hands over run later, as the dialog is used. Those lambdas refer to the caller's points,
 * departments and plans, so these must outlive the dialog.
 */
#include "screens/tables/tfoperatingpointedit.h"

#include "core/rights.h"
#include "core/tdm.h"
#include "rules/catalogue/output_departments.h"
#include "screens/catalogue/tfgoodsoutedit.h"
#include "screens/setup_rights.h"
#include "screens/staff/tfemployee_lx_bm.h"
#include "ui/forms/offer_new.h"
#include "ui/lists/tick_list.h"

#include <QTabWidget>

tfoperatingpointedit::tfoperatingpointedit(OperatingPoints &points, const Areas &areas, EmployeeGroups &departments,
                                           OutputPlanSetup &plans, const Row *row)
    : EditDialog(row ? "修改营业站点" : "新增营业站点", "营业点信息")
{
    const OperatingPoint old = row ? OperatingPoint::From(*row) : OperatingPoint();
    // Kept as functions, not as finished lists: each call reads the departments or plans again,
    // and OfferNew gets the same function, so an entry just added can be among the options.
    const auto departmentOptions = [&departments] { return OptionsOf(departments.List(), "code", "name"); };
    const auto planOptions = [&plans] { return OptionsOf(plans.List(), "cpfa_bh", "cpfa_mc"); };
    auto *name = AddField("名    称：", new TextEdit(old.name));
    auto *department = AddField("所属部门：", new ChoiceEdit(departmentOptions(), old.department.code));
    AddButtonBeside(department, "+", [=, &departments] {
        if (CheckRight(SetupRight::employees))
            OfferNew(*department, tfemployee_lx_bm(departments, nullptr, "部门名称：").Run(), departmentOptions);
    });
    auto *plan = AddField("出品方案：", new ChoiceEdit(planOptions(), old.outputPlan.code));
    AddButtonBeside(plan, "+", [=, &plans] {
        const OutputDepartments makers(DM().db);
        if (CheckRight(SetupRight::outputPlans))
            OfferNew(*plan, tfgoodsoutedit(plans, makers, nullptr).Run(), planOptions);
    });
    auto *remark = AddField("备    注：", new TextEdit(old.remark));
    auto *worked = new TickList("餐台区域名称", OptionsOf(areas.List(), "ctqy_bh", "ctqy_mc"),
                                points.Areas(old.row.code));
    worked->setMinimumHeight(260);
    auto *tabs = new QTabWidget;
    tabs->addTab(worked, "本营业点可操作的餐台区域 ");
    AddWide(tabs);

    Required(name, "请填写营业站点的名称！");
    Required(department, "请设置营业站点所属部门！");
    Required(plan, "请设置营业站点使用的出品方案！");
    Required(worked, "请设置本营业站点可操作的餐台区域！");
    // old.row goes back unchanged beside the new values, so the result still belongs to the row
    // that was opened; for a new point it is the default one.
    SaveTo(points, [=] {
        return OperatingPoint{old.row,        name->Value(),   department->Chosen(),
                              plan->Chosen(), remark->Value(), worked->Chosen()};
    });
}
