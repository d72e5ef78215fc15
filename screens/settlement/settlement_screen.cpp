/*
 * Takes one bill from loading to the work that follows its payment. The constructor loads the
 * settlement or throws, MakeHead has to run before Begin because Begin fills the head at once, and
 * Begin hooks the payment panel's callbacks to the commands. The views are drawn again from the
 * one settlement_ object: by ShowSettlement when prices change, by ShowPayments when only payments
 * do. CommitSettlement stores the result and closes the screen, after which Settle hands its
 * caller the remaining work as a function.
 */
#include "screens/settlement/settlement_screen.h"

#include "core/station_settings.h"
#include "devices/speech.h"
#include "rules/chain/balance_age.h"
#include "rules/receipts/print_bill.h"
#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_follow_up.h"
#include "rules/settlement/settlement_loader.h"
#include "screens/settlement/lines/settlement_lines.h"
#include "screens/settlement/payment_panel.h"
#include "screens/settlement/settlement_totals.h"
#include "screens/settlement/till_dialogs.h"
#include "ui/forms/commands.h"
#include "ui/forms/facts_panel.h"

#include <QTimer>

namespace {

constexpr int pauseBeforeAnnouncement = 500;

Settlement Load(tdm &dm, const QString &bill)
{
    auto settlement = SettlementLoader(dm).Load(bill);
    if (!settlement) throw Error("只有已开台消费的餐台，才能进行[结账]操作！");
    // The move is spelled out because returning the content of the optional by itself would copy
    // the whole settlement.
    return std::move(*settlement);
}

std::vector<FactsPanel::Fact> FactsOf(const Settlement &settlement)
{
    return {
        {"结账餐台：", settlement.TableNames(), "title"},
        {"结账单号：", settlement.number},
        {"会员名称：", settlement.Member().name},
        {"会员类型：", settlement.Member().typeName},
        {"卡内余额：", WithAge(settlement.Member().balance.Shortest(), settlement.Member().balanceAge)},
        {"折扣比例：", settlement.MemberRate().Shortest()},
    };
}

} // namespace

SettlementScreen::SettlementScreen(tdm &dm, const QString &bill)
    : TFbaseform("结账"), dm_(dm), BillNo_(bill), settlement_(Load(dm, bill)), dialogs_(TillDialogs(dm, settlement_)),
      commands_(dm, settlement_, dialogs_), lines_(new SettlementLines), totals_(new SettlementTotals(settlement_)),
      display_(dm.printer), announcement_(new QTimer(this))
{
    setObjectName("tfsettlement");
    LeaveOnPageUp();
    announcement_->setSingleShot(true);
    announcement_->setInterval(pauseBeforeAnnouncement);
    connect(announcement_, &QTimer::timeout, this, [this] {
        // Setting and amount are read when the timer fires, not when it was started, so the latest
        // amount is spoken. An amount of zero stays silent.
        if (PrinterIni::speaksAmount.In(dm_.printer) && settlement_.Sums().due != Money{})
            SpeakAmount(settlement_.Sums().due);
    });
}

std::function<void()> SettlementScreen::Settle()
{
    if (exec() != Accepted) return {};
    // The settlement and the wish to print are copied, so the function can still run when this
    // screen is gone. dm is held by reference and has to outlive it.
    return [&dm = dm_, settled = settlement_, prints = printsBill_] {
        FollowSettlement(dm, settled, {[&] {
                             if (prints) PrintSettledBill(dm, settled.number);
                         }});
    };
}

QWidget *SettlementScreen::MakeHead(int factsInRow)
{
    head_ = new FactsPanel(factsInRow, FactsOf(settlement_));
    head_->setToolTip("折扣举例：1表示不打折，0.8表示打八折");
    return head_;
}

void SettlementScreen::Begin(PaymentPanel &payments)
{
    payments_ = &payments;
    payments.onCash = [this] { ShowPayments(); };
    payments.onEnter = [this] { RunCommand([this] { CommitSettlement(); }); };
    payments.onTender = [this](Tender tender) { Pay(tender); };
    ShowSettlement();
    announcement_->start();
    payments.GoToCash();
}

void SettlementScreen::Do(const std::function<SettlementChange()> &command)
{
    SettlementChange change = SettlementChange::None;
    // If the command throws, change keeps its None and only the payments are drawn again.
    ShowErrorsOf([&] { change = command(); });
    if (change == SettlementChange::Price) {
        ShowSettlement();
        // Starting a running timer sets it back, so two price changes within 500 ms lead to a
        // single announcement.
        announcement_->start();
    } else {
        ShowPayments();
    }
    payments_->GoToCash();
}

void SettlementScreen::Pay(Tender tender)
{
    Do([=, this] { return commands_.EnterSplitPayment(tender); });
}

void SettlementScreen::ShowSettlement()
{
    // Facts are found by their caption, so FactsOf has to give the same captions here as it did in
    // MakeHead.
    for (const FactsPanel::Fact &fact : FactsOf(settlement_)) head_->Set(fact.caption, fact.value);
    lines_->ShowLines(settlement_);
    display_.ShowLines(settlement_);
    ShowPayments();
}

void SettlementScreen::ShowPayments()
{
    totals_->ShowTotals();
    payments_->ShowPayments();
    display_.Show(settlement_.Sums());
}

void SettlementScreen::CommitSettlement()
{
    // The last question comes only when the settlement is paid. Otherwise the commit is tried
    // without asking, and printsBill_ keeps its value.
    if (settlement_.IsPaid()) {
        const LastWord word = AskToSettle();
        if (word == LastWord::NotYet) return;
        printsBill_ = word == LastWord::SettleAndPrint;
    }
    bool isSettled = false, isStale = false;
    ShowErrorsOf([&] {
        try {
            SettlementCommit(dm_).Commit(settlement_);
            isSettled = true;
        } catch (const StaleBills &) {
            // Noted and thrown on, so that ShowErrorsOf still tells the cashier before the bill is
            // loaded again below.
            isStale = true;
            throw;
        }
    });
    if (isSettled) return accept();
    if (isStale) LoadAgain();
    else ShowSettlement(); // the member's balance may be another one now
    payments_->GoToCash();
}

void SettlementScreen::LoadAgain()
{
    auto fresh = SettlementLoader(dm_).Load(BillNo_);
    // The bill can no longer be settled, so the screen closes as if cancelled.
    if (!fresh) return reject();
    fresh->note = settlement_.note;
    // Assigned into the same object because totals_ keeps a reference to settlement_. The note
    // typed so far was carried over one line earlier, before the old content is overwritten.
    settlement_ = std::move(*fresh);
    payments_->ClearCash();
    ShowSettlement();
}
