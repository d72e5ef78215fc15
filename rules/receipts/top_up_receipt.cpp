/*
 * Prints the receipt for one top-up of a member's card, found by its number. ValuesOf prepares the
 * texts once for both ways of printing: PrintText sets them line by line on paper, while the
 * template gets them together with the values from SlipValues.
 */
#include "rules/receipts/top_up_receipt.h"

#include "core/moment_text.h"
#include "core/station_settings.h"
#include "rules/receipts/guest_receipt.h"
#include "rules/receipts/house_values.h"

namespace {

const QString document = "会员充值票据";

ReportData::Values ValuesOf(const Row &topUp)
{
    // The bonus isn't read but calculated: 100 paid and 120 credited give 20.
    const Money paid = topUp.Amount("hycz_czje"), credited = topUp.Amount("hycz_sjcrje");
    return {{"票据类型", document},
            {"会员卡号", topUp.Trimmed("m_kh")},
            {"会员名称", topUp.Trimmed("m_mc")},
            {"充值时间", topUp.Trimmed("hycz_rq")},
            {"充值金额", paid.Shortest()},
            {"赠送金额", (credited - paid).Shortest()},
            {"充值总计", credited.Shortest()},
            {"支付方式", topUp.Trimmed("hycz_fkfs")},
            {"操作员", topUp.Trimmed("hycz_czy")}};
}

// Looks the values up by the keys that ValuesOf sets, so a key renamed there must be renamed here
// too. The printing time is that of this call, not of the top-up.
void PrintText(tdm &dm, const ReportData::Values &values)
{
    GuestReceipt paper = GuestReceipt::AsWideAsBills(dm);
    paper.Line("票据类型：" + document).Rule('=');
    paper.Line("会员卡号：" + values["会员卡号"]);
    paper.Line("会员名称：" + values["会员名称"]);
    paper.Line("充值时间：" + values["充值时间"]).Rule('-');
    paper.Line("支付金额：" + values["充值金额"]);
    paper.Line("赠送金额：" + values["赠送金额"]);
    paper.Line("充值总计：" + values["充值总计"]).Rule('-');
    paper.Line("支付方式：" + values["支付方式"]);
    paper.Line("操 作 员：" + values["操作员"]);
    paper.Line("打印时间：" + MinuteText()).Rule('=');
    paper.Print("touchscreen_savemoney_bill");
}

} // namespace

void PrintMemberTopUpReceipt(tdm &dm, const QString &number)
{
    // The left join still finds the top-up when its member is no longer in c_hygl.
    const auto topUp = dm.db.First(
        "select c_hyczjl.*, m_kh, m_mc from c_hyczjl left join c_hygl on m_bh = hycz_hybh where hycz_bh = $1", number);
    if (!topUp) throw Error("充值记录[" + number + "]已经不存在，不能打印！");
    // Text is printed at once and ends here; the other ways go on to the template's preview.
    if (PrinterIni::receiptWay.In(dm.printer) == ReceiptWay::Text) return PrintText(dm, ValuesOf(*topUp));
    ReportData data{"touchscreen_savemoney.rgf", SlipValues(dm, document)};
    data.values.insert(ValuesOf(*topUp));
    dm.prompts.ShowReport(data, ReportOutput::Preview);
}
