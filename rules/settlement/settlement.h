#pragma once

#include "rules/members/points_plans.h"
#include "rules/settlement/card_items.h"
#include "rules/settlement/discount_plan.h"
#include "rules/settlement/payment.h"
#include "rules/settlement/round_off.h"
#include "rules/settlement/service_fee.h"
#include "rules/tables/prepayment.h"

#include <array>
#include <functional>

class AnyDiscount;

// One open bill of the group, with its table.
struct SettlementBill {
    QString number;
    QString master; // of its group; empty when it stands alone
    QString table;
    QString tableName; // its name for these guests: "A10+1" at a shared table. The table lock goes by it
    QString openedAt;
    int guests = 0;
    Money prepaid;
    Money consumption; // what its lines were worth when they were ordered
    Money minimum;     // minimum charge; 0 = none
    Money counted;     // what of the consumption counts towards it
    ServiceFee fee;
    int hours = 0; // whole ones since the guests came

    // What the house adds, after an operator has raised prices by so much.
    Money MakeUp(Money raised) const
    {
        return minimum > Money{} ? std::max(minimum - counted - raised, Money{}) : Money{};
    }
    Money Fee(Money raised) const { return fee.For(consumption + raised, guests, hours); }
};

// Who pays.
struct SettlementMember {
    static inline const QString walkIn = "000000"; // the member number of all guests without a card

    QString number = walkIn, card, name;
    QString type, typeName;
    Money balance;      // before this settlement
    QString balanceAge; // BalanceAge
    Quantity points;    // before it, too
    QString discountPlan;
    PointsPlan pointsPlan;

    bool IsWalkIn() const { return number == walkIn; }
};

// All amounts of a settlement.
struct SettlementSums {
    Money gross;                   // prices × quantities
    Money deposit;                 // prepaid
    Money discount;                // on the lines; a gift is one too
    Money waived;                  // free of charge
    Money charged;                 // to the member's account
    Money covered;                 // by count and time cards
    Money roundOff;                // below 0 when the amount due was rounded up
    Money discounts;               // all of them: on the lines, waived, rounded off
    Money due;                     // to be paid now; below 0 a deposit is paid back
    Money tendered;                // in all six ways, less what goes back in them
    std::array<Money, 6> paidBack; // of a prepayment that came without cash, in the way it came
    Money remaining, change;
    Quantity points; // that the member earns

    Money Receivable() const { return gross - deposit - discounts; }
};

// A group of bills while it is settled: lines, payments and every amount. It asks the database nothing.
class Settlement {
public:
    Settlement(std::vector<SettlementBill> bills, std::vector<SettlementLine> lines, std::vector<DiscountPlan> plans,
               std::function<RoundOffSetting()> roundOff);

    QString number;                                 // of the settlement
    QString note;                                   // "结账备注："
    PaymentWays ways;                               // that the guests may choose from
    std::optional<Payment> invoice, vouchersHanded; // "发票已开", "发放赠券"
    Prepayment prepaid;                             // by the ways in which it came

    const std::vector<SettlementBill> &Bills() const { return bills_; }
    const std::vector<SettlementLine> &Lines() const { return shown_; }
    const std::vector<DiscountPlan> &Plans() const { return plans_; } // that the cashier may choose
    const SettlementMember &Member() const { return member_; }
    Rate MemberRate() const { return memberRate_; } // "折扣比例："
    const SettlementSums &Sums() const { return sums_; }

    QString TableNames(const QString &separator = "、") const;
    QString PlanNames() const; // joined by "|"
    QString Arrival() const;   // of the first guests
    int Guests() const;
    Quantity TotalQuantity() const; // of all dishes

    // Prices. Every change reckons all amounts anew.
    // The cashier's choice for all bills, or what comes with one bill by itself: that leaves agreed prices as they are.
    // Does nothing when it can't be used now.
    void ApplyDiscountPlan(const QString &plan, const QString &bill = {});
    void ApplyDiscountPlan(const DiscountPlan &plan, const QString &bill); // one that was promised
    void NamePlan(const QString &name);                                    // it goes on record
    void Take(const AnyDiscount &discount);
    // His level's plan, member prices, and the cards that were ticked for him. What belonged to another member goes.
    void SelectMember(const SettlementMember &member, const std::vector<CardItem> &cards = {});
    void SetBalance(Money balance) { member_.balance = balance; } // read again

    // Payment.
    void Pay(Tender tender, const Payment &payment);
    void Charge(const Payment &payment);
    void Waive(const Payment &waiver, const QString &authoriser); // with its reason, and the code of who granted it
    const Payment &Paid(Tender tender) const { return paid_[size_t(tender)]; }
    Money Received(Tender tender) const { return Paid(tender).amount - sums_.paidBack[size_t(tender)]; }
    const Payment &Charged() const { return charged_; }
    const Payment &Waived() const { return waived_; }
    const QString &Authoriser() const { return authoriser_; } // of the latest waiver
    std::vector<PaymentDetail> PaymentDetails() const;        // without cash

    std::vector<std::pair<QString, Money>> MemberPays() const; // with his card and on his account
    QString MemberPaysText() const; // "储值卡支付86.40元、挂账20.00元"; empty: nothing

    bool IsPaid() const { return sums_.remaining == Money{}; }
    // How high one of the payments could be, the others being as they are.
    Money DueBeside(const Payment &one) const { return std::max(sums_.remaining - sums_.change + one.amount, Money{}); }

private:
    std::vector<SettlementLine *> LinesOf(const QString &bill);
    Money ConsumptionOf(const QString &bill) const;
    void ApplyMemberPlan();
    void ApplyMemberPrices();
    void ApplyCountCardToItems(const CardItem &item);
    void AdjustCharges();
    void SumCountCardAmount();
    void ShrinkGivenAmounts(Money price, const RoundOffSetting &setting);
    void ShrinkTenders(Money due);
    void PayPrepaymentBack();
    Quantity ComputeMemberPoints() const;
    void RecalcTotals();

    std::vector<SettlementBill> bills_;
    std::vector<SettlementLine> lines_;
    std::vector<SettlementLine> shown_; // without what the house could add, but doesn't
    std::vector<DiscountPlan> plans_;
    std::function<RoundOffSetting()> roundOff_;
    QStringList planNames_;
    SettlementMember member_;
    QString memberPlan_; // name of his level's plan, if it could be used
    Rate memberRate_ = Rate::Whole(1);
    std::array<Payment, 6> paid_;
    Payment charged_, waived_;
    QString authoriser_;
    SettlementSums sums_;
};
