/*
 * Lists settled bills and runs commands on the current one. The constructor builds the page from
 * Description(), makes buttons and menu entries from one command table, and starts the first query
 * once the period is set. These commands go through OnCurrent, which gets the row and calls the
 * method. Reversing and deleting work through bills_ and query the list again afterwards;
 * reprinting and viewing leave it as it is.
 */
#include "screens/front/accounts/tfbillmanage.h"

#include "rules/catalogue/meal_periods.h"
#include "rules/front_rights.h"
#include "rules/receipts/bill_template.h"
#include "rules/receipts/print_bill.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/popup_menu.h"

#include <QSplitter>

namespace {

const QString listTitle = "已结账单列表";

// The enum's number travels as text: the row function in Description() turns asked.chosen[0] back
// into a Debt.
Option DebtOption(Debt debt, const QString &name) { return {QString::number(int(debt)), name}; }

} // namespace

// Description() runs before the constructor's body. It reads only dm_, which the base has already
// set, and its row function uses bills_ later, at the first query.
TFbillmanage::TFbillmanage(tdm &dm) : AccountsForm(dm, "账单管理"), bills_(dm), page_(MakeList(Description()))
{
    struct Command {
        const char *caption;
        void (TFbillmanage::*run)(const Row &);
    };
    // Static, because the button and menu handlers keep references to these entries long after the
    // constructor has returned. A new entry appears in both the bar and the menu.
    static constexpr Command commands[] = {{"反结账", &TFbillmanage::Reverse},
                                           {"删除账单", &TFbillmanage::Delete},
                                           {"补打账单", &TFbillmanage::Reprint},
                                           {"查看账单", &TFbillmanage::View}};
    Grid &list = page_->GetGrid();
    // The numbers act as shares when they don't add up to the splitter's real size: 495 pixels are
    // split into about 300 and 195.
    if (auto *lists = page_->findChild<QSplitter *>()) lists->setSizes({1000, 650}); // nine bills above four lines
    list.OfferFirstAndLastPage();
    list.HideWhileEmpty({"bkjz_qtfk1", "bkjz_qtfk2", "bkjz_jzbz", "bkjz_mdyhbz"});
    auto *bar = new QHBoxLayout;
    bar->setSpacing(8);
    for (const Command &command : commands) {
        QPushButton *button = AddButton(bar, command.caption, [this, &command] { OnCurrent(command.run); });
        // Only the deleting button is marked, so the look follows the method and not the place in
        // the table.
        if (command.run == &TFbillmanage::Delete) button->setProperty("role", "danger");
    }
    bar->addStretch();
    // Holding `list` by reference is fine here, as the grid belongs to page_, which is laid out in
    // this same window.
    AddButton(bar, "打印清单", [this, &list] { printgrid(list, listTitle, page_->Period()); });
    AddButton(bar, "导出", [&list] { ExportGridToXls(list, listTitle); });
    AddCancelButton(bar, "退出");
    OfferMenu(list, [this, &list](PopupMenu &menu) {
        for (const Command &command : commands) menu.Add(command.caption, [this, &command] { OnCurrent(command.run); });
        menu.Add("导出到EXCEL", [&list] { ExportGridToXls(list, listTitle); });
    });
    list.OnDoubleClick([this] { OnCurrent(&TFbillmanage::View); });
    OnKey(this, Qt::Key_F5, [this] { page_->Query(); });

    // Has to come before the first query below. MakeList has already set the end of the period to
    // the present time.
    page_->Filters().Pickers().from->setDate(BusinessDay(dm_.db)); // these can still be reversed
    auto *rows = new QVBoxLayout(this);
    rows->setContentsMargins(14, 6, 14, 14);
    rows->setSpacing(0);
    rows->addLayout(bar);
    rows->addWidget(page_, 1);
    page_->setFocus();
    page_->Query();
}

AccountsForm::ListDescription TFbillmanage::Description() const
{
    // Read once for the column captions, with the Tender value as index. A payment method renamed
    // later shows when the window is opened again.
    const QStringList ways = PaymentMethods::Names(dm_.db);
    return {
        .title = listTitle,
        .period = "结账时间：",
        .search = "账单查询：",
        .choices = {{.caption = "账单类型：",
                     .options = {DebtOption(Debt::Any, "所有结账单"), DebtOption(Debt::Owing, "欠款结账单"),
                                 DebtOption(Debt::None, "不欠款账单")}}},
        .columns = {{"结账单号", "bkjz_bh"},
                    {"结账时间", "bkjz_jzrq"},
                    {"餐台名称", "bkjz_ctmclb"},
                    {"会员卡号", "m_kh"},
                    {"会员姓名", "m_mc"},
                    {"消费金额", "bkjz_xfzje", Amount{}, Footer::Sum},
                    {"优惠金额", "bkjz_yhzje", Amount{}, Footer::Sum},
                    {"应收金额", "ysje", Amount{}, Footer::Sum},
                    {"实收金额", "ssje", Amount{}, Footer::Sum},
                    {"欠款金额", "bkjz_gzje", Amount{}, Footer::Sum},
                    {"现金", "bkjz_xjfk", Amount{}, Footer::Sum},
                    {"储值卡", "bkjz_czkfk", Amount{}, Footer::Sum},
                    {"银行卡", "bkjz_yhkfk", Amount{}, Footer::Sum},
                    {"代金券", "bkjz_djqfk", Amount{}, Footer::Sum},
                    {ways[int(Tender::Other1)], "bkjz_qtfk1", Amount{}, Footer::Sum},
                    {ways[int(Tender::Other2)], "bkjz_qtfk2", Amount{}, Footer::Sum},
                    {"收银员", "bkjz_czy"},
                    {"结账备注", "bkjz_jzbz"},
                    {"免单原因", "bkjz_mdyhbz"}},
        .rows = [this](const BillFilter &filter,
                       const Asked &asked) { return bills_.QueryBills(filter, Debt(asked.chosen[0].toInt())); },
        .details = SettlementDetails("bkjz_bh"),
    };
}

// Runs the command only when ForCommand yields a row, so the methods can count on having one.
void TFbillmanage::OnCurrent(void (TFbillmanage::*command)(const Row &))
{
    if (const auto settlement = page_->GetGrid().ForCommand()) (this->*command)(*settlement);
}

// The list is read again in any case: a refusal may come from what another station has done.
void TFbillmanage::Reverse(const Row &settlement)
{
    // ShowErrorsOf takes care of a refusal, so the query below is reached after one too.
    ShowErrorsOf([&] { bills_.ReverseSettlement(settlement.Text("bkjz_bh"), settlement.Id()); });
    page_->Query();
}

void TFbillmanage::Delete(const Row &settlement)
{
    const QString number = settlement.Text("bkjz_bh");
    // Asked before the question, so nobody confirms a deletion only to be refused it for want of
    // the right.
    RequireRight(FrontRight::undoSettlement);
    // PaidAndOwed adds what was paid and owed on this bill, so the user sees which money is
    // concerned before agreeing.
    const QString question = "结账单[" + number + "]删除后不能被恢复。<br>" + bills_.PaidAndOwed(number) +
                             "确定要进行删除吗？";
    if (ShowCautionBox(question) != BoxAnswer::Confirmed) return;
    // Deletion and new query both run inside GoOnAfter, so the grid sees them as one step. Only
    // the deletion is wrapped in ShowErrorsOf, and the query follows a failed one as well.
    page_->GetGrid().GoOnAfter([&] {
        ShowErrorsOf([&] { bills_.DeleteSettledBill(number, settlement.Id()); });
        page_->Query();
    });
}

void TFbillmanage::Reprint(const Row &settlement) { ReprintSettledBill(dm_, settlement.Text("bkjz_bh")); }

void TFbillmanage::View(const Row &settlement) { ViewSettledBill(dm_, settlement.Text("bkjz_bh")); }

// exec() returns only when the window is closed, so the temporary window lives exactly as long as
// it is shown.
void ShowBillManage() { TFbillmanage(DM()).exec(); }
