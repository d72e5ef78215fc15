/*
 * Builds the parts of a payment form, which derived panels arrange, and keeps them in step with
 * the settlement they refer to. Typed cash and the note go straight into the settlement, while the
 * button of another tender just calls onTender. ShowPayments reads back the sums, the amount of
 * each tender, the ticks and the details. It uses the widgets of MakeCash, MakeTenders and
 * MakeDetails, so these must have run before it. The three callbacks must be set before the user
 * can act, since calling an empty std::function throws.
 */
#include "screens/settlement/payment_panel.h"

#include "core/made_row.h"
#include "screens/settlement/tender_key.h"
#include "screens/settlement/tfsettlement_unique_pay.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/cash_edit.h"
#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/plain_button.h"
#include "ui/lists/grid.h"
#include "ui/touch/touch_screen.h"

#include <QGridLayout>
#include <QPushButton>

namespace {

constexpr int numberBeforeButtons = 8; // in the object names of the tenders' buttons
constexpr int widthOfTenders = 104;

} // namespace

QLayout *PaymentPanel::MakeNote()
{
    auto *row = new QHBoxLayout;
    auto *note = new TextEdit;
    // Stored without the blanks around it: a note of nothing but spaces counts as empty.
    connect(note, &QLineEdit::textChanged, this, [this](const QString &text) { settlement_.note = text.trimmed(); });
    connect(note, &QLineEdit::returnPressed, this, [this] { GoToCash(); });
    AddCaptioned(row, "结账备注：", note);
    return row;
}

QLayout *PaymentPanel::MakeCash(const QString &word, OpenAmounts amounts)
{
    auto *rows = new QGridLayout;
    rows->setHorizontalSpacing(8);
    rows->setColumnStretch(1, 1);
    rows->setRowMinimumHeight(0, 52); // the sheet makes fields as high as a usual text
    const bool isTall = amounts == FactsOneBelowTheOther;
    auto *open = new FactsPanel(isTall ? 1 : 2);
    remaining_ = open->AddAmount({"还应收款："}, 16);
    change_ = open->AddAmount({"找零金额："}, isTall ? 32 : 20);
    rows->addWidget(open, 1, 0, 1, 2);

    cash_ = new CashEdit;
    cash_->setObjectName("CurrencyEdit1");
    SetTextSize(*cash_, 24);
    cash_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed); // as wide as the amounts below it
    auto *caption = new QLabel(word);
    caption->setBuddy(cash_);
    rows->addWidget(caption, 0, 0);
    rows->addWidget(cash_, 0, 1);
    // textChanged, unlike textEdited, is also emitted when code changes the text, so cash set by
    // the program reaches the settlement too.
    connect(cash_, &QLineEdit::textChanged, this, [this] {
        settlement_.Pay(Tender::Cash, {cash_->Value(), {}});
        onCash();
    });
    connect(cash_, &QLineEdit::returnPressed, this, [this] { onEnter(); });
    return rows;
}

QWidget *PaymentPanel::MakeTenders()
{
    tenders_ = new QWidget;
    auto *rows = new QGridLayout(tenders_);
    rows->setContentsMargins(0, 0, 0, 0);
    rows->setHorizontalSpacing(8);
    rows->setVerticalSpacing(4);
    rows->setColumnMinimumWidth(0, widthOfTenders);
    rows->setColumnStretch(1, 1);
    return tenders_;
}

void PaymentPanel::OfferWays()
{
    // The old buttons and labels go, and paid_ with them, as it points to the labels. Only direct
    // children are listed: a widget deletes its own children, and listing those as well would
    // delete them twice. The layout isn't a widget and stays.
    qDeleteAll(tenders_->findChildren<QWidget *>(Qt::FindDirectChildrenOnly));
    paid_.clear();
    offered_ = settlement_.ways;
    auto *rows = static_cast<QGridLayout *>(tenders_->layout());
    // row moves on only for a tender that gets a button. With cash first in the list, the next
    // tender still lands in row 0.
    for (int row = 0; const auto &[tender, name] : offered_) {
        if (tender == Tender::Cash) continue;
        // The tender is copied into the function, because the loop's variable is gone when the
        // button is pressed. Without a touch screen the caption also names the key.
        auto *button = PlainButton(IsTouchScreen() ? name : name + '(' + TenderKey(tender).toString() + ')',
                                   [this, tender = tender] { onTender(tender); });
        // The name follows the tender's value and not its row: a value of 2 gives ImgBtn10
        // wherever the button stands.
        button->setObjectName("ImgBtn" + QString::number(numberBeforeButtons + int(tender)));
        // A press leaves the focus in the field where the user was typing.
        button->setFocusPolicy(Qt::NoFocus);
        auto *amount = new ShownText;
        amount->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
        paid_.push_back({tender, amount});
        rows->addWidget(button, row, 0);
        rows->addWidget(amount, row++, 1); // in line with the other amounts
    }
}

QWidget *PaymentPanel::MakeDetails()
{
    // Without a touch screen the grid has neither a count nor a sum below it.
    const Footer count = IsTouchScreen() ? Footer::Count : Footer::None,
                 sum = IsTouchScreen() ? Footer::Sum : Footer::None;
    details_ = new Grid(
        {{"项目", "xm", PlainText{}, count}, {"类型", "lx"}, {"金额", "je", Amount{}, sum}, {"备注", "bz"}}, "xm");
    details_->LetOnlyRead();
    details_->SetEmptyText("除现金外，还没有其它付款");
    details_->setMinimumHeight(110);
    return details_;
}

void PaymentPanel::AddTicks(QBoxLayout &ticks)
{
    // The gross sum is read when the box is ticked, not when it is made, so the dialog gets the
    // current one.
    ticks.addWidget(MakeTick("CheckBox1", "发票已开", &Settlement::invoice, [this] {
        return tfsettlement_unique_pay(tfsettlement_unique_pay::Invoice, settlement_.Sums().gross).Run();
    }));
    ticks.addWidget(MakeTick("checkbox8", "发放赠券", &Settlement::vouchersHanded,
                             [] { return tfsettlement_unique_pay(tfsettlement_unique_pay::Vouchers, {}).Run(); }));
}

// Something that goes with the payment, with its amount and note. Without them the tick goes again.
QCheckBox *PaymentPanel::MakeTick(const char *name, const QString &caption, Record record,
                                  std::function<std::optional<Payment>()> ask)
{
    auto *tick = new QCheckBox(caption);
    tick->setObjectName(name);
    tick->setFocusPolicy(Qt::NoFocus);
    // Remembered with its record, so that ShowPayments can set the box from the settlement.
    records_.push_back({record, tick});
    OnClick(tick, [=, this, ask = std::move(ask)] {
        // Unticking empties the record without a question. A dialog left without an answer empties
        // it too, and ShowPayments then clears the box to match.
        settlement_.*record = tick->isChecked() ? ask() : std::nullopt;
        ShowPayments();
    });
    return tick;
}

void PaymentPanel::ShowPayments()
{
    // offered_ begins empty, so the buttons are made at the first call that finds ways to offer,
    // and again only when the ways differ. This must come before the loop over paid_, which
    // OfferWays fills anew.
    if (offered_ != settlement_.ways) OfferWays();
    const SettlementSums &sums = settlement_.Sums();
    remaining_->setText(sums.remaining.Shortest());
    change_->setText(sums.change.Shortest());
    for (const auto &[tender, amount] : paid_) amount->setText(settlement_.Received(tender).Shortest());
    // The settlement decides, not the click: a box is ticked exactly when its record holds a
    // payment.
    for (const auto &[record, tick] : records_) tick->setChecked((settlement_.*record).has_value());
    Rows details;
    for (const PaymentDetail &one : settlement_.PaymentDetails())
        details.push_back(MakeRow({{"xm", one.item}, {"lx", one.kind}, {"je", one.amount}, {"bz", one.remark}}));
    details_->SetRows(std::move(details));
}

void PaymentPanel::GoToCash()
{
    cash_->setFocus();
    cash_->selectAll();
}

// When this changes the text, the handler from MakeCash runs: the settlement takes the new amount
// and onCash is called.
void PaymentPanel::ClearCash() { cash_->SetValue({}); }
