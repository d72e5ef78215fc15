/*
 * Collects the employee and the remark and passes them to the caller's `save` when the operator
 * saves.
 */
#include "stockroom/counting/tf_bcpd.h"

#include "core/moment_text.h"
#include "stockroom/common/choices.h"

namespace stockroom {

TF_bcpd::TF_bcpd(const QString &warehouse, std::function<void(const QString &, const QString &)> save)
    : TillDialog("保存盘点单", "盘点信息", "保存(F5)", "退出(Esc)")
{
    AddField("盘点仓库：", new ShownText(warehouse));
    AddField("盘点时间：", new ShownText(MinuteText()));
    auto *employee = AddField("操作员工：", ListOnFirst(EmployeeOptions()));
    auto *remark = AddField("备注说明：", new TextEdit);
    OnEnterIn(remark);
    LeaveLogToRule();
    // Runs after the constructor has returned, hence the copies; `save` gets the employee's
    // displayed text, not the option's value.
    OnSave([=] {
        save(employee->currentText(), remark->Value());
        return warehouse;
    });
}

} // namespace stockroom
