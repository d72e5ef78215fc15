/*
 * Supplies made-up data with which the designer can show a bill or a deposit slip. The head of the
 * bill is written out here, and its rows come from c_xpsj through SampleTemplateLines. A deposit
 * is filled in as a GuestDeposit and goes through DepositTemplate, so it follows any change to the
 * names there.
 */
#include "rules/receipts/template_samples.h"

#include "core/moment_text.h"
#include "rules/receipts/bill_template.h"
#include "rules/receipts/house_values.h"
#include "rules/receipts/template_lines.h"

namespace {

const QString remark = "当前显示的数据是用来查看打印格式修改效果的。";

} // namespace

ReportData SampleBill(tdm &dm)
{
    // The amounts agree with each other: 2008.60 - 8.60 = 2000.00 due, and 1500 + 200 + 100 + 200
    // = 2000.00 paid, so the change is 0.00. The rows have sums of their own, which these don't
    // follow.
    return {billTemplate,
            {{"账单标题", "某某大酒店宾客消费清单"},
             {"企业名称", "某某大酒店"},
             {"企业联系电话", "010-12345678"},
             {"企业电子邮件", "hotel@example.com"},
             {"企业联系地址", "某某市某某路XX号"},
             {"账单号", "JZ13010100010001"},
             {"餐台名称", "大厅1号"},
             {"开台时间", "2013-01-01 11:30"},
             {"结账时间", "2013-01-01 12:30"},
             {"操作员", "张三"},
             {"收银员", "李四"},
             {"营销经理", "王五"},
             {"值台员工", "赵六"},
             {"会员卡号", "VIP0001"},
             {"会员姓名", "孙先生"},
             {"会员本次积分", "168"},
             {"会员总积分", "8888"},
             {"消费金额", "2008.60"},
             {"优惠金额", "8.60"},
             {"挂账金额", "0.00"},
             {"押金金额", "0.00"},
             {"应收金额", "2000.00"},
             {"现金", "1500.00"},
             {"储值卡", "200.00"},
             {"代金券", "100.00"},
             {"银行卡", "200.00"},
             {"其它1", "0.00"},
             {"其它2", "0.00"},
             {"其它1名称", "其它1"},
             {"其它2名称", "其它2"},
             {"宾客支付", "2000.00"},
             {"找零", "0.00"},
             {"备注", remark}},
            SampleTemplateLines(dm.db)};
}

ReportData SampleDeposit(tdm &dm, DepositKind kind)
{
    GuestDeposit deposit{.kind = kind,
                         .number = "13010100010001",
                         .guest = "孙先生",
                         .locker = "8",
                         .phone = "13800000000",
                         .since = MinuteText(),
                         .until = MinuteText(),
                         .taker = "张三",
                         .things = "黑色背包一个，雨伞一把",
                         .note = remark};
    // Only a deposit of goods lists items, borrowed from the sample bill with the taker beside
    // each. Other kinds leave the list empty.
    if (kind == DepositKind::Goods)
        for (const ReceiptLine &line : SampleReceiptLines(dm.db))
            deposit.goods.push_back({line.name, line.unit, line.quantity, deposit.taker});
    ReportData data = DepositTemplate(dm, deposit);
    // Set after DepositTemplate has built the values, so that this title is the one that stays.
    data.values["单据标题"] = "某某大酒店寄存单";
    return data;
}
