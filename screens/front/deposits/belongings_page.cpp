#include "screens/front/deposits/belongings_page.h"

#include "screens/front/deposits/tfgoodssavetemp.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/theme/palette.h"

namespace {

ReportPage::List BelongingsList(tdm &dm)
{
    return {
        .title = "随身物品寄存清单",
        .columns = {{"寄存单号", "jcls_bh", PlainText{}, Footer::Records},
                    {"状态", "jcls_zt", Choice{"正在寄存", "已经取走"}},
                    {"寄存柜号", "jcls_jcgh"},
                    {"宾客姓名", "jcls_bkxm"},
                    {"联系电话", "jcls_bkdh"},
                    {"物品描述", "jcls_wpms"},
                    {"寄存时间", "jcls_jcrq"},
                    {"寄存经办", "jcls_jcr"},
                    {"取走时间", "jcls_qzrq"},
                    {"取走经办", "jcls_qzr"},
                    {"备注", "jcls_bz"}},
        .rows =
            [&dm](const Asked &asked) {
                return GuestDeposits(dm).FindBelongings(
                    asked.days, GuestDeposits::BelongingsState(asked.chosen[0].toInt()), asked.text);
            },
        .key = "jcls_bh",
    };
}

QColor StateColour(const Row &row, const QByteArray &field)
{
    if (field != "jcls_zt") return {};
    return row.Flag("jcls_zt") ? Colour::TextBlue : Colour::Alarm;
}

} // namespace

BelongingsPage::BelongingsPage(tdm &dm)
    : DepositPage(dm, "随身物品寄存", {"所有状态", "已经寄存", "已经取走"}, BelongingsList(dm))
{
    GetGrid().SetCellTextColour(StateColour);
    GetGrid().OnKey(Qt::Key_Return, [this] { TakeOut(); });
    GetGrid().OnDoubleClick([this] { TakeOut(); });
}

void BelongingsPage::TakeIn()
{
    tfgoodssavetemp form(deposits_);
    if (const auto number = form.Run()) ShowNew(DepositKind::Belongings, *number, form.PrintsReceipt());
}

// The box only asks for a note: the belongings go without one too.
void BelongingsPage::TakeOut()
{
    const auto row = GetGrid().ForCommand();
    if (!row) return;
    QString note;
    InputTextBox("若有物品取走备注，可以在此填写：", "寄存物品取走", note);
    ShowErrorsOf([&] { deposits_.HandOut(*row, note); });
    Query();
}

void BelongingsPage::Remove()
{
    const auto row = GetGrid().ForCommand();
    if (!row || ShowCautionBox("确定要删除该寄存信息吗？") != BoxAnswer::Confirmed) return;
    GetGrid().GoOnAfter([&] {
        deposits_.RemoveBelongings(SeenRow::From(*row, "jcls_bh"));
        Query();
    });
}
