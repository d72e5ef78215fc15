/*
 * Asks how much of a dish comes back and why, and whether the whole order is returned instead. The
 * checks are set up here and run later on what was entered; the answer also carries the choice of
 * printing a ticket.
 */
#include "screens/ordering/tfbackfood.h"

#include "core/tdm.h"
#include "rules/catalogue/reasons.h"
#include "screens/table_service/kitchen_silence.h"
#include "ui/forms/reason_edit.h"
#include "ui/forms/remembered_tick.h"

tfbackfood::tfbackfood(const ReturnTask &task) : AnswerDialog("宾客退菜", "菜品信息")
{
    const Quantity most = task.returnable;
    AddField("菜品名称：", new ShownText(task.line.name));
    AddField("编号：", new ShownText(task.line.dish));
    AddField("可退数量：", new ShownText(most.Shortest()));
    AddField("单位：", new ShownText(task.line.unit));

    AddGroup("退菜");
    auto *quantity = AddField("退菜数量：", new QuantityEdit(task.preset, 0));
    quantity->setEnabled(!task.onlyWhole);
    auto *reason = AddField("退菜原因：", new ReasonEdit(Reasons(DM().db, ReasonFor::Return).List()));
    auto *ticket = AddField({}, new RememberedTick("打印退菜单", DM().tempsetup, "automemory", "backfood"));
    AddFieldBeside(ticket, NewKitchenSilence(ticket));
    auto *whole = AddField({}, new TickEdit("整单退菜（共" + QString::number(task.ofWholeOrder) + "道菜）", false));
    // Unticking the box must not open the quantity of a dish that can only go back whole, so that
    // condition is kept in the handler.
    connect(whole, &QCheckBox::toggled, quantity,
            [=, onlyWhole = task.onlyWhole](bool all) { quantity->setDisabled(all || onlyWhole); });

    MustBeNumber(quantity, "数量输入不正确。请重新输入！");
    // A disabled quantity isn't the user's entry, so the two range checks let it pass.
    const auto counts = [=] { return quantity->isEnabled(); };
    Check(
        quantity, [=] { return !counts() || quantity->Value() > Quantity{}; }, "退菜数量只能是大于零的数值！");
    // With 2 returnable, 2 passes and 2.5 is refused; 0 already fails the check above.
    Check(
        quantity, [=] { return !counts() || quantity->Value() <= most; },
        "退菜数量不允许大于最大的可退数量[" + most.Shortest() + "]！");
    if (!task.reasonIsOptional) Required(reason, "请填写宾客退菜的原因！");
    // The quantity is filled in even when the whole order is ticked, so the receiver has to look
    // at that flag as well.
    OnAnswer([=] { return DishReturn{quantity->Value(), reason->Value(), whole->Value(), ticket->isChecked()}; });
}
