#include "rules/receipts/deposit_receipts.h"

#include "core/gbk_text.h"
#include "rules/receipts/guest_receipt.h"
#include "rules/receipts/receipt_style.h"
#include "rules/receipts/report_template.h"

#include <QDateTime>

namespace {

bool IsPrintedAsText(tdm &dm) { return dm.printer.Number("one", "printtype") == 1; }

GuestReceipt Receipt(tdm &dm)
{
    const auto style = ReceiptStyle::Find(dm.db, dm.printer.Text("one", "billstyle", "58mm小票样式"));
    return {dm.printer, style ? style->xpys2_kd : 0};
}

QString Now() { return QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm"); }

void PrintGoods(GuestReceipt &paper, const Rows &goods)
{
    paper.Rule('-').Line("商品名称        单位    数量  ").Rule('-');
    int kinds = 0;
    Money sum;
    for (const Row &one : goods) {
        const QString name = one.Trimmed("jcspmx_spmc");
        const Money count = one.Amount("jcspmx_jcsl");
        paper.Line(PadRight(PadRight(name, 12) + one.Trimmed("jcspmx_spdw"), 18) + count.Text());
        kinds += !name.isEmpty();
        sum += count;
    }
    paper.Rule('-').Line("商品种类：" + QString::number(kinds) + "种   寄存数量：" + sum.Text());
}

} // namespace

void PrintPrepaymentReceipt(tdm &dm, const QString &number)
{
    const auto bill = dm.db.First("select * from c_bkkd where bkkd_bh = $1", number);
    const auto text = [&](const char *column) { return bill ? bill->Trimmed(column) : QString(); };
    if (!bill || bill->Amount("bkkd_yjje") == Money{})
        return dm.prompts.Say("餐台：[" + text("bkkd_zctmc") + "]没有预付押金。不能进行打印！");
    if (!IsPrintedAsText(dm)) return SayTemplateIsMissing(dm, "deposit.rgf");

    GuestReceipt paper = Receipt(dm);
    paper.Line("票据类型：预付押金清单").Rule('=');
    paper.Line("餐台编号：" + text("bkkd_ctbh"));
    paper.Line("餐台名称：" + text("bkkd_zctmc"));
    paper.Line("开台时间：" + text("bkkd_jdsj"));
    paper.Line("预付押金：" + bill->Amount("bkkd_yjje").Shortest());
    paper.Line("开单员工：" + text("bkkd_czy"));
    paper.Line("打印时间：" + Now()).Rule('=');
    paper.Print("deposit_bill");
}

void PrintDepositReceipt(tdm &dm, DepositKind kind, const QString &number)
{
    const bool isGoods = kind == DepositKind::Goods;
    if (!IsPrintedAsText(dm)) return SayTemplateIsMissing(dm, isGoods ? "savegoods_long.rgf" : "savegoods_temp.rgf");
    const auto deposit = isGoods ? dm.db.First("select jcsp_bkxm as guest, jcsp_jcgh as locker, jcsp_bkdh as phone, jcsp_jcrq as since, "
                                               "jcsp_czy as operator, jcsp_dqrq as until from c_jcsp where jcsp_bh = $1",
                                               number)
                                 : dm.db.First("select jcls_bkxm as guest, jcls_jcgh as locker, jcls_bkdh as phone, jcls_jcrq as since, "
                                               "jcls_jcr as operator from c_jcls where jcls_bh = $1",
                                               number);
    if (!deposit) throw Error("寄存单[" + number + "]已经不存在，不能打印！");
    const auto text = [&](const char *column) { return deposit->Trimmed(column); };

    GuestReceipt paper = Receipt(dm);
    paper.Line(isGoods ? "寄存类型：商品寄存" : "寄存类型：随身物品寄存");
    paper.Line("单据编号：" + number);
    paper.Line("打印时间：" + Now());
    paper.Line("操 作 员：" + text("operator")).Rule('=');
    paper.Line("宾客姓名：" + text("guest"));
    paper.Line("寄存柜号：" + text("locker"));
    paper.Line("联系电话：" + text("phone"));
    paper.Line("寄存时间：" + text("since"));
    if (isGoods) {
        paper.Line("到期时间：" + text("until"));
        PrintGoods(paper, dm.db.Query("select * from c_jcspmx where jcspmx_jcdbh = $1 order by id", number));
    }
    paper.Rule('=').Print("goods_save");
}
