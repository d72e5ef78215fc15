/*
 * Sums the debts and the payments from which the header works out remainder and change.
 */
#include "rules/accounts/repayment.h"

Money Repayment::Owed() const
{
    Money sum;
    for (const ChargedBill &bill : bills) sum += bill.owed;
    return sum;
}

Money Repayment::Tendered() const
{
    Money sum;
    for (const Payment &tender : tenders) sum += tender.amount;
    return sum;
}
