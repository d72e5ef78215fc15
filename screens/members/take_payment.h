#pragma once

#include "rules/members/member_payments.h"
#include "rules/receipts/member_slip.h"

// A payment from its dialog to its slip. Without a member the operator finds one. They give his number once he has
// paid.
std::optional<QString> TakeTopUp(const MemberVariant &variant, const std::optional<Row> &member);
std::optional<QString> SellPackage(const MemberVariant &variant, const std::optional<Row> &member);

// The slips of a payment that has just been stored. What goes wrong is only shown: nobody must pay again.
void PrintTopUpSlip(const SlipMember &member, const MemberPayment &payment);
void PrintPackageSlip(const SlipMember &member, const MemberPayment &payment, const PackageItems &items);
