/*
 * Reckons one table's service fee from its basis, charge and cap.
 */
#include "rules/settlement/service_fee.h"

const QStringList &ServiceFee::Captions()
{
    static const QStringList captions = {"按房台数量", "按宾客人数", "按消费金额", "按消费小时", "按固定金额"};
    return captions;
}

Money ServiceFee::For(Money consumption, int guests, int hours) const
{
    if (isStopped) return {};
    // Same order as Captions(), whose index picks the entry; an unknown basis gives -1 and so no
    // fee.
    const Money fees[] = {charge, charge.Times(Quantity::Whole(guests)), consumption.Times(charge.As<Rate>()),
                          charge.Times(Quantity::Whole(hours)), charge};
    const auto kind = Captions().indexOf(basis);
    const Money fee = kind < 0 ? Money{} : fees[kind];
    return cap != Money{} && fee > cap ? cap : fee;
}
