#include "screens/front/accounts/tfpayment_manage.h"

#include "screens/front/accounts/tfpayment_pay.h"
#include "ui/forms/commands.h"
#include "ui/forms/popup_menu.h"

#include <QTabWidget>

namespace {

const QString historyTitle = "账单回款历史";

QString DetailsCaption(const Row *repayment)
{
    return repayment ? "回款单[" + repayment->Text("hyfk_bh") + "]的明细信息：" : "回款单的明细信息：";
}

} // namespace

tfpayment_manage::tfpayment_manage(tdm &dm)
    : AccountsForm(dm, "挂账回款管理"), repayments_(dm), debts_(MakeList(DebtsDescription())),
      history_(MakeList(HistoryDescription()))
{
    auto *tabs = new QTabWidget;
    tabs->addTab(MakeDebts(), "挂账单回款 ");
    tabs->addTab(MakeHistory(), "回款历史查询 ");
    history_->Filters().SetDays(DateRange::Of(Period::Today)); // with what is repaid while the window is open
    const auto query = [this, tabs] { (tabs->currentIndex() == 0 ? debts_ : history_)->Query(); };
    OnKey(this, Qt::Key_F5, query);
    connect(tabs, &QTabWidget::currentChanged, this, [this](int page) {
        if (page == 1) ShowErrorsOf([this] { history_->Query(); });
    });

    auto *rows = new QVBoxLayout(this);
    rows->setContentsMargins(14, 10, 14, 14);
    rows->addWidget(tabs);
    debts_->setFocus();
    debts_->Query();
}

AccountsForm::ListDescription tfpayment_manage::DebtsDescription() const
{
    return {
        .period = "结账时间：",
        .search = "账单查询：",
        .columns = {{"选择", "ticked", CheckBox{}},
                    {"单号", "bh"},
                    {"餐台名称", "ctmclb"},
                    {"会员卡号", "hykh"},
                    {"会员姓名", "hymc"},
                    {"消费金额", "xfje", Amount{}, Footer::Sum},
                    {"优惠金额", "yhje", Amount{}, Footer::Sum},
                    {"应收金额", "ysje", Amount{}, Footer::Sum},
                    {"实收金额", "ssje", Amount{}, Footer::Sum},
                    {"欠款金额", "qkje", Amount{}, Footer::Sum},
                    {"回款金额", "hkje", Amount{}, Footer::Sum},
                    {"收银员", "czy"},
                    {"结账时间", "jzrq"},
                    {"备注", "jzbz"}},
        .key = "key",
        .rows = [this](const BillFilter &filter, const Asked &) { return repayments_.QueryChargedBills(filter); },
        .details = SettlementDetails("bh"),
    };
}

AccountsForm::ListDescription tfpayment_manage::HistoryDescription() const
{
    const QStringList ways = PaymentMethods::Names(dm_.db);
    return {
        .title = historyTitle,
        .period = "回款时间：",
        .search = "单据查询：",
        .columns = {{"回款单号", "hyfk_bh"},
                    {"回款时间", "hyfk_fkrq"},
                    {"会员卡号", "m_kh"},
                    {"会员姓名", "m_mc"},
                    {"回款金额", "hyfk_fkzje", Amount{}, Footer::Sum},
                    {"免单金额", "hyfk_mdje", Amount{}, Footer::Sum},
                    {"回款获得积分", "hyfk_bcjf", Shortest{}, Footer::Sum},
                    {"现金", "hyfk_xjfk", Amount{}, Footer::Sum},
                    {"储值卡", "hyfk_czkfk", Amount{}, Footer::Sum},
                    {"银行卡", "hyfk_yhkfk", Amount{}, Footer::Sum},
                    {"代金券", "hyfk_djqfk", Amount{}, Footer::Sum},
                    {ways[int(Tender::Other1)], "hyfk_qtfk1", Amount{}, Footer::Sum},
                    {ways[int(Tender::Other2)], "hyfk_qtfk2", Amount{}, Footer::Sum},
                    {"操作员", "hyfk_czy"},
                    {"备注", "hyfk_fkbz"}},
        .rows = [this](const BillFilter &filter, const Asked &) { return repayments_.QueryRepayments(filter); },
        .details = {{.caption = DetailsCaption,
                     .columns = {{"结账单号", "hyfkmx_jzdbh"},
                                 {"回款时间", "hyfkmx_fkrq"},
                                 {"回款金额", "hyfkmx_fkje", Amount{}, Footer::Sum},
                                 {"回款免单金额", "hyfkmx_mdje", Amount{}, Footer::Sum},
                                 {"会员卡号", "m_kh"},
                                 {"会员姓名", "m_mc"},
                                 {"回款获得积分", "hyfkmx_hybcjf", Shortest{}, Footer::Sum},
                                 {"操作员", "hyfkmx_czy"},
                                 {"备注", "hyfkmx_bz"}},
                     .rows = [this](const Row &above,
                                    const Asked &) { return repayments_.Details(above.Text("hyfk_bh")); }}},
    };
}

QWidget *tfpayment_manage::MakeDebts()
{
    Grid &list = debts_->GetGrid();
    list.LetTick({.may = Repayments::IsSettlement});
    debts_->onAnswered = [&list] { list.TickAll(false); };
    OfferMenu(list, [&list](PopupMenu &menu) {
        const auto current = list.Current();
        menu.Add(current && current->Flag("ticked") ? "取消选择" : "选择", [&list] { list.ToggleCurrent(); });
        menu.Add("选择全部", [&list] { list.TickAll(true); });
        menu.Add("全部取消选择", [&list] { list.TickAll(false); });
    });
    auto *bar = new QHBoxLayout;
    AddButton(bar, "回款", [this] { Repay(); });
    return WithButtons(debts_, bar);
}

QWidget *tfpayment_manage::MakeHistory()
{
    auto *bar = new QHBoxLayout;
    AddButton(bar, "打印", [this] { printgrid(history_->GetGrid(), historyTitle, history_->Period()); });
    return WithButtons(history_, bar);
}

QWidget *tfpayment_manage::WithButtons(ReportPage *page, QHBoxLayout *bar)
{
    bar->setSpacing(8);
    bar->addStretch();
    AddButton(bar, "导出",
              [page] { ExportGridToXls(page->GetGrid(), page->GetDescription().lists[page->ListInFront()].title); });
    AddCancelButton(bar, "退出");
    auto *panel = new QWidget;
    auto *rows = new QVBoxLayout(panel);
    rows->setContentsMargins(0, 8, 0, 0);
    rows->setSpacing(0);
    rows->addLayout(bar);
    rows->addWidget(page, 1);
    return panel;
}

void tfpayment_manage::Repay()
{
    tfpayment_pay(dm_, repayments_.Begin(debts_->GetGrid().Ticked())).exec();
    debts_->Query();
}

void ShowPaymentManage() { tfpayment_manage(DM()).exec(); }
