/*
 * Arranges the settlement screen, with the head on top, the lines at the left, totals and payment
 * at the right and the commands below. The settlement, the commands and the widgets for lines and
 * totals come from SettlementScreen. Buttons that change the settlement pass Do a function that
 * returns a SettlementChange; the others act directly. AskToSettle overrides the base class's
 * final question.
 */
#include "frontdesk/settlement/tfsettlement.h"

#include "frontdesk/settlement/tender_panel.h"
#include "frontdesk/settlement/tfsettlement_info.h"
#include "rules/receipts/screen_lists.h"
#include "screens/settlement/lines/settlement_lines.h"
#include "screens/settlement/settlement_totals.h"
#include "screens/settlement/tender_key.h"
#include "ui/forms/commands.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/fill_screen.h"
#include "ui/forms/reader_keys.h"

#include <QHBoxLayout>
#include <QPushButton>

tfsettlement::tfsettlement(tdm &dm, const QString &bill) : SettlementScreen(dm, bill)
{
    auto *tenders = new TenderPanel(settlement_);
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 8, 14, 8);
    page->setSpacing(8);
    page->addWidget(MakeHead(FactsPanel::OneRow));
    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    // The stretch factors share out the width: of 1000 pixels the lines get about 640 and the
    // money column 360, as far as minimum sizes allow.
    sides->addWidget(lines_, 64);
    auto *money = new QVBoxLayout;
    money->setSpacing(4);
    money->addWidget(totals_);
    money->addWidget(tenders, 1);
    sides->addLayout(money, 36);
    page->addLayout(sides, 1);
    page->addLayout(MakeCommands());

    // Also while their buttons are hidden. A way that isn't offered does nothing.
    for (const Tender tender : {Tender::StoredValue, Tender::BankCard, Tender::Voucher, Tender::Other1, Tender::Other2})
        OnKey(this, TenderKey(tender), [this, tender] { Pay(tender); });
    SetReaderHint(*this, "请先在结账窗口按“会员刷卡(F2)”，再刷卡。");
    Begin(*tenders);
    FillScreen(*this, dm);
}

QLayout *tfsettlement::MakeCommands()
{
    auto *row = new QHBoxLayout;
    row->setSpacing(8);
    const auto add = [&](const char *name, const QString &caption, std::function<void()> action) {
        QPushButton *button = AddButton(row, caption, std::move(action));
        button->setObjectName(name);
        // A click then leaves the focus where it was, for example in a payment field.
        button->setFocusPolicy(Qt::NoFocus);
        return button;
    };
    const auto change = [&](const char *name, const QString &caption, std::function<SettlementChange()> command) {
        // The command is moved into the button's own function, because it is needed long after
        // this method has returned. The two helpers capture by reference and may be used only in
        // here.
        add(name, caption, [this, command = std::move(command)] { Do(command); });
    };
    change("ImgBtn1", "会员刷卡(F2)", [this] { return commands_.SelectMember(MemberPurpose::Payment); });
    change("ImgBtn2", "会员挂账(F3)", [this] { return commands_.SelectMember(MemberPurpose::Charge); });
    change("ImgBtn3", "方案折扣(F4)", [this] { return commands_.PlanDiscount(); });
    change("ImgBtn4", "任意折(F6)", [this] { return commands_.EnterAnyDiscount(); });
    change("ImgBtn5", "免单(F7)", [this] { return commands_.ApplyFreeOfCharge(); });
    PressWith(Qt::Key_PageDown, add("ImgBtn6", "打开钱箱(PgDn)", [this] { commands_.OpenDrawer(); }));
    add("button1", "打印消费清单", [this] { PrintSettlementList(dm_, settlement_); });
    row->addStretch();
    add("ImgBtn8", "结账(F5)", [this] { CommitSettlement(); })->setProperty("role", "till");
    add("ImgBtn7", "关闭(Esc)", [this] { reject(); });
    return row;
}

SettlementScreen::LastWord tfsettlement::AskToSettle()
{
    // Anything but acceptance gives NotYet, whatever the print tick says. The dialog stays alive
    // until the end of the method, so its tick can still be read after it has closed.
    TFsettlement_info question(dm_, settlement_);
    question.StandOver(*lines_);
    if (question.exec() != Accepted) return LastWord::NotYet;
    return question.PrintsBill() ? LastWord::SettleAndPrint : LastWord::Settle;
}
