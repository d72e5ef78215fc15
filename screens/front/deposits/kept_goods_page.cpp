#include "screens/front/deposits/kept_goods_page.h"

#include "screens/front/deposits/tfgoodssavelong.h"
#include "screens/front/deposits/tfgoodssavelong_edit.h"
#include "ui/forms/boxes.h"

#include <QTableView>

namespace {

std::function<QString(const Row *)> CaptionOf(const QString &what)
{
    return [what](const Row *deposit) { return deposit ? "寄存单[" + deposit->Trimmed("jcsp_bh") + "]" + what : what; };
}

std::vector<ReportPage::Detail> Details(tdm &dm)
{
    return {
        {.caption = CaptionOf("寄存商品明细："),
         .columns = {{"商品名称", "jcspmx_spmc", PlainText{}, Footer::Records},
                     {"单位", "jcspmx_spdw"},
                     {"寄存数量", "jcspmx_jcsl", Decimals{2}, Footer::Sum},
                     {"取走数量", "jcspmx_qzsl", Decimals{2}, Footer::Sum},
                     {"剩余数量", "jcspmx_sysl", Decimals{2}, Footer::Sum},
                     {"操作员", "jcspmx_czy"}},
         .rows = [&dm](const Row &deposit,
                       const Asked &) { return GuestDeposits(dm).LinesOf(deposit.Text("jcsp_bh")); }},
        {.caption = CaptionOf("寄存商品取走记录："),
         .columns = {{"商品名称", "jcspqz_spmc", PlainText{}, Footer::Records},
                     {"单位", "jcspqz_spdw"},
                     {"取走数量", "jcspqz_qzsl", Decimals{2}, Footer::Sum},
                     {"取走时间", "jcspqz_qzrq"},
                     {"操作员", "jcspqz_czy"},
                     {"备注", "jcspqz_bz"}},
         .rows = [&dm](const Row &deposit,
                       const Asked &) { return GuestDeposits(dm).TakeOutsOf(deposit.Text("jcsp_bh")); }},
    };
}

ReportPage::List GoodsList(tdm &dm)
{
    return {
        .title = "商品寄存清单",
        .columns = {{"寄存单号", "jcsp_bh", PlainText{}, Footer::Records},
                    {"寄存柜号", "jcsp_jcgh"},
                    {"宾客姓名", "jcsp_bkxm"},
                    {"联系电话", "jcsp_bkdh"},
                    {"寄存时间", "jcsp_jcrq"},
                    {"到期日期", "jcsp_dqrq"},
                    {"操作员", "jcsp_czy"},
                    {"备注", "jcsp_bz"}},
        .rows =
            [&dm](const Asked &asked) {
                return GuestDeposits(dm).FindGoods(asked.days, GuestDeposits::GoodsState(asked.chosen[0].toInt()),
                                                   asked.text);
            },
        .key = "jcsp_bh",
        .details = Details(dm),
    };
}

} // namespace

KeptGoodsPage::KeptGoodsPage(tdm &dm)
    : DepositPage(dm, "商品寄存", {"所有寄存信息", "已全部取走的", "未全部取走的", "七天后到期的"}, GoodsList(dm))
{
    Grid &lines = Page().DetailGrid();
    lines.setToolTip("双击寄存商品，可进行“取走”操作。");
    lines.OnKey(Qt::Key_Return, [this] { TakeOut(); });
    lines.OnDoubleClick([this] { TakeOut(); });
}

void KeptGoodsPage::TakeIn()
{
    tfgoodssavelong form(deposits_);
    if (const auto number = form.Run()) ShowNew(DepositKind::Goods, *number, form.PrintsReceipt());
}

void KeptGoodsPage::TakeOut()
{
    Grid &lines = Page().DetailGrid();
    const auto line = lines.ForCommand();
    if (!line) return;
    const QString name = line->Trimmed("jcspmx_spmc");
    if (line->Quantity("jcspmx_sysl") <= Quantity{})
        return ShowMessageBox("寄存商品[" + name + "]已经全部取走。不允许再进行“取走”操作！");

    const int place = lines.View().currentIndex().row();
    tfgoodssavelong_edit(tfgoodssavelong_edit::TakeOut, {name, line->Trimmed("jcspmx_spdw"), Quantity::Whole(1)},
                         [&](Quantity quantity, const QString &note) { deposits_.TakeOut(*line, quantity, note); })
        .Run();
    // Reads its details again; it stays listed also when the last bottle has gone.
    GetGrid().SetRows(GetGrid().GetRows());
    lines.View().selectRow(place);
}

void KeptGoodsPage::Remove()
{
    const auto row = GetGrid().ForCommand();
    if (!row || ShowCautionBox("确定要删除当前商品寄存信息吗？") != BoxAnswer::Confirmed) return;
    GetGrid().GoOnAfter([&] {
        deposits_.RemoveGoods(SeenRow::From(*row, "jcsp_bh"));
        Query();
    });
}
