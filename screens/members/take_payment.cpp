/*
 * Takes a payment through a dialog and deals with what follows once it is stored: a slip if the
 * operator ticked it, and for packages a message on what was sold. A cancelled dialog gives no
 * payer, and then neither happens. The dialogs are still alive after Run, so member, payment and
 * items are read from them.
 */
#include "screens/members/take_payment.h"

#include "core/moment_text.h"
#include "core/tdm.h"
#include "rules/members/member.h"
#include "screens/members/tf_hyadd_hycz.h"
#include "screens/members/tf_hygl_hyjccz.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"

namespace {

// The amounts are passed apart from the payment because the slips differ: a top-up shows what was
// paid and credited, a package its price and nothing credited. Operator and time are those of the
// printing.
Thycz_XP SlipOf(const SlipMember &member, const MemberPayment &payment, Money paid, Money credited)
{
    return {member, paid, credited, payment.method, payment.remark, DM().login.OperatorName, MinuteText()};
}

// No list shows it, and who isn't sure sells it twice.
void TellSale(const SlipMember &member, const MemberPayment &payment, const PackageItems &items)
{
    QStringList sold;
    for (const PackageItem &item : items) sold << item.InShort();
    ShowSuccessBox(NamedMember(member.card, member.name) + "已购买：" + sold.join("、") + "。<br>收款" +
                   payment.package.Text() + "元。");
}

} // namespace

std::optional<QString> TakeTopUp(const MemberVariant &variant, const std::optional<Row> &member)
{
    // The capture by reference holds because the dialog stores during Run, while the variant is
    // still there.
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
    if (!payer) return payer;
    // Printing shows its own errors and doesn't throw them on, so the sale is still reported and
    // the payer returned when the printer fails.
    if (dialog.Prints()) PrintPackageSlip(dialog.Shown(), dialog.Payment(), dialog.Items());
    TellSale(dialog.Shown(), dialog.Payment(), dialog.Items());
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
