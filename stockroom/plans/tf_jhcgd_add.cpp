/*
 * Asks for a purchase plan's name, its handler and a description and, on saving, passes them
 * together with the given lines to PurchasePlans.
 */
#include "stockroom/plans/tf_jhcgd_add.h"

#include "core/tdm.h"
#include "rules/stock/purchase_plans.h"
#include "stockroom/common/choices.h"

namespace stockroom {

TF_jhcgd_add::TF_jhcgd_add(const DocumentLines &lines)
    : EditDialog("计划采购单信息", "计划采购单", "保存(F5)", "退出(Esc)")
{
    auto *name = AddField("计划采购单名称：", new TextEdit);
    auto *handler = AddField("经办人：", ListOnFirst(EmployeeOptions()));
    auto *description = AddField("计划采购单说明：", new MemoEdit);

    Required(name, "请输入计划采购单名称！");
    Required(handler, "请选择经办人！");
    LeaveLogToRule();
    // [=] copies the lines, so saving does not depend on the caller's list.
    OnSave([=] {
        return PurchasePlans(DM().db).Save({name->Value(), handler->Chosen(), description->Value(), lines});
    });
}

} // namespace stockroom
