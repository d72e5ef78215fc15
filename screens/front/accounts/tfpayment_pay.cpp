#include "screens/front/accounts/tfpayment_pay.h"

#include "core/made_row.h"
#include "core/station_settings.h"
#include "rules/receipts/repayment_receipt.h"
#include "screens/members/tfsettlement_member_pass.h"
#include "screens/settlement/tender_key.h"
#include "screens/settlement/tfsettlement_free_agio.h"
#include "screens/settlement/tfsettlement_unique_pay.h"
#include "ui/forms/cash_edit.h"
#include "ui/forms/commands.h"
#include "ui/forms/facts_panel.h"
#include "ui/lists/grid.h"

#include <QGroupBox>

namespace {

const QString waiverCaption = "免单金额：";

} // namespace

tfpayment_pay::tfpayment_pay(tdm &dm, Repayment repayment)
    : TFbaseform("回款"), dm_(dm), repayments_(dm), repayment_(std::move(repayment)),
      note_(new TextEdit({}, Payment::longestNote)), prints_(new TickEdit("打印回款单小票", false))
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    page->addWidget(MakeHead());
    page->addWidget(MakePayment(), 1);
    auto *rows = new QGridLayout;
    AddRow(rows, "回款备注：", note_);
    page->addLayout(rows);

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    bar->addWidget(prints_);
    prints_->setHidden(PrinterIni::receiptWay.In(dm.printer) == ReceiptWay::None); // it would promise a receipt
    bar->addStretch();
    AddMainButton(bar, "确定(F5)", [this] { CommitRepayment(); });
    AddCancelButton(bar);
    page->addLayout(bar);
    setMinimumWidth(600);
    Recalc();
    GoToCash();
}

QWidget *tfpayment_pay::MakeHead()
{
    head_ = new FactsPanel(2, {{"回款单号：", repayment_.number},
                               {"会员卡号：", repayment_.cardNumber},
                               {"欠款合计：", repayment_.Owed().Shortest(), "alarm"},
                               {"会员名称：", repayment_.name},
                               {waiverCaption}});
    auto *group = new QGroupBox("欠款信息");
    auto *rows = new QVBoxLayout(group);
    rows->addWidget(head_);
    if (!repayment_.IsOfMember()) return group;
    auto *line = new QHBoxLayout;
    AddButton(line, "(点击此处进行免单操作)", [this] { Waive(); })->setFocusPolicy(Qt::NoFocus);
    line->addStretch();
    rows->addLayout(line);
    return group;
}

QWidget *tfpayment_pay::MakeTenders()
{
    auto *panel = new QWidget;
    auto *rows = new QVBoxLayout(panel);
    rows->setContentsMargins(0, 0, 0, 0);
    for (const PaymentWay &way : repayment_.ways) {
        if (way.tender == Tender::Cash) continue;
        auto *line = new QHBoxLayout;
        QPushButton *button = AddButton(line, way.name + '(' + TenderKey(way.tender).toString() + ')',
                                        [this, way] { EnterTender(way); });
        button->setFocusPolicy(Qt::NoFocus);
        button->setMinimumWidth(120);
        auto *amount = new ShownText;
        amount->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
        paid_.push_back({way.tender, amount});
        line->addWidget(amount, 1);
        rows->addLayout(line);
    }
    rows->addStretch();
    return panel;
}

QWidget *tfpayment_pay::MakePayment()
{
    auto *cashRow = new QGridLayout;
    AddRow(cashRow, "现金支付：", cash_ = new CashEdit);
    connect(cash_, &QLineEdit::textChanged, this, [this] { Recalc(); });
    auto *figures = new FactsPanel(1);
    remaining_ = figures->AddAmount({"还应收款：", {}, "amount"});
    change_ = figures->AddAmount({"找零金额：", {}, "title"});
    auto *sums = new QVBoxLayout;
    sums->addLayout(cashRow);
    sums->addWidget(figures);
    sums->addStretch();

    QWidget *tenders = MakeTenders();
    details_ = new Grid({{"项目", "xm"}, {"类型", "lx"}, {"金额", "je", Amount{}}, {"备注", "bz"}}, "xm");
    details_->LetOnlyRead();
    details_->SetEmptyText("除现金外，还没有其它付款");
    details_->hide();
    auto *shows = new TickEdit("显示付款、开发票明细", false);
    shows->setFocusPolicy(Qt::NoFocus);
    connect(shows, &QCheckBox::toggled, this, [this, tenders](bool shown) {
        tenders->setHidden(shown);
        details_->setVisible(shown);
    });
    sums->addWidget(shows);

    auto *group = new QGroupBox("收款");
    auto *columns = new QHBoxLayout(group);
    columns->setSpacing(24);
    columns->addLayout(sums, 2);
    columns->addWidget(tenders, 2);
    columns->addWidget(details_, 3);
    return group;
}

void tfpayment_pay::EnterTender(const PaymentWay &way)
{
    if (way.tender == Tender::StoredValue && !repayment_.password) {
        repayment_.password = AskMemberPassword(dm_, repayment_.member);
        if (!repayment_.password) return GoToCash();
    }
    if (const auto payment = tfsettlement_unique_pay(repayments_.TaskOf(repayment_, way)).Run())
        repayment_.By(way.tender) = *payment;
    Recalc();
    GoToCash();
}

void tfpayment_pay::Waive()
{
    if (const auto waiver = tfsettlement_free_agio(repayments_.WaiverTaskOf(repayment_)).Run())
        repayment_.waiver = *waiver;
    Recalc();
    GoToCash();
}

void tfpayment_pay::Recalc()
{
    repayment_.By(Tender::Cash).amount = cash_->Value();
    head_->Set(waiverCaption, repayment_.waiver.amount.Shortest());
    remaining_->setText(repayment_.Remaining().Shortest());
    change_->setText(repayment_.Change().Shortest());
    for (const auto &[tender, amount] : paid_) amount->setText(repayment_.By(tender).amount.Shortest());
    Rows details;
    for (const PaymentWay &way : repayment_.ways)
        if (const Payment &payment = repayment_.By(way.tender); way.tender != Tender::Cash && payment.amount != Money{})
            details.push_back(
                MakeRow({{"xm", way.name}, {"lx", "支付"}, {"je", payment.amount}, {"bz", payment.note}}));
    details_->SetRows(std::move(details));
}

void tfpayment_pay::GoToCash()
{
    cash_->setFocus();
    cash_->selectAll();
}

void tfpayment_pay::CommitRepayment()
{
    repayment_.note = note_->Value();
    GoToCash(); // where he goes on
    Repayments::MustBePaid(repayment_);
    bool hasFailed = true, isRepaid = false;
    ShowErrorsOf([&] {
        isRepaid = repayments_.CommitRepayment(repayment_);
        hasFailed = false;
    });
    if (hasFailed) return reject();
    if (!isRepaid) return;
    accept();
    if (prints_->Value()) PrintRepaymentReceipt(dm_, repayment_);
}
