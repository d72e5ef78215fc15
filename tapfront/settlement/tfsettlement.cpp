/*
 * Builds the full-screen settlement window around the base class: commands on top, the lines of
 * the bill at the left, totals and payment at the right. Commands that change the settlement are
 * run through Do, while the cash drawer, the printed list and leaving act directly. Before a bill
 * is settled, AskToSettle shows the final figures and leaves the decision to the user.
 */
#include "tapfront/settlement/tfsettlement.h"

#include "rules/receipts/screen_lists.h"
#include "screens/settlement/lines/settlement_lines.h"
#include "screens/settlement/settlement_totals.h"
#include "tapfront/settlement/tender_pages.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/reader_keys.h"
#include "ui/touch/narrow_list.h"
#include "ui/touch/touch_button.h"

#include <QBoxLayout>
#include <QTableView>

namespace tapfront {

// Counted from 0 in the table of settlement lines, so it must follow when the columns there
// change.
constexpr int dishColumn = 2;

tfsettlement::tfsettlement(tdm &dm, const QString &bill) : SettlementScreen(dm, bill)
{
    auto *payments = new TenderPages(settlement_);
    // Kept for AskToSettle, which hands these pages to its confirm box.
    keys_ = payments->Pages();
    // findChild gives null when there is no match and the result is dereferenced at once, so
    // lines_ must have its table by now.
    MakeNarrow(*lines_->findChild<QTableView *>(), dishColumn);
    auto *left = new QVBoxLayout;
    left->setSpacing(8);
    left->addWidget(MakeHead(2));
    left->addWidget(lines_, 1);
    // Made by the payment panel but laid out here, under the lines, where it also gets its parent.
    left->addWidget(payments->Extras());
    auto *right = new QVBoxLayout;
    right->setSpacing(4);
    right->addWidget(totals_);
    right->addWidget(payments, 1);

    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    // These are shares and not pixels: of 1000 pixels the lines get 610 and the payment 390, as
    // far as the minimum widths of the contents allow.
    sides->addLayout(left, 61);
    sides->addLayout(right, 39);
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(8, 8, 8, 8);
    page->setSpacing(8);
    page->addLayout(MakeCommands());
    page->addLayout(sides, 1);
    SetReaderHint(*this, "请先在结账窗口按“会员卡”，再刷卡。");
    Begin(*payments);
    setWindowState(Qt::WindowFullScreen);
}

QLayout *tfsettlement::MakeCommands()
{
    auto *row = new QHBoxLayout;
    row->setSpacing(8);
    const auto add = [&](const char *name, const QString &caption, const QString &icon, std::function<void()> action) {
        auto *button = new TouchButton(name, caption, icon);
        OnClick(button, std::move(action));
        row->addWidget(button, 1);
    };
    // Wraps a command that yields a SettlementChange. Do gets the function and not its result, so
    // the command runs inside Do and not before it. A new command that alters the settlement
    // belongs here and not under add.
    const auto change = [&](const char *name, const QString &caption, const QString &icon,
                            std::function<SettlementChange()> command) {
        add(name, caption, icon, [this, command = std::move(command)] { Do(command); });
    };
    change("ImgBtn1", "会员卡", "member", [this] { return commands_.SelectMember(MemberPurpose::Payment); });
    change("ImgBtn2", "会员挂账", "bills", [this] { return commands_.SelectMember(MemberPurpose::Charge); });
    change("ImgBtn3", "方案折扣", "promotion", [this] { return commands_.PlanDiscount(); });
    change("ImgBtn4", "任意折", "pencil", [this] { return commands_.EnterAnyDiscount(); });
    change("ImgBtn5", "免单", "gift", [this] { return commands_.ApplyFreeOfCharge(); });
    add("ImgBtn6", "打开钱箱", "drawer", [this] { commands_.OpenDrawer(); });
    add("Button1", "打印清单", "print", [this] { PrintSettlementList(dm_, settlement_); });
    add("ImgBtn7", "取消", "leave", [this] { reject(); });
    return row;
}

// Asks for the last word with table, amount due and change. A member who isn't a walk-in guest
// adds a line of his own, and what he pays, if there is such a text, follows it after a comma. The
// text is marked up, so line breaks are written as br.
SettlementScreen::LastWord tfsettlement::AskToSettle()
{
    const SettlementSums &sums = settlement_.Sums();
    QString member;
    if (!settlement_.Member().IsWalkIn()) member = "<br>会员：" + settlement_.Member().name;
    if (const QString paid = settlement_.MemberPaysText(); !paid.isEmpty()) member += "，" + paid;
    const QString question =
        "<B>餐台：" + settlement_.TableNames() + "<br>应收：" + sums.due.Shortest() + "　找零：" +
        sums.change.Shortest() + member +
        "</F><br><br>结账后的消费单，在结账当天可在“账单管理”窗口中进行“反结账”操作，来重新结账。<br><br>确定要对账单[" +
        settlement_.number + "]进行结账吗？";
    // Only a plain confirmation settles, and it prints as well. With any other answer the bill
    // stays open and the window as it was.
    return ShowConfirmBox(question, {}, keys_) == BoxAnswer::Confirmed ? LastWord::SettleAndPrint : LastWord::NotYet;
}

} // namespace tapfront
