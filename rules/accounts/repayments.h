#pragma once

#include "rules/accounts/repayment.h"
#include "rules/accounts/settled_bills.h"
#include "rules/settlement/settlement_commands.h"

// The debts of members, and how they were paid off.
class Repayments {
public:
    explicit Repayments(tdm &dm) : dm_(dm) {}

    // Settlements that still owe (djlx 0) and repayments whose settlement is gone (djlx 1), the highest number first:
    // key, id, bh, ctmclb, hybh, hykh, hymc, xfje, yhje, ysje, ssje, qkje, hkje, czy, jzrq, jzbz.
    Rows QueryChargedBills(const BillFilter &filter) const;
    static bool IsSettlement(const Row &listed) { return listed.Int("djlx") == 0; }
    Rows QueryRepayments(const BillFilter &filter) const; // c_hyfk with m_kh and m_mc, the newest first
    Rows Details(const QString &number) const;            // c_hyfkmx with m_kh and m_mc

    Repayment Begin(const Rows &chosen) const; // of QueryChargedBills
    TenderTask TaskOf(const Repayment &repayment, const PaymentWay &way) const;
    WaiverTask WaiverTaskOf(const Repayment &repayment) const;
    static void MustBePaid(const Repayment &repayment); // some of it
    bool CommitRepayment(Repayment &repayment);         // asks first

private:
    tdm &dm_;
};
