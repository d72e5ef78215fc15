#pragma once

#include "core/seen_row.h"
#include "core/tdm.h"
#include "rules/stock/stock_filter.h"

// s_ghsfk: a payment on one purchase.
struct SupplierPayment {
    SeenRow purchase;
    Money paid;
    Money discount;
    QString date;
    QString handler;
    QString remark;

    Money Total() const { return paid + discount; }
    // A debt is shown and paid in whole fen: paying what is shown settles it exactly, whatever fraction of a fen it
    // has.
    static Money Shown(Money debt) { return Money(debt.Text()); }
    SupplierPayment Against(Money debt) const;
};

// What is owed to the suppliers, purchase by purchase.
class SupplierAccounts {
public:
    static constexpr const char *beyondDebt = "还款金额加优惠金额大于欠款金额，请重新输入！";

    explicit SupplierAccounts(Database &db, const LoginState &login = DM().login) : db_(db), login_(login) {}

    Rows Documents(const StockFilter &filter, bool onlyOpen) const; // with the debt qkje; returns have negative amounts
    Rows Payments(const StockFilter &filter) const;
    static void MustBeOwed(const Row &document);
    void Pay(const SupplierPayment &payment); // never more than is still owed

private:
    Database &db_;
    const LoginState &login_;
};
