#include "screens/messages/tf_sms_hygl.h"

#include "core/tdm.h"
#include "rules/members/sms_recipients.h"
#include "screens/messages/tf_sms_qf.h"
#include "ui/forms/popup_menu.h"

namespace {

ReportScreen::Description Chooser(Database &db)
{
    const ReportPage::List members{
        .columns =
            {
                {"会员卡号", "m_kh"},
                {"会员姓名", "m_mc"},
                {"会员类型", "hyjb_mc"},
                {"性别", "m_xb"},
                {"移动电话", "m_yddh"},
                {"固定电话", "m_gddh"},
                {"会员积分", "m_jf", Quantity{}},
                {"累计消费", "m_xfje", Amount{}, Footer::Sum},
                {"卡内余额", "m_knje", Amount{}, Footer::Sum},
                {"会员状态", "m_zt", Choice{"可用"}},
                {"加入日期", "m_jrrq"},
                {"出生日期", "birthday"},
                {"有效期", "m_yxq"},
                {"证件号码", "m_zjhm"},
                {"电子邮件", "m_dzyj"},
                {"营销人员", "m_yxyg"},
                {"联系地址", "m_lxdz"},
                {"备注", "m_bz"},
            },
        .rows = [&db](const Asked &asked) { return SmsRecipients(db, asked.chosen[0], asked.text); },
        .key = "id",
    };
    const ReportFilters::Description filters{
        .lists = {{"会员类型：", "所有类型", OptionsOf(SmsRecipientTypes(db), "hyjb_bh", "hyjb_mc")}},
        .search = "查询条件：",
        .searchHint = "卡号、姓名、简码或手机号",
        .button = "查询",
    };
    return {"选择会员", {{.filters = filters, .lists = {members}}}};
}

QStringList MobilesOf(const Rows &members)
{
    QStringList numbers;
    for (const Row &member : members) numbers << member.Trimmed("m_yddh");
    numbers.removeAll("");
    return numbers;
}

} // namespace

TF_SMS_hygl::TF_SMS_hygl(Database &db) : ReportScreen(Chooser(db))
{
    printButton->hide(); // the register has rights of its own for these
    exportButton->hide();
    send_ = AddCommand("发送短信", "mail-send", [this, &db] { OfferSmsToMembers(db, *send_, GetGrid()); });
    Query();
}

void OfferSmsToMembers(Database &db, QWidget &button, const Grid &members, const QString &remark)
{
    if (members.GetRows().empty()) return;
    ShowPopupMenu(button, button.mapToGlobal(button.rect().bottomLeft()), [&](PopupMenu &menu) {
        const auto offer = [&](const QString &caption, const Rows &whom) {
            menu.Add(caption, [&db, whom, remark] { TF_SMS_QF(db, MobilesOf(whom), remark).exec(); });
        };
        offer("给当前选中的会员发短信", {*members.Current()});
        offer("给当前所有的会员发短信", members.GetRows());
    });
}

void ShowMemberSms() { TF_SMS_hygl(DM().db).exec(); }
