/*
 * Keeps the lines, discounts, member and payments of a group of bills and derives every amount
 * from them. The operations that change prices or payments edit lines_, paid_, charged_ or waived_
 * and then end in RecalcTotals, which rebuilds sums_ and shown_ from scratch. Two rates live on a
 * line: ownRate is what it has without a member, rate what holds now, so a member's benefits can
 * be taken off again. The order inside RecalcTotals matters, because each step reads sums that the
 * earlier ones have set.
 */
#include "rules/settlement/settlement.h"

#include "core/quantities.h"
#include "rules/settlement/any_discount.h"

#include <algorithm>

namespace {

void AddName(QStringList &names, const QString &name)
{
    if (!name.isEmpty() && !names.contains(name, Qt::CaseInsensitive)) names << name;
}

// From the first one as much as it has, then from the next.
void TakeFrom(std::initializer_list<Payment *> payments, Money excess)
{
    for (Payment *payment : payments) {
        // Clamped at both ends, so an excess of zero or less takes nothing. With payments of 30
        // and 50 and an excess of 40, the first falls to 0 and the second to 40.
        const Money less = std::max(std::min(payment->amount, excess), Money{});
        payment->amount -= less;
        excess -= less;
    }
}

} // namespace

Settlement::Settlement(std::vector<SettlementBill> bills, std::vector<SettlementLine> lines,
                       std::vector<DiscountPlan> plans, std::function<RoundOffSetting()> roundOff)
    : bills_(std::move(bills)), lines_(std::move(lines)), plans_(std::move(plans)), roundOff_(std::move(roundOff))
{
    // Makes Sums() and Lines() usable at once. It already calls roundOff, so that function must be
    // callable by now; prepaid, which is set later, counts only from the next recalculation.
    RecalcTotals();
}

QString Settlement::TableNames(const QString &separator) const
{
    QStringList names;
    for (const SettlementBill &bill : bills_) names << bill.tableName;
    return names.join(separator);
}

QString Settlement::PlanNames() const
{
    // Works on a copy: the member's plan must not enter planNames_, or it would stay on record
    // after another member is selected.
    QStringList names = planNames_;
    AddName(names, memberPlan_);
    return names.join('|');
}

QString Settlement::Arrival() const
{
    // Compares the times as text, so openedAt needs a form that sorts by time. There must be at
    // least one bill.
    const auto earlier = [](const SettlementBill &a, const SettlementBill &b) { return a.openedAt < b.openedAt; };
    return std::min_element(bills_.begin(), bills_.end(), earlier)->openedAt;
}

int Settlement::Guests() const
{
    int guests = 0;
    for (const SettlementBill &bill : bills_) guests += bill.guests;
    return guests;
}

Quantity Settlement::TotalQuantity() const
{
    Quantity quantity;
    for (const SettlementLine &line : lines_)
        if (line.origin == SettlementLine::Ordered) quantity += line.quantity;
    return quantity;
}

// Without a number: all of them.
std::vector<SettlementLine *> Settlement::LinesOf(const QString &bill)
{
    std::vector<SettlementLine *> lines;
    for (SettlementLine &line : lines_)
        if (bill.isEmpty() || line.bill == bill) lines.push_back(&line);
    return lines;
}

Money Settlement::ConsumptionOf(const QString &bill) const
{
    Money consumption;
    for (const SettlementBill &one : bills_)
        if (bill.isEmpty() || one.number == bill) consumption += one.consumption;
    return consumption;
}

void Settlement::ApplyDiscountPlan(const QString &plan, const QString &bill)
{
    if (const DiscountPlan *chosen = FindPlan(plans_, plan)) ApplyDiscountPlan(*chosen, bill);
}

void Settlement::ApplyDiscountPlan(const DiscountPlan &plan, const QString &bill)
{
    NamePlan(plan.name);
    const auto lines = LinesOf(bill);
    const DiscountPlan holding = plan.For(lines, ConsumptionOf(bill));
    // A bill number means that the plan came with that bill, and lines with an agreed price are
    // then passed over. The cashier's choice for all bills overrides them.
    const bool comesByItself = !bill.isEmpty();
    for (SettlementLine *line : lines)
        if (const auto rate = holding.RateFor(*line); rate && !(comesByItself && line->priceWasAgreed)) {
            // The plan's rate goes into ownRate as well, which makes it the line's rate without a
            // member and keeps it when the member changes.
            line->ownRate = *rate;
            line->ownRateIsTyped = false;
            line->Grant(*rate);
        }
    // The grants above may have replaced a better rate of the member's level, so his plan is laid
    // over all lines again. Returns follow last, once the rates are settled.
    ApplyMemberPlan();
    LetReturnsFollow(lines_);
    RecalcTotals();
}

void Settlement::NamePlan(const QString &name) { AddName(planNames_, name); }

void Settlement::Take(const AnyDiscount &discount)
{
    for (const SettlementLine &changed : discount.lines) {
        const auto line = std::find_if(lines_.begin(), lines_.end(),
                                       [&](const SettlementLine &one) { return one.position == changed.position; });
        if (line->rate != changed.rate) {
            line->ownRate = changed.rate;
            line->ownRateIsTyped = true;
        } else if (line->price != changed.price) {
            line->ownRate = line->WithoutCard().rate; // that he saw: a limit may have held the plan's back
        }
        if (line->price != changed.price) {
            // Set by the first typed price only: going from 38 to 30 and later to 25 leaves 38
            // here.
            if (!line->priceBefore) line->priceBefore = line->PriceWithoutCard();
            line->firstPrice = line->FirstPrice();             // or the next reduction would count from this one
            line->ownPrice = line->memberPrice = std::nullopt; // a price that was typed holds for everybody
        }
        if (line->price != changed.price || line->rate != changed.rate) line->lowestRate = discount.LowestRate();
        line->isHeld = false;
        // Must stay below the comparisons above, which tell what the operator changed by the
        // line's old price and rate.
        line->price = changed.price;
        line->Reprice(changed.rate);
    }
    AdjustCharges();
    RecalcTotals();
}

// A price that an operator raises is consumption like any other. One that he lowers doesn't come back as a make-up.
void Settlement::AdjustCharges()
{
    for (const SettlementBill &bill : bills_) {
        const auto lines = LinesOf(bill.number);
        Money raised, raisedWithinMinimum;
        for (const SettlementLine *line : lines) {
            if (line->origin != SettlementLine::Ordered || line->IsGift()) continue;
            // Counted from billPrice each time, not from the last change, so repeated calls don't
            // add up. A dish raised from 30 to 35 with quantity 2 gives 10, a lowered one 0.
            const Money more = std::max(line->PriceWithoutCard() - line->billPrice, Money{}).Times(line->quantity);
            raised += more;
            if (!line->isOutsideMinimum) raisedWithinMinimum += more;
        }
        for (SettlementLine *line : lines) {
            if (line->firstPrice) continue; // he has typed this charge himself
            // With a minimum of 200, 150 counted and 20 raised within it, the make-up falls from
            // 50 to 30. Dishes outside the minimum raise only a fee that goes by consumption.
            if (line->origin == SettlementLine::MakeUp && bill.minimum > Money{})
                line->price = bill.MakeUp(raisedWithinMinimum);
            else if (line->origin == SettlementLine::ServiceFee && bill.fee.GoesByConsumption())
                line->price = bill.Fee(raised);
            else continue;
            line->Reprice(line->rate);
        }
    }
}

void Settlement::SelectMember(const SettlementMember &member, const std::vector<CardItem> &cards)
{
    // Stored value and charge belong to the member's account, so they go when the number changes.
    // Selecting the same member again keeps them.
    if (member.number != member_.number) paid_[size_t(Tender::StoredValue)] = charged_ = {};
    member_ = member;
    for (SettlementLine &line : lines_) {
        line.coveredBy = CoveredBy::None;
        line.coveredQuantity = {};
        // Either sign shows that the previous selection changed the line: ApplyMemberPrices fills
        // ownPrice, and ApplyMemberPlan lowers rate but not ownRate. Without this step, one
        // member's benefits would pile up on another's.
        if (line.ownPrice || line.rate != line.ownRate) line = line.WithoutCard();
    }
    for (const CardItem &item : cards)
        if (item.isTicked) ApplyCountCardToItems(item);
    // Prices come before the plan, which compares its result with the line's final price at that
    // moment.
    ApplyMemberPrices();
    ApplyMemberPlan();
    LetReturnsFollow(lines_);
    RecalcTotals();
}

void Settlement::ApplyMemberPrices()
{
    if (member_.IsWalkIn()) return;
    for (SettlementLine &line : lines_) {
        if (!line.memberPrice || *line.memberPrice >= line.price) continue;
        // Keeps the price that held before, which also marks the line for SelectMember to restore.
        // A member price that isn't lower changes nothing.
        line.ownPrice = line.price;
        line.price = *line.memberPrice;
        line.GrantOwnRate();
    }
}

void Settlement::ApplyMemberPlan()
{
    // No usable plan leaves an empty name and a rate of 1, so nothing of an earlier member's plan
    // is shown.
    const DiscountPlan *plan = FindPlan(plans_, member_.discountPlan);
    memberPlan_ = plan ? plan->name : QString();
    memberRate_ = plan ? plan->billRate : Rate::Whole(1);
    if (!plan) return;
    const auto lines = LinesOf({});
    const DiscountPlan holding = plan->For(lines, ConsumptionOf({}));
    for (SettlementLine *line : lines) {
        const auto rate = holding.RateFor(*line);
        if (!rate || *rate >= line->rate || line->priceWasAgreed) continue;
        // Tried on a copy, as a lower rate need not give a lower final price. The line takes it
        // over only if it gets no dearer.
        SettlementLine granted = *line;
        granted.Grant(*rate);
        if (granted.finalPrice <= line->finalPrice) *line = granted; // an operator's limit may hold against it
    }
}

// Line after line, until the count is used up. What one kind of card pays for is left to it.
void Settlement::ApplyCountCardToItems(const CardItem &item)
{
    const CoveredBy kind = item.Kind();
    Quantity left = item.taken;
    for (SettlementLine &line : lines_) {
        if (line.IsGift() || line.remaining == Quantity{} || !SameCode(line.dish, item.card.dish) ||
            line.coveredQuantity >= line.remaining)
            continue;
        // Applies only once a counted quantity is on the line; a mark from an unlimited card
        // leaves that at 0 and can be replaced.
        if (line.coveredQuantity > Quantity{} && line.coveredBy != kind) continue;
        line.coveredBy = kind;
        if (item.card.isUnlimited) continue;
        // With 3 taken and two lines of 2 and 4 remaining, the first gets 2 and the second 1.
        const Quantity taken = std::min(left, line.remaining - line.coveredQuantity);
        line.coveredQuantity += taken;
        left -= taken;
    }
}

// A line that is covered whole costs nothing any more, to the last fraction.
void Settlement::SumCountCardAmount()
{
    for (SettlementLine &line : lines_) {
        const bool isUnlimited = line.coveredBy == CoveredBy::UnlimitedTime ||
                                 line.coveredBy == CoveredBy::UnlimitedCount;
        // An unlimited card pays for at most one unit of a line, a counted one for what was
        // assigned to it. Covering 2 of 3 at a final price of 10 gives 20.
        const Quantity count = isUnlimited ? std::min(Quantity::Whole(1), line.remaining) : line.coveredQuantity;
        const Money worth = count == line.quantity ? line.amount : line.finalPrice.Times(count);
        line.coveredAmount = line.coveredBy == CoveredBy::None ? Money{} : worth;
    }
}

void Settlement::Pay(Tender tender, const Payment &payment)
{
    paid_[size_t(tender)] = payment;
    RecalcTotals();
}

void Settlement::Charge(const Payment &payment)
{
    charged_ = payment;
    RecalcTotals();
}

void Settlement::Waive(const Payment &waiver, const QString &authoriser)
{
    waived_ = waiver;
    authoriser_ = authoriser;
    RecalcTotals();
}

std::vector<PaymentDetail> Settlement::PaymentDetails() const
{
    std::vector<PaymentDetail> details;
    for (const PaymentWay &way : ways)
        if (const Payment &paid = Paid(way.tender); way.tender != Tender::Cash && paid.amount != Money{})
            details.push_back({way.name, "支付", paid.amount, paid.note});
    if (invoice) details.push_back({"发票", "开票", invoice->amount, invoice->note});
    if (vouchersHanded) details.push_back({"发放赠券", "赠券", vouchersHanded->amount, vouchersHanded->note});
    return details;
}

std::vector<std::pair<QString, Money>> Settlement::MemberPays() const
{
    std::vector<std::pair<QString, Money>> ways{
        {"储值卡支付", Paid(Tender::StoredValue).amount}, {"挂账", sums_.charged}, {"计次计时卡抵扣", sums_.covered}};
    std::erase_if(ways, [](const auto &way) { return way.second == Money{}; });
    return ways;
}

QString Settlement::MemberPaysText() const
{
    QStringList texts;
    for (const auto &[way, amount] : MemberPays()) texts << way + amount.Text() + "元";
    return texts.join("、");
}

// What is charged earns its points when it is repaid, what is waived never does.
Quantity Settlement::ComputeMemberPoints() const
{
    // Nothing is left to earn points on when discounts, rounding and waiver together eat up the
    // gross.
    const bool isAllWaived = sums_.waived > Money{} && sums_.discounts == sums_.gross;
    if (isAllWaived) return {};
    const PointsPlan &plan = member_.pointsPlan;
    Money base;
    for (const SettlementLine &line : lines_)
        if (plan.Counts(line.category, line.dish)) base += plan.way == PointsPlan::ByPrice ? line.Gross() : line.amount;
    const Money price = sums_.gross - sums_.discount, unpaid = sums_.charged + sums_.waived;
    // The base shrinks by the share that isn't paid now: with a price of 200 and 50 charged, three
    // quarters of it count. The deposit doesn't lower the price here, so prepaid money earns
    // points too.
    if (unpaid != Money{} && price > Money{}) base = base.InProportion(price - unpaid, price);
    return plan.PointsFor(base);
}

// A discount that comes after a charge or a waiver takes from them, or money would be paid out that never came in.
void Settlement::ShrinkGivenAmounts(Money price, const RoundOffSetting &setting)
{
    const Money excess = charged_.amount + waived_.amount - price.InFen(); // or nobody could repay what is charged
    // Whole-yuan rounding allows up to 0.50 too much: a price of 86.60 is due as 87, and charging
    // 87 must stand. Beyond that the whole excess goes, from the charge first.
    if (excess > (setting.autoround ? Money("0.50") : Money{})) TakeFrom({&charged_, &waived_}, excess);
}

// Stored value and vouchers give no change: they pay at most what the other ways without cash leave of the amount due.
void Settlement::ShrinkTenders(Money due)
{
    Money excess = -due;
    // Relies on cash being the first tender and StoredValue the next. With 50 due, 40 stored value
    // and 20 in vouchers, the excess of 10 lowers the stored value to 30.
    for (size_t way = size_t(Tender::StoredValue); way < paid_.size(); ++way) excess += paid_[way].amount;
    TakeFrom({&paid_[size_t(Tender::StoredValue)], &paid_[size_t(Tender::Voucher)]}, excess);
}

// First the cash, as change.
void Settlement::PayPrepaymentBack()
{
    // With 50 to pay back from a prepayment of 30 in cash and 70 of stored value, 20 returns as
    // stored value and 30 is left as change. A positive due makes this negative, and nothing goes
    // back.
    Money left = -sums_.due - prepaid.By(Tender::Cash);
    for (size_t way = size_t(Tender::StoredValue); way < paid_.size(); ++way) {
        const Money back = std::max(std::min(prepaid.ways[way], left), Money{});
        sums_.paidBack[way] = back;
        sums_.tendered -= back;
        left -= back;
    }
}

void Settlement::RecalcTotals()
{
    SumCountCardAmount();
    sums_ = {};
    for (const SettlementBill &bill : bills_) sums_.deposit += bill.prepaid;
    for (const SettlementLine &line : lines_) {
        sums_.gross += line.Gross();
        sums_.discount += line.Gross() - line.amount;
        sums_.covered += line.coveredAmount;
    }
    const Money price = sums_.gross - sums_.deposit - sums_.discount - sums_.covered;
    const RoundOffSetting setting = roundOff_();
    // May lower charged_ and waived_, so it has to run before they are copied into the sums.
    ShrinkGivenAmounts(price, setting);
    sums_.charged = charged_.amount;
    sums_.waived = waived_.amount;
    const Money base = price - sums_.waived - sums_.charged;
    sums_.roundOff = RoundOff(base, setting);
    sums_.discounts = sums_.discount + sums_.roundOff + sums_.waived;
    sums_.due = base - sums_.roundOff;

    // The tenders are cut before they are added up, and what is paid back comes off that total
    // afterwards.
    ShrinkTenders(sums_.due);
    for (const Payment &payment : paid_) sums_.tendered += payment.amount;
    PayPrepaymentBack();
    // Positive is still to be paid, negative is change, so at most one of the two amounts below
    // differs from 0.
    const Money open = sums_.due - sums_.tendered;
    sums_.remaining = std::max(open, Money{});
    sums_.change = std::max(-open, Money{});
    sums_.points = ComputeMemberPoints();

    // Copies, renewed with every recalculation, so references into Lines() don't outlive a change.
    // A charge of 0 stays in lines_ and can show up again later.
    shown_.clear();
    for (const SettlementLine &line : lines_)
        if (line.origin == SettlementLine::Ordered || line.FirstPrice() != Money{}) shown_.push_back(line);
}
