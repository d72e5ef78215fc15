#include "screens/messages/tf_sms_hygl.h"

#include "core/tdm.h"
#include "screens/members/tf_hygl.h"
#include "screens/members/tf_hygl_gjcx.h"
#include "screens/messages/tf_sms_qf.h"
#include "ui/forms/popup_menu.h"

namespace {

ReportScreen::Description Chooser(Database &db, std::function<Rows(const Asked &)> rows)
{
    const ReportPage::List members{
        .columns = MemberColumns(), .rows = std::move(rows), .key = "m_bh", .dress = HideWhatFewFillIn};
    const ReportFilters::Description filters{
        .lists = {{"会员类型：", "所有类型", OptionsOf(MemberRegister(db).Types(), "hyjb_bh", "hyjb_mc")}},
        .search = "查询条件：",
        .searchHint = "卡号、姓名、简码或电话"};
    return {"选择会员", {{.filters = filters, .lists = {members}}}};
}

QStringList MobilesOf(const Rows &members)
{
    QStringList numbers = TrimmedTextsOf(members, "m_yddh");
    numbers.removeAll("");
    return numbers;
}

} // namespace

TF_SMS_hygl::TF_SMS_hygl(Database &db)
    : ReportScreen(Chooser(db, [this](const Asked &asked) { return Find(asked); })), db_(db)
{
    printButton->hide(); // the register has rights of its own for these
    exportButton->hide();
    AddCommand("高级查询", "search", [this] {
        advanced_ = TF_hygl_gjcx().Ask();
        if (advanced_) Query();
    });
    send_ = AddCommand("发送短信", "text-message", [this, &db] {
        if (!GetGrid().SearchFirst()) OfferSmsToMembers(db, *send_, GetGrid());
    });
    Query();
}

Rows TF_SMS_hygl::Find(const Asked &asked)
{
    MemberQuery query = std::exchange(advanced_, std::nullopt)
                            .value_or(MemberQuery{.text = asked.text, .type = asked.chosen[0]});
    if (!query.state) query.state = MemberState::Usable;
    return MemberRegister(db_).List(query);
}

void OfferSmsToMembers(Database &db, QWidget &button, const Grid &members, const QString &remark)
{
    if (members.GetRows().empty()) return;
    ShowMenuBelow(button, [&](PopupMenu &menu) {
        const auto offer = [&](const QString &caption, const Rows &whom) {
            menu.Add(caption, [&db, whom, remark] { TF_SMS_QF(db, MobilesOf(whom), remark).exec(); });
        };
        if (const auto chosen = members.Current()) offer("给当前选中的会员发短信", {*chosen});
        offer("给当前所有的会员发短信", members.GetRows());
    });
}

void ShowMemberSms() { TF_SMS_hygl(DM().db).exec(); }
