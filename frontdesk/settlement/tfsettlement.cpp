#include "frontdesk/settlement/tfsettlement.h"

#include "devices/speech.h"
#include "frontdesk/settlement/settlement_lines.h"
#include "frontdesk/settlement/settlement_totals.h"
#include "frontdesk/settlement/tender_panel.h"
#include "frontdesk/settlement/tfsettlement_info.h"
#include "rules/receipts/print_bill.h"
#include "rules/receipts/screen_lists.h"
#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_follow_up.h"
#include "rules/settlement/settlement_loader.h"
#include "screens/settlement/till_dialogs.h"
#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/fill_screen.h"

#include <QHBoxLayout>
#include <QPushButton>
#include <QTimer>

namespace {

Settlement Load(tdm &dm, const QString &bill)
{
    auto settlement = SettlementLoader(dm).Load(bill);
    if (!settlement) throw Error("只有已开台消费的餐台，才能进行[结账]操作！");
    return std::move(*settlement);
}

struct Fact {
    const char *caption, *role;
    std::function<QString(const Settlement &settlement)> text;
};

const std::vector<Fact> &Facts()
{
    static const std::vector<Fact> facts = {
        {"结账餐台：", "title", [](const Settlement &settlement) { return settlement.TableNames(); }},
        {"结账单号：", "", [](const Settlement &settlement) { return settlement.number; }},
        {"会员名称：", "", [](const Settlement &settlement) { return settlement.Member().m_mc; }},
        {"会员类型：", "", [](const Settlement &settlement) { return settlement.Member().hyjb_mc; }},
        {"卡内余额：", "", [](const Settlement &settlement) { return settlement.Member().m_knje.Shortest(); }},
        {"折扣比例：", "", [](const Settlement &settlement) { return settlement.MemberRate().Shortest(); }},
    };
    return facts;
}

} // namespace

void tfsettlement::Settle(tdm &dm, const QString &bill)
{
    tfsettlement screen(dm, bill);
    if (screen.exec() != Accepted) return;
    FollowSettlement(dm, screen.settlement_, {[&] {
                         if (screen.printsBill_) ReprintSettledBill(dm, screen.settlement_.number);
                     }});
}

tfsettlement::tfsettlement(tdm &dm, const QString &bill)
    : TFbaseform("结账"), dm_(dm), BillNo_(bill), settlement_(Load(dm, bill)), dialogs_(TillDialogs(dm, settlement_)),
      commands_(dm, settlement_, dialogs_), display_(dm.printer), announcement_(new QTimer(this))
{
    setObjectName("tfsettlement");
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 10, 14, 12);
    page->setSpacing(10);
    page->addWidget(MakeHead());
    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    sides->addWidget(lines_ = new SettlementLines(settlement_), 64);
    auto *money = new QVBoxLayout;
    money->addWidget(totals_ = new SettlementTotals(settlement_));
    money->addWidget(tenders_ = new TenderPanel(settlement_), 1);
    sides->addLayout(money, 36);
    page->addLayout(sides, 1);
    page->addLayout(MakeCommands());

    tenders_->onCash = [this] { ShowPayments(); };
    tenders_->onEnter = [this] { RunCommand([this] { Commit(); }); };
    const auto pay = [this](Tender tender) { Do([=, this] { return commands_.EnterSplitPayment(tender); }); };
    tenders_->onTender = pay;
    for (const Tender tender : {Tender::StoredValue, Tender::BankCard, Tender::Voucher, Tender::Other1, Tender::Other2})
        OnKey(this, QKeySequence(Qt::Key_F7 + int(tender)), [=] { pay(tender); }); // F8 to F12, also while their buttons are hidden
    announcement_->setSingleShot(true);
    announcement_->setInterval(500);
    connect(announcement_, &QTimer::timeout, this, [this] {
        if (dm_.printer.Flag("five", "TTS") && settlement_.Sums().due != Money{}) SpeakAmount(settlement_.Sums().due);
    });

    ShowSettlement();
    announcement_->start();
    tenders_->GoToCash();
    FillScreen(*this, dm);
}

QWidget *tfsettlement::MakeHead()
{
    facts_ = new FactsPanel(FactsPanel::OneRow);
    for (const Fact &fact : Facts()) facts_->Add({fact.caption, {}, fact.role});
    return facts_;
}

QLayout *tfsettlement::MakeCommands()
{
    auto *row = new QHBoxLayout;
    row->setSpacing(8);
    const auto add = [&](const char *name, const QString &caption, const QKeySequence &key, std::function<void()> action) {
        QPushButton *button = AddButton(row, caption, std::move(action));
        button->setObjectName(name);
        button->setFocusPolicy(Qt::NoFocus);
        if (!key.isEmpty()) PressWith(key, button);
        return button;
    };
    const auto change = [&](const char *name, const QString &caption, Qt::Key key, auto command) {
        add(name, caption, key, [=, this] { Do([=, this] { return command(commands_); }); });
    };
    change("ImgBtn1", "会员刷卡 F2", Qt::Key_F2, [](SettlementCommands &to) { return to.SelectMember(MemberPurpose::Payment); });
    change("ImgBtn2", "会员挂账 F3", Qt::Key_F3, [](SettlementCommands &to) { return to.SelectMember(MemberPurpose::Charge); });
    change("ImgBtn3", "方案折扣 F4", Qt::Key_F4, [](SettlementCommands &to) { return to.PlanDiscount(); });
    change("ImgBtn4", "任意折 F6", Qt::Key_F6, [](SettlementCommands &to) { return to.EnterAnyDiscount(); });
    change("ImgBtn5", "免单 F7", Qt::Key_F7, [](SettlementCommands &to) { return to.ApplyFreeOfCharge(); });
    add("ImgBtn6", "打开钱箱 PgDn", Qt::Key_PageDown, [this] { commands_.OpenDrawer(); });
    add("button1", "打印消费清单", {}, [this] { PrintSettlementList(dm_, settlement_); });
    row->addStretch();
    add("ImgBtn8", "结账 F5", Qt::Key_F5, [this] { Commit(); })->setProperty("role", "main");
    add("ImgBtn7", "关闭 Esc", {}, [this] { reject(); });
    return row;
}

void tfsettlement::Do(const std::function<SettlementChange()> &command)
{
    const SettlementChange change = command();
    if (change == SettlementChange::Price) {
        ShowSettlement();
        announcement_->start();
    } else {
        ShowPayments();
    }
    tenders_->GoToCash();
}

void tfsettlement::ShowSettlement()
{
    for (const Fact &fact : Facts()) facts_->Set(fact.caption, fact.text(settlement_));
    lines_->ShowLines();
    ShowPayments();
}

void tfsettlement::ShowPayments()
{
    totals_->ShowTotals();
    tenders_->ShowPayments();
    display_.Show(settlement_.Sums());
}

void tfsettlement::Commit()
{
    if (settlement_.IsPaid()) {
        TFsettlement_info question(dm_, settlement_.number);
        if (question.exec() != Accepted) return;
        printsBill_ = question.PrintsBill();
    }
    switch (SettlementCommit(dm_).Commit(settlement_)) {
    case SettlementEnd::Settled: return accept();
    case SettlementEnd::Refused: ShowSettlement(); break; // the member's balance may be another one now
    case SettlementEnd::Stale: LoadAgain(); break;
    }
    tenders_->GoToCash();
}

void tfsettlement::LoadAgain()
{
    auto fresh = SettlementLoader(dm_).Load(BillNo_);
    if (!fresh) return reject();
    fresh->note = settlement_.note;
    settlement_ = std::move(*fresh);
    tenders_->ClearCash();
    ShowSettlement();
}
