#include "screens/members/take_payment.h"

#include "core/moment_text.h"
#include "core/tdm.h"
#include "screens/members/tf_hyadd_hycz.h"
#include "screens/members/tf_hygl_hyjccz.h"
#include "ui/forms/commands.h"

namespace {

Thycz_XP SlipOf(const SlipMember &member, const MemberPayment &payment, Money paid, Money credited)
{
    return {member, paid, credited, payment.method, payment.remark, DM().login.OperatorName, MinuteText()};
}

} // namespace

std::optional<QString> TakeTopUp(const MemberVariant &variant, const std::optional<Row> &member)
{
    TF_hyadd_hycz dialog(member, [&](const QString &who, const MemberPayment &payment) {
        MemberPayments(DM().db, variant).PayIn(who, payment);
    });
    const auto payer = dialog.Run();
    if (payer && dialog.Prints()) PrintTopUpSlip(dialog.Shown(), dialog.Payment());
    return payer;
}

std::optional<QString> SellPackage(const MemberVariant &variant, const std::optional<Row> &member)
{
    TF_hygl_hyjccz dialog(variant, member);
    const auto payer = dialog.Run();
    if (payer && dialog.Prints()) PrintPackageSlip(dialog.Shown(), dialog.Payment(), dialog.Items());
    return payer;
}

void PrintTopUpSlip(const SlipMember &member, const MemberPayment &payment)
{
    ShowErrorsOf(
        [&] { MemberSlip(DM().prompts).PrintTopUpReceipt(SlipOf(member, payment, payment.paid, payment.credited)); });
}

void PrintPackageSlip(const SlipMember &member, const MemberPayment &payment, const PackageItems &items)
{
    ShowErrorsOf([&] {
        MemberSlip(DM().prompts).PrintCountPackageReceipt(SlipOf(member, payment, payment.package, {}), items);
    });
}
