/*
 * Prints what a member gets after a top-up, a count package or joining. Each public method reads
 * the paper chosen for its kind of slip: plain text goes through PrintAsText to the receipt
 * printer, anything else through ShowTemplate to the preview. Both paths add the member's card,
 * name and type themselves, so the methods supply only what differs. Settings are read anew for
 * each slip, so a change counts from the next one.
 */
#include "rules/receipts/member_slip.h"

#include "core/gbk_text.h"
#include "core/moment_text.h"
#include "devices/printing/escpos.h"
#include "rules/receipts/member_slip_settings.h"
#include "rules/receipts/print_slip.h"

namespace {

// plainText is the index of the first entry in slipPapers. mostRepeats caps the copies as well as
// the empty lines, whatever the settings say.
constexpr int plainText = 0, width = 32, mostRepeats = 99;
const QString rule(width, '-');

QString Centred(const QString &title)
{
    // Counted in GBK bytes, since a Chinese character takes two columns: a title of 8 bytes gets
    // 16 - 4 = 12 spaces. One wider than the paper would give a negative count, so it starts at
    // the left edge.
    return QString(std::max<qsizetype>(0, width / 2 - GbkBytes(title).size() / 2), ' ') + title;
}

void PrintAsText(const QString &time, const SlipMember &member, const QStringList &body, bool isReprint = false)
{
    // Without a printer this throws before anything is sent, so the operator is told at once.
    const MemberSlipLayout layout = MemberSlipLayout::Read();
    if (layout.printer.trimmed().isEmpty())
        throw Error("小票没有打印出来。<br>请在会员管理的“小票设置”→“设置打印小票”中选择打印机，然后重新打印！");
    QStringList lines;
    for (const QString &title : {layout.title1, layout.title2})
        if (!title.isEmpty()) lines << Centred(title);
    lines << rule << "时间：" + time << "会员卡号：" + member.card << "会员姓名：" + member.name
          << "会员类型：" + member.type << body << rule;
    for (const QString &footer : {layout.footer1, layout.footer2})
        if (!footer.isEmpty()) lines << footer;

    for (QString &line : lines) line = EscPos::Printable(line);
    // The first of these line feeds ends the last line, the others make the empty ones: a setting
    // of 10 gives 11. A negative setting counts as 0.
    const QByteArray copy = GbkBytes(lines.join('\n')) +
                            QByteArray(1 + std::clamp(layout.emptyLines, 0, mostRepeats), '\n');
    EscPos paper;
    if (layout.opensDrawer && !isReprint) paper.OpenDrawer();
    // The copies are repeated within the bytes, behind the drawer command, so the drawer opens
    // once however many there are. With 0 copies or fewer, no text is left.
    paper.Write(copy.repeated(std::min(layout.copies, mostRepeats)));
    PrintSlip(layout.printer.trimmed(), "POS_Print", paper.Bytes());
}

// The mark of a reprint travels in the remark, so text and templates both show it without a field
// of their own.
QString RemarkOf(const Thycz_XP &payment) { return (payment.isReprint ? "(补打)" : "") + payment.remark; }

QStringList ClosingLines(const Thycz_XP &payment)
{
    return {"付款方式：" + payment.method, "备注：" + RemarkOf(payment), "操作员：" + payment.operatorName};
}

// What all payments share. The caller adds its amounts; ShowTemplate adds the template's name and
// the member.
ReportData ReportOf(const Thycz_XP &payment)
{
    return {.values = {{"付款方式", payment.method},
                       {"备注", RemarkOf(payment)},
                       {"操作员", payment.operatorName},
                       {"时间", payment.time}}};
}

QString Yuan(Money amount) { return amount.Text() + "元"; }

} // namespace

void MemberSlip::PrintTopUpReceipt(const Thycz_XP &payment) const
{
    // Only the paper matters here. Whether a slip is wanted at all, Kind::prints, isn't checked,
    // so that is up to the caller.
    const int paper = MemberSlipKinds::Read().topUp.paper;
    if (paper == plainText) {
        const QStringList amounts = {"会员储值金额：" + payment.paid.Text(),
                                     "实际存入金额：" + payment.credited.Text()};
        return PrintAsText(payment.time, payment.member, amounts + ClosingLines(payment), payment.isReprint);
    }
    ReportData report = ReportOf(payment);
    report.values["会员储值金额"] = Yuan(payment.paid);
    report.values["实际存入金额"] = Yuan(payment.credited);
    ShowTemplate("hycz", paper, payment.member, report);
}

void MemberSlip::PrintCountPackageReceipt(const Thycz_XP &payment, const PackageItems &items) const
{
    const int paper = MemberSlipKinds::Read().package.paper;
    if (paper == plainText) {
        QStringList lines = {rule, "编号     名称    类型   备注", rule};
        // Each item takes two lines: its name alone, then code, kind and description. The code is
        // cut at 10 characters and padded to 13, so a single-byte code keeps at least three spaces
        // before the kind.
        for (const PackageItem &item : items)
            lines << item.name << PadRight(item.dish.left(10), 13) + PadRight(item.KindName(), 6) + item.description;
        lines << rule << "交费金额：" + payment.paid.Text();
        return PrintAsText(payment.time, payment.member, lines + ClosingLines(payment), payment.isReprint);
    }
    ReportData report = ReportOf(payment);
    report.values["交费金额"] = Yuan(payment.paid);
    for (const PackageItem &item : items)
        report.lines.push_back(
            {{"bh", item.dish}, {"mc", item.name}, {"lx", item.KindName()}, {"bz", item.description}});
    ShowTemplate("hyjc", paper, payment.member, report);
}

void MemberSlip::Print_XP(const SlipMember &member, Money storedValue, const QString &employee,
                          const QString &operatorName) const
{
    const int paper = MemberSlipKinds::Read().newMember.paper;
    const QString now = SecondText();
    if (paper == plainText)
        return PrintAsText(now, member,
                           {"储值金额：" + storedValue.Text(), "营销员工：" + employee, "操作员：" + operatorName});
    ShowTemplate(
        "zjhy", paper, member,
        {.values = {
             {"储值金额", storedValue.Text()}, {"营销人员", employee}, {"操作员", operatorName}, {"时间", now}}});
}

void MemberSlip::ShowTemplate(const QString &name, int paper, const SlipMember &member, ReportData report) const
{
    static const QStringList sizes = {"76", "80", "21", "A4"};
    // Paper 0 is plain text, so the templates count from 1: "hycz" with paper 2 becomes
    // hycz_80.rgf. A number outside 1 to 4 shows nothing and raises no error.
    if (paper < 1 || paper > sizes.size()) return;
    report.templateName = name + '_' + sizes[paper - 1] + ".rgf";
    report.values.insert({{"会员卡号", member.card}, {"会员姓名", member.name}, {"会员类型", member.type}});
    prompts_.ShowReport(report, ReportOutput::Preview);
}
