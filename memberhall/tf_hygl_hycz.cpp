/*
 * Lists the payments into members' cards, starts new ones and prints their slips again. After a
 * payment the list moves to the new record, because reprinting works on the row that is chosen. A
 * slip is filled from the columns of that row; only the contents of a count package are looked up,
 * by the number of the payment.
 */
#include "memberhall/tf_hygl_hycz.h"

#include "core/presence.h"
#include "core/system_log.h"
#include "core/tdm.h"
#include "rules/members/package_sales.h"
#include "screens/members/take_payment.h"
#include "ui/forms/option_lists.h"

namespace memberhall {

namespace {

ReportPage::Description Movements()
{
    using namespace MovementKind;
    const std::vector<Option> kinds = NamedOptions(
        {MovementKind::TopUp, TouchTopUp, Package, Given, Received, Brought});
    return {
        .filters = {.range = {"交费日期：", Precision::Day, OfficeRanges()},
                    .lists = {{"交费类型：", "所有类型", kinds}},
                    .search = "查找会员：",
                    .searchHint = "卡号、姓名或简码"},
        .lists = {{
            .title = "会员充值记录",
            .columns = {{"交费单号", "hycz_bh"},
                        {"会员卡号", "m_kh"},
                        {"会员姓名", "m_mc"},
                        {"交费类型", "hycz_lx"},
                        {"交费金额", "hycz_czje", Amount{}, Footer::Sum},
                        {"赠送金额", "zsje", Amount{}, Footer::Sum},
                        {"实际存入", "hycz_sjcrje", Amount{}, Footer::Sum},
                        {"卡内余额", "hycz_dqje", Amount{}},
                        {"付款方式", "hycz_fkfs"},
                        {"交费时间", "hycz_rq"},
                        {"操作员", "hycz_czy"},
                        {"分店名称", "hycz_fdmc"},
                        {"备注", "hycz_bz"}},
            .rows =
                [](const Asked &asked) {
                    // chosen[0] belongs to the one choice list above. A list put before it would
                    // shift this index and also the Choice(0) in ShowPaid.
                    return MemberPayments(DM().db, membersOfMemberhall)
                        .List(asked.from, asked.to, asked.chosen[0], asked.text);
                },
            .key = "hycz_bh",
        }},
    };
}

} // namespace

TF_Hygl_hycz::TF_Hygl_hycz()
    : MemberReport("会员充值管理", Movements(), {Module::Members, 13, "导出充值记录"},
                   {Module::Members, 14, "打印充值记录"})
{
    AddGuarded({Module::Members, 10, "储值交费"}, "member", [this] { ShowPaid(TakeTopUp(membersOfMemberhall, {})); });
    AddGuarded({Module::Members, 11, "计次交费"}, "dish", [this] { ShowPaid(SellPackage(membersOfMemberhall, {})); });
    AddGuarded({Module::Members, 12, "补打小票"}, "receipt", [this] { PrintAgain(); });
}

// What was just paid is chosen, so that 补打小票 prints that and nobody else's, also where the list stood on other days or
// members.
void TF_Hygl_hycz::ShowPaid(const std::optional<QString> &member)
{
    // No member means that nothing was paid, and the list stays as it stands.
    if (!member) return;
    const QString paid = MemberPayments(DM().db, membersOfMemberhall).NewestOf(*member);
    // The filters may hide the payment, so the number in the current row is compared after GoTo.
    // Otherwise another payment could stay chosen and be printed.
    const auto goToPayment = [&] {
        Query();
        GetGrid().GoTo(paid);
        const auto row = GetGrid().Current();
        return row && row->Text("hycz_bh") == paid;
    };
    // The first try leaves the operator's filters alone. If they hide the payment, for example
    // because the list shows last week, the days become today, the kind goes back to its first
    // entry, the search is emptied and the list is asked once more.
    if (goToPayment()) return;
    SetDays(DateRange::Of(Period::Today));
    Page().Filters().Choice(0).setCurrentIndex(0);
    Page().Filters().Text().clear();
    goToPayment();
}

void TF_Hygl_hycz::PrintAgain()
{
    const auto row = GetGrid().ForCommand();
    if (!row) return;
    const QString kind = row->Text("hycz_lx");
    // Kinds without a slip end here, before the log tells of a reprint.
    if (kind == MovementKind::Given || kind == MovementKind::Received) throw Error("转账记录没有小票！");
    if (kind == MovementKind::Brought) throw Error("导入的余额没有小票！");
    const Thycz_XP payment{.member = {row->Text("m_kh"), row->Text("m_mc"), row->Text("hyjb_mc")},
                           .paid = row->Amount("hycz_czje"),
                           .credited = row->Amount("hycz_sjcrje"),
                           .method = row->Text("hycz_fkfs"),
                           .remark = row->Text("hycz_bz"),
                           .operatorName = row->Text("hycz_czy"),
                           .time = row->Text("hycz_rq"),
                           .isReprint = true};
    // Logged before printing, so the entry is there even if the printer then fails.
    WriteSystemLog("补打小票",
                   "会员姓名：[" + payment.member.name + "]，交费金额：[" + payment.paid.Shortest() + "]，交费单号：" +
                       row->Text("hycz_bh"),
                   membersModule);
    const MemberSlip slip(DM().prompts);
    // Only a count package needs its contents looked up; the other kinds that get this far print
    // as a top-up.
    if (kind == MovementKind::Package)
        slip.PrintCountPackageReceipt(payment, PackageSales(DM().db).PaidWith(row->Text("hycz_bh")));
    else slip.PrintTopUpReceipt(payment);
}

} // namespace memberhall
