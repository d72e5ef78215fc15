#include "screens/table_service/tfdeposit.h"

#include "core/tdm.h"
#include "ui/forms/remembered_tick.h"

tfdeposit::tfdeposit(OpenBills &bills, const OpenBill &bill) : EditDialog("宾客预付", "预付信息")
{
    AddField("餐台名称：", new ShownText("[" + bill.table + "]" + bill.tableName));
    AddField("已存金额：", new ShownText(bill.prepaid.Shortest() + " 元"));
    auto *amount = AddField("宾客预存：", (new MoneyEdit(bill.prepaid))->AllowNegative());
    amount->setProperty("role", "amount");
    // The stray ")" belongs to the key as stations have stored it.
    AddWide(printsReceipt_ = new RememberedTick("自动打印宾客预付押金收据", DM().tempsetup, "setup",
                                                "print_deposit_bill)"));
    OnSave([=, &bills] {
        bills.SetPrepayment(bill, amount->Value());
        return bill.number;
    });
}

bool tfdeposit::PrintsReceipt() const { return printsReceipt_->isChecked(); }
