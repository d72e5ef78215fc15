/*
 * Carries out the cashier's actions on a settlement: a dialog asks for the input, the settlement
 * takes it over and reckons its amounts anew, and messages tell what was held back or cancelled.
 * The returned SettlementChange says whether prices, only a payment or nothing changed. A
 * cancelled dialog leaves the settlement as it stood, except that a member selected on the way to
 * a payment stays.
 */
#include "rules/settlement/settlement_commands.h"

#include "core/station_settings.h"
#include "devices/printing/cash_drawer.h"
#include "rules/front_rights.h"
#include "rules/members/member.h"
#include "rules/settlement/settlement_loader.h"

SettlementChange SettlementCommands::SelectMember(MemberPurpose purpose)
{
    RequireRight(purpose == MemberPurpose::Payment ? FrontRight::payByCard : FrontRight::chargeToMember);
    // With a member already selected there is nobody to choose, so it goes straight to the amount.
    if (purpose == MemberPurpose::Charge && !settlement_.Member().IsWalkIn()) return Charge();
    const auto choice = dialogs_.member(purpose);
    if (!choice) return SettlementChange::None;
    // Selecting another member clears the stored value payment and the charge, so the message
    // about them needs the state from before.
    const Settlement before = settlement_;
    settlement_.SelectMember(SettlementLoader(dm_).Member(choice->member), choice->cards);
    TellWhatIsHeld();
    TellWhatIsTakenBack(before);
    if (purpose == MemberPurpose::Charge) Charge();
    return SettlementChange::Price; // he stays, also when he pays in another way after all
}

// One bill takes one member's card.
void SettlementCommands::TellWhatIsTakenBack(const Settlement &before) const
{
    const QString paid = before.MemberPaysText();
    // Silent when nothing had been paid by the earlier member, or when the same one was selected
    // again, as his payments then stay.
    if (paid.isEmpty() || before.Member().number == settlement_.Member().number) return;
    dm_.prompts.Say("一张账单只能使用一位会员的卡。<br>已取消" +
                    NamedMember(before.Member().card, before.Member().name) + "的付款：<br>" + paid);
}

SettlementChange SettlementCommands::Charge()
{
    const SettlementMember &member = settlement_.Member();
    // The present charge is added back to what is open, since the new one replaces it: with 30
    // remaining and 50 charged, up to 80 can be charged.
    const auto charge = dialogs_.charge(
        {member.card, member.name, settlement_.DueBeside(settlement_.Charged()), settlement_.Charged()});
    if (!charge) return SettlementChange::None;
    settlement_.Charge(*charge);
    return SettlementChange::Price;
}

SettlementChange SettlementCommands::PlanDiscount()
{
    RequireRight(FrontRight::planDiscount);
    const auto plan = dialogs_.plan(settlement_.Plans());
    if (!plan) return SettlementChange::None;
    settlement_.ApplyDiscountPlan(*plan);
    TellWhatIsHeld();
    return SettlementChange::Price;
}

void SettlementCommands::TellWhatIsHeld() const
{
    QStringList dishes;
    // Returns are left out, and a dish on several lines is named once.
    for (const SettlementLine &line : settlement_.Lines())
        if (line.isHeld && !line.IsReturn()) dishes << line.name;
    dishes.removeDuplicates();
    if (dishes.isEmpty()) return;
    dm_.prompts.Say("项目[" + dishes.join("、") + "]已经由操作员降价，本次折扣不能全部叠加！");
}

SettlementChange SettlementCommands::EnterAnyDiscount()
{
    RequireRight(FrontRight::anyDiscount);
    const Rate limit = dm_.login.DiscountRateLimit;
    // A limit of 1 permits no reduction at all, so the dialog isn't even opened.
    if (limit == Rate::Whole(1)) throw Error("当前操作员的任意折上限为1，不允许进行任意折操作！");
    AnyDiscount discount(settlement_.Lines(), limit);
    if (!dialogs_.anyDiscount(discount)) return SettlementChange::None;
    // Asked again because the right, like the limit below, may have changed while the dialog was
    // open.
    RequireRight(FrontRight::anyDiscount);
    discount.SetLowestRate(dm_.login.DiscountRateLimit); // another one may hold since the dialog was opened
    // Checked against the limit just read and before Take, so a fault leaves the settlement
    // unchanged.
    if (const auto fault = discount.Accept()) throw Error(fault->text);
    settlement_.Take(discount);
    return SettlementChange::Price;
}

// The cashier himself or the one who granted the last waiver; without right or limit he asks another operator.
std::optional<Authoriser> SettlementCommands::WhoWaives() const
{
    const WaiverAuthorisation operators(dm_);
    const bool hasRight = ishaveright(FrontRight::waive.module, FrontRight::waive.position);
    if (hasRight && dm_.login.FreeAmountLimit > Money{}) return operators.Find(settlement_.Authoriser());
    const QString why = hasRight ? "当前操作员的可免单金额上限为0，不能进行免单优惠操作！"
                                 : "当前操作员不具备[免单]操作权限。";
    // An empty result, from a refusal here or no choice in the dialog, ends ApplyFreeOfCharge
    // without a change.
    if (!dm_.prompts.Confirm(why + "<br>是否要选择其他操作员来进行授权操作？")) return {};
    const auto other = dialogs_.authoriser();
    return other ? std::optional(operators.Find(*other)) : std::nullopt;
}

SettlementChange SettlementCommands::ApplyFreeOfCharge()
{
    const auto authoriser = WhoWaives();
    if (!authoriser) return SettlementChange::None;
    const SettlementMember &member = settlement_.Member();
    // The earlier waiver is added back because the new one replaces it: with 30 remaining and 20
    // waived, 50 can be waived.
    const Money most = settlement_.Sums().remaining + settlement_.Sums().waived;
    const auto waiver = dialogs_.waiver(
        {member.card, member.name, most, most, *authoriser, PrinterIni::waiverReasonIsOptional.In(dm_.printer)});
    if (!waiver) return SettlementChange::None;
    settlement_.Waive(*waiver, authoriser->code);
    return SettlementChange::Price;
}

SettlementChange SettlementCommands::EnterSplitPayment(Tender tender)
{
    SettlementChange change = SettlementChange::None;
    const auto way = std::ranges::find(settlement_.ways, tender, &PaymentWay::tender);
    if (way == settlement_.ways.end()) return change;
    // Stored value needs a member's account, so a walk-in has to be identified first. If he is
    // still a walk-in afterwards, there is no balance to pay from.
    if (tender == Tender::StoredValue && settlement_.Member().IsWalkIn()) {
        change = SelectMember(MemberPurpose::Payment);
        if (settlement_.Member().IsWalkIn()) return change;
    }
    const Payment &paid = settlement_.Paid(tender);
    const auto payment = dialogs_.tender({*way, settlement_.DueBeside(paid), settlement_.Member().balance, paid});
    // Returns change rather than None: a member selected just above may have altered prices even
    // if the payment is then cancelled.
    if (!payment) return change;
    settlement_.Pay(tender, *payment);
    // A price change from selecting the member outranks the payment and must not be reported as a
    // mere payment.
    return change == SettlementChange::None ? SettlementChange::Payment : change;
}

void SettlementCommands::OpenDrawer() const
{
    RequireRight(FrontRight::openDrawer);
    OpenCashDrawer(dm_);
}
