/*
 * Puts a check of the operator's right before each printing of the consumption list.
 */
#include "rules/receipts/screen_lists.h"

#include "rules/front_rights.h"
#include "rules/receipts/print_bill.h"

void PrintOrderList(tdm &dm, const PendingOrder &order)
{
    RequireRight(FrontRight::printOrderList);
    const QString question = "消费单内容已经发生变化。在送单前，打印的将是发生改变前的内容。<br>确定要进行打印吗？";
    // An unchanged order prints at once; the question comes only after a change, and refusing it
    // prints nothing.
    if (!order.changed || dm.prompts.Confirm(question)) PrintConsumptionList(dm, order.bill);
}

void PrintSettlementList(tdm &dm, const Settlement &settlement)
{
    RequireRight(FrontRight::printSettlementList);
    PrintConsumptionList(dm, settlement);
}
