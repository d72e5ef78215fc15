/*
 * Prints the receipts for what a guest leaves with the house: money paid in advance on an open
 * bill, and goods or belongings kept for him. Each printing function first reads its record and
 * throws if there is nothing to print, then asks IsPrintedAsText which way to go. As text it
 * writes line by line on a GuestReceipt as wide as the bills; otherwise it fills a template and
 * shows the preview. A deposit travels between these steps as a GuestDeposit, so both ways tell
 * the same.
 */
#include "rules/receipts/deposit_receipts.h"

#include "core/gbk_text.h"
#include "core/moment_text.h"
#include "core/station_settings.h"
#include "rules/receipts/guest_receipt.h"
#include "rules/receipts/house_values.h"
#include "rules/receipts/plain_slip.h"
#include "rules/tables/prepayment.h"

namespace {

// Deposits have no switch of their own: they follow the setting for receipts.
bool IsPrintedAsText(tdm &dm) { return PrinterIni::receiptWay.In(dm.printer) == ReceiptWay::Text; }

// "现金150.00元、微信50.00元"; empty where all of it is cash.
QString WaysOfPrepayment(tdm &dm, const QString &bill)
{
    const Prepayment prepaid = Prepayment::Of(dm.db, {bill});
    // Cash is taken for granted, so it is named only beside another way. With 200.00 in all and
    // 200.00 in cash the text is empty; with 150.00 in cash all ways are listed.
    if (prepaid.By(Tender::Cash) == prepaid.Total()) return {};
    return TextOfWays(prepaid.ways, PaymentMethods::Names(dm.db));
}

ReportData PrepaymentTemplate(tdm &dm, const Row &bill)
{
    // The ways stand in brackets behind the amount here, while the text receipt gives them a line
    // of their own. If all was cash, the brackets are left out.
    const QString ways = WaysOfPrepayment(dm, bill.Text("bkkd_bh"));
    const QString document = "预付押金清单";
    ReportData data{"deposit.rgf", SlipValues(dm, document)};
    data.values.insert({{"票据类型", document},
                        {"餐台编号", bill.Trimmed("bkkd_ctbh")},
                        {"餐台名称", bill.Trimmed("bkkd_zctmc")},
                        {"开台时间", bill.Trimmed("bkkd_jdsj")},
                        {"预付押金", bill.Amount("bkkd_yjje").Shortest() + (ways.isEmpty() ? "" : "（" + ways + "）")},
                        {"开单员工", bill.Trimmed("bkkd_czy")}});
    return data;
}

GuestDeposit ReadDeposit(Database &db, DepositKind kind, const QString &number)
{
    // Goods and belongings are in different tables, but both queries name their columns alike, so
    // one piece of code fills the deposit. What a table doesn't have is selected as an empty text:
    // goods have no description, belongings no end. A column added to one query is needed in the
    // other too.
    const bool isGoods = kind == DepositKind::Goods;
    const auto row = db.First(
        isGoods ? "select jcsp_bkxm as guest, jcsp_jcgh as locker, jcsp_bkdh as phone, jcsp_jcrq as since, "
                  "jcsp_dqrq as until, jcsp_czy as taker, jcsp_bz as note, '' as things from c_jcsp where jcsp_bh = $1"
                : "select jcls_bkxm as guest, jcls_jcgh as locker, jcls_bkdh as phone, jcls_jcrq as since, "
                  "'' as until, jcls_jcr as taker, jcls_bz as note, jcls_wpms as things from c_jcls where jcls_bh = $1",
        number);
    if (!row) throw Error("寄存单[" + number + "]已经不存在，不能打印！");
    GuestDeposit deposit{.kind = kind,
                         .number = number,
                         .guest = row->Trimmed("guest"),
                         .locker = row->Trimmed("locker"),
                         .phone = row->Trimmed("phone"),
                         .since = row->Trimmed("since"),
                         .until = row->Trimmed("until"),
                         .taker = row->Trimmed("taker"),
                         .things = row->Trimmed("things"),
                         .note = row->Trimmed("note")};
    // Belongings are described by their text alone; only goods have lines to read.
    if (!isGoods) return deposit;
    for (const Row &item : db.Query("select * from c_jcspmx where jcspmx_jcdbh = $1 order by id", number))
        deposit.goods.push_back({item.Trimmed("jcspmx_spmc"), item.Trimmed("jcspmx_spdw"), item.Quantity("jcspmx_jcsl"),
                                 item.Trimmed("jcspmx_czy")});
    return deposit;
}

// Expects goods in the order in which they are to be printed. An empty list still gives the
// headings and a total of zero.
void PrintGoods(GuestReceipt &paper, const std::vector<GuestDeposit::Item> &goods)
{
    paper.Rule('-').Line("商品名称        单位    数量  ").Rule('-');
    int kinds = 0;
    Quantity sum;
    for (const GuestDeposit::Item &item : goods) {
        // One item may take several rows, so each is written as its own line.
        for (const QString &line :
             TextRow({{item.name, 12, true}, {item.unit, 6}, {item.count.Text(), 6}}, PlainSlip::width))
            paper.Line(line.trimmed());
        // An item without a name adds to the quantity but not to the kinds: three items, one of
        // them nameless, make two kinds.
        kinds += !item.name.isEmpty();
        sum += item.count;
    }
    paper.Rule('-').Line("商品种类：" + QString::number(kinds) + "种   寄存数量：" + sum.Text());
}

} // namespace

void PrintPrepaymentReceipt(tdm &dm, const QString &number)
{
    const auto bill = dm.db.First("select * from c_bkkd where bkkd_bh = $1", number);
    // Also works without a bill, because the error below names the table: for a bill that is gone
    // the brackets stay empty.
    const auto text = [&](const char *column) { return bill ? bill->Trimmed(column) : QString(); };
    // A missing bill and one without a prepayment end alike. After this check the bill can be
    // dereferenced.
    if (!bill || bill->Amount("bkkd_yjje") == Money{})
        throw Error("餐台：[" + text("bkkd_zctmc") + "]没有预付押金。不能进行打印！");
    if (!IsPrintedAsText(dm)) {
        // This way always opens the preview; no switch prints it directly.
        dm.prompts.ShowReport(PrepaymentTemplate(dm, *bill), ReportOutput::Preview);
        return;
    }

    GuestReceipt paper = GuestReceipt::AsWideAsBills(dm);
    paper.Line("票据类型：预付押金清单").Rule('=');
    paper.Line("餐台编号：" + text("bkkd_ctbh"));
    paper.Line("餐台名称：" + text("bkkd_zctmc"));
    paper.Line("开台时间：" + text("bkkd_jdsj"));
    paper.Line("预付押金：" + bill->Amount("bkkd_yjje").Shortest());
    // The line is left out when everything was paid in cash.
    if (const QString ways = WaysOfPrepayment(dm, number); !ways.isEmpty()) paper.Fitted("付款方式：" + ways);
    paper.Line("开单员工：" + text("bkkd_czy"));
    paper.Line("打印时间：" + MinuteText()).Rule('=');
    paper.Print("deposit_bill");
}

// Makes the data from the deposit alone, apart from the values that SlipValues reads, so it can be
// filled without a stored deposit.
ReportData DepositTemplate(tdm &dm, const GuestDeposit &deposit)
{
    // The kind decides on the template and on one value: goods say until when they are kept,
    // belongings what they are.
    const bool isGoods = deposit.kind == DepositKind::Goods;
    ReportData data{isGoods ? "savegoods_long.rgf" : "savegoods_temp.rgf", SlipValues(dm, "寄存单")};
    data.values.insert({{"寄存类型", deposit.KindName()},
                        {"单据号", deposit.number},
                        {"宾客姓名", deposit.guest},
                        {"寄存柜号", deposit.locker},
                        {"联系电话", deposit.phone},
                        {"寄存时间", deposit.since},
                        {"操作员", deposit.taker},
                        {"备注", deposit.note}});
    if (isGoods) data.values["到期时间"] = deposit.until;
    else data.values["寄存物品"] = deposit.things;
    // Belongings have no goods, so their template gets no lines.
    for (const GuestDeposit::Item &item : deposit.goods)
        data.lines.push_back({{"项目名称", item.name},
                              {"项目单位", item.unit},
                              {"项目数量", item.count.Shortest()},
                              {"操作员", item.taker}});
    return data;
}

void PrintDepositReceipt(tdm &dm, DepositKind kind, const QString &number)
{
    // Read before the way is chosen, so a deposit that is gone throws on either.
    const GuestDeposit deposit = ReadDeposit(dm.db, kind, number);
    if (!IsPrintedAsText(dm)) {
        dm.prompts.ShowReport(DepositTemplate(dm, deposit), ReportOutput::Preview);
        return;
    }
    GuestReceipt paper = GuestReceipt::AsWideAsBills(dm);
    paper.Line("寄存类型：" + deposit.KindName());
    paper.Line("单据编号：" + number);
    paper.Line("打印时间：" + MinuteText());
    paper.Line("操 作 员：" + deposit.taker).Rule('=');
    paper.Line("宾客姓名：" + deposit.guest);
    paper.Line("寄存柜号：" + deposit.locker);
    paper.Line("联系电话：" + deposit.phone);
    paper.Line("寄存时间：" + deposit.since);
    // The same split as in the template: a description for belongings, the end and the table of
    // goods for the rest.
    if (kind == DepositKind::Belongings) {
        paper.Fitted("寄存物品：" + deposit.things);
    } else {
        paper.Line("到期时间：" + deposit.until);
        PrintGoods(paper, deposit.goods);
    }
    if (!deposit.note.isEmpty()) paper.Fitted("备    注：" + deposit.note);
    paper.Rule('=').Print("goods_save");
}
