/*
 * Asks who leaves which belongings in which locker, and hands the five texts to the deposits as
 * one record.
 */
#include "screens/front/deposits/tfgoodssavetemp.h"

#include <QBoxLayout>

tfgoodssavetemp::tfgoodssavetemp(GuestDeposits &deposits)
    : EditDialog("新增寄存", "随身物品寄存", "保存(F5)"), receipt_(new TickEdit("打印寄存小票", false))
{
    const auto *guest = AddField("宾客姓名：", new TextEdit);
    const auto *locker = AddField("寄存柜号：", new CodeEdit);
    const auto *phone = AddField("联系电话：", new CodeEdit);
    const auto *what = AddField("物品描述：", new TextEdit);
    const auto *note = AddField("寄存备注：", new TextEdit);
    Bar().insertWidget(0, receipt_);
    LeaveLogToRule();
    // `deposits` is held by reference and has to outlive the dialog; the fields are copied
    // pointers.
    OnSave([=, &deposits] {
        return deposits.Keep(Belongings{locker->Value(), guest->Value(), phone->Value(), what->Value(), note->Value()});
    });
}
