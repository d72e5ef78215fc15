/*
 * Sells a package by joining a PackagePanel, which supplies price and items, with the payment
 * method and remark below it. Payment and Items gather these on demand, and saving passes both to
 * BuyPackage.
 */
#include "screens/members/tf_hygl_hyjccz.h"

#include "core/tdm.h"
#include "rules/receipts/member_slip_settings.h"
#include "screens/members/package_panel.h"

TF_hygl_hyjccz::TF_hygl_hyjccz(const MemberVariant &variant, const std::optional<Row> &member)
    : MemberDialog("会员计次交费", member)
{
    AddBelow(package_ = new PackagePanel(variant));
    package_->layout()->setContentsMargins(0, 0, 0, 0);
    AddGroup("会员交费信息");
    method_ = AddPaymentMethods();
    NextColumn();
    remark_ = AddField("备注信息：", new TextEdit);
    OnEnterIn(remark_);
    const MemberSlipKinds slips = MemberSlipKinds::Read();
    // One tick stands for two slips, so either the top-up or the package slip being set to print
    // is enough.
    prints_ = AddPrintTick("F_hygl_hyjccz", slips.topUp.prints || slips.package.prints);

    Check(
        package_, [this] { return !Items().empty(); }, "请选择要交费的项目！");
    OnSave([this, &variant] {
        return MemberPayments(DM().db, variant).BuyPackage(MemberNumber(), Payment(), Items()).member;
    });
}

MemberPayment TF_hygl_hyjccz::Payment() const
{
    // The amount comes from the panel's price; the parts of MemberPayment not named here keep
    // their defaults.
    return {.package = package_->Price(), .method = method_->Value(), .remark = remark_->Value()};
}

PackageItems TF_hygl_hyjccz::Items() const { return package_->Items(); }
