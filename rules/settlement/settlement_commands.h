#pragma once

#include "core/tdm.h"
#include "rules/settlement/any_discount.h"
#include "rules/settlement/settlement.h"
#include "rules/settlement/waiver_authorisation.h"

enum class MemberPurpose { Payment = 1, Charge = 2 };

struct MemberChoice {
    QString member; // m_bh
    std::vector<CardItem> cards;
};
struct ChargeTask {
    QString cardNumber, name;
    Money due;    // what the other payments leave: the limit
    Payment paid; // what is there to be changed
};
struct WaiverTask {
    QString cardNumber, name;
    Money most; // that the bill allows
    Money preset;
    Authoriser authoriser;
    bool reasonIsOptional;
};
struct TenderTask {
    PaymentWay way;
    Money due; // what the other payments leave: the limit
    Money cardBalance;
    Payment paid; // what is there to be changed
};

// The dialogs that commands on a settlement open on their way. Each front desk fills in its own. Nothing: it was
// cancelled.
struct SettlementDialogs {
    std::function<std::optional<MemberChoice>(MemberPurpose purpose)> member;
    std::function<std::optional<Payment>(const ChargeTask &task)> charge;
    std::function<std::optional<QString>(const std::vector<DiscountPlan> &plans)> plan; // its code
    std::function<bool(AnyDiscount &discount)> anyDiscount;                             // true once it was accepted
    std::function<std::optional<QString>()> authoriser;                                 // code of another operator
    std::function<std::optional<Payment>(const WaiverTask &task)> waiver;               // with its reason
    std::function<std::optional<Payment>(const TenderTask &task)> tender;
};

// What a command has done. After a change of the price the amount due is announced again.
enum class SettlementChange { None, Payment, Price };

// The commands on a settlement, with their rights.
class SettlementCommands {
public:
    SettlementCommands(tdm &dm, Settlement &settlement, const SettlementDialogs &dialogs)
        : dm_(dm), settlement_(settlement), dialogs_(dialogs)
    {
    }

    SettlementChange SelectMember(MemberPurpose purpose); // "会员刷卡", "会员挂账"
    SettlementChange PlanDiscount();                      // "方案折扣"
    SettlementChange EnterAnyDiscount();                  // "任意折"
    SettlementChange ApplyFreeOfCharge();                 // "免单"
    SettlementChange EnterSplitPayment(Tender tender);    // not for cash; nothing where it isn't offered
    void OpenDrawer() const;                              // "打开钱箱"

private:
    SettlementChange Charge();
    void TellWhatIsHeld() const;
    void TellWhatIsTakenBack(const Settlement &before) const; // after another member was chosen
    std::optional<Authoriser> WhoWaives() const;

    tdm &dm_;
    Settlement &settlement_;
    const SettlementDialogs &dialogs_;
};
