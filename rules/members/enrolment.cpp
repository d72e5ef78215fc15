#include "rules/members/enrolment.h"

#include "core/document_numbers.h"
#include "core/insert_rows.h"
#include "core/own_changes.h"
#include "core/pinyin.h"
#include "core/system_log.h"
#include "rules/chain/chain_entry.h"
#include "rules/chain/head_office.h"
#include "rules/chain/member_numbers.h"
#include "rules/members/member_password.h"
#include "rules/members/member_points.h"
#include "rules/members/member_register.h"
#include "rules/members/package_sales.h"
#include "rules/members/packages.h"
#include "rules/messages/member_messages.h"
#include "rules/messages/sms_queue.h"
#include "rules/staff/money_taken.h"

#include <QJsonDocument>

namespace {

// What adding and changing both write.
QJsonObject OwnColumns(const Member &member)
{
    return {{"m_mc", member.m_mc},          {"m_mcjm", PinyinOfText(member.m_mc)},
            {"m_lxbh", member.m_lxbh.code}, {"m_xb", member.m_xb},
            {"m_yddh", member.m_yddh},      {"m_mm", StoredPassword(member.m_mm)},
            {"m_gddh", member.m_gddh},      {"m_csrq_zt", member.m_csrq_zt},
            {"m_csrq", member.m_csrq},      {"m_yxq", member.m_yxq},
            {"m_zjhm", member.m_zjhm},      {"m_dzyj", member.m_dzyj},
            {"m_idkh", member.m_IDkh},      {"m_yxyg", member.m_yxyg},
            {"m_jrrq", member.m_jrrq},      {"m_sfyzk", Json(member.m_sfyzk)},
            {"m_lxdz", member.m_lxdz},      {"m_bz", member.m_bz}};
}

// A birthday and its calendar belong together, and a password is stored in another form each time.
QJsonObject ChangedColumns(const Member &now, const Member &before)
{
    const QJsonObject was = OwnColumns(before);
    QJsonObject changed = OwnColumns(now);
    const bool hasBirthday = now.m_csrq != before.m_csrq || now.m_csrq_zt != before.m_csrq_zt;
    for (const QString &column : was.keys()) {
        const bool isSame = column == "m_mm" ? now.m_mm == before.m_mm : changed.value(column) == was.value(column);
        if (isSame && !(hasBirthday && column.startsWith("m_csrq"))) changed.remove(column);
    }
    return changed;
}

QStringList SubCardsOf(const MemberEntry &entry)
{
    QStringList cards;
    for (const QString &card : entry.subCards)
        if (!card.trimmed().isEmpty()) cards << card.trimmed();
    return cards;
}

void RequireType(Transaction &change, const SeenRow &type)
{
    if (!change.First("select 1 from c_hyjb where hyjb_bh = $1 and $2::bigint in (0, id) for key share", type.code,
                      type.id))
        throw Error("该会员类型已经不存在，请重新选择！");
}

void StorePhotoAndSubCards(Transaction &change, const QString &member, const MemberEntry &entry,
                           const MemberEntry &before = {})
{
    if (entry.photo)
        change.Execute("update c_hygl set m_zp = nullif($2::bytea, '') where m_bh = $1", member, *entry.photo);
    if (!entry.member.m_sfyzk && !before.member.m_sfyzk) return;
    const QStringList shown = SubCardsOf(before);
    QStringList cards = entry.member.m_sfyzk ? SubCardsOf(entry) : QStringList();
    if (cards == shown && entry.member.m_sfyzk == before.member.m_sfyzk) return;
    const MemberRegister members(change);
    if (entry.member.m_sfyzk) cards = WithOwnChanges(members.SubCards(member), shown, cards);
    // Another station may have taken all away meanwhile.
    if (!cards.isEmpty()) change.Execute("update c_hygl set m_sfyzk = 1 where m_bh = $1 and m_sfyzk <> 1", member);
    if (const auto taken = members.CardOfOthers(cards, member))
        throw Error("子卡号[" + *taken + "]已经是其他会员的卡号，请重新输入！");
    change.Execute("delete from c_hyzid where m_bh = $1", member);
    change.Execute("insert into c_hyzid (m_bh, m_zbh) select $1, unnest($2::citext[])", member, cards);
    change.Query("select NoteMemberEdit($1, jsonb_build_object('m_zbh', $2::text[]))", member, cards);
}

} // namespace

QString Enrolment::Add(const MemberEntry &entry, const MemberPayment &payment, const PackageItems &items)
{
    std::vector<Member> one{entry.member};
    Member &member = one.front();
    member.m_knje = payment.credited;
    member.m_sfje = std::min(payment.paid, payment.credited);

    const HeadOffice headOffice(variant_.mirrorsChanges);
    const auto enrol = [&](Transaction &change) {
        RequireType(change, member.m_lxbh);
        Insert(change, one);
        WriteSystemLog(change, "添加会员", "会员姓名：[" + member.m_mc + "]", variant_.module);
        StoreFirstPayment(change, member, payment, items);
        if (member.m_jf != Money{})
            MemberPoints::Record(change, {{member.m_bh, member.m_jf, member.m_jf, "添加会员时积分"}});
        StorePhotoAndSubCards(change, member.m_bh, entry);
        headOffice.PushNewMemberToHeadOffice(change, member.m_bh);
    };
    const HeadOffice::Verdict verdict = headOffice.Rehearse(db_, enrol);
    if (verdict == HeadOffice::Verdict::Refused)
        throw Error("总店已有相同的会员卡号或编号，请先更新会员信息，或改用其它卡号！");
    Transaction change(db_);
    enrol(change);
    change.Commit();
    if (verdict == HeadOffice::Verdict::Welcome && headOffice.Deliver())
        WriteSystemLog("添加会员(分店上传)", "会员姓名：[" + member.m_mc + "]", variant_.module);
    return member.m_bh;
}

void Enrolment::StoreFirstPayment(Transaction &change, const Member &member, MemberPayment payment,
                                  const PackageItems &items)
{
    const MemberPayments payments(db_, variant_);
    payment.remark.prepend("添加会员时交费");
    if (payment.paid != Money{} || payment.credited != Money{}) {
        SaveOpeningBalances(change, {payments.TopUpOf(member.m_bh, payment)}, variant_.BranchId());
        payments.LogTopUp(change, "添加会员时充值", member.m_mc, payment);
        MemberMessages(change).QueueTopUpSms(member.m_bh, payment.paid);
    }
    const bool isFree = payment.package == Money{};
    PackageSales::Store(change, member.m_bh, items,
                        isFree ? QString() : payments.PayPackage(change, member.m_bh, payment).hycz_bh);
    if (!isFree || !items.empty()) payments.LogPackage(change, member.m_mc, payment, items);
}

void Enrolment::Insert(Transaction &change, std::vector<Member> &members, const LoginState &login) const
{
    ChainEntry::RequireBranchNumber(change);
    DocumentNumbers series(change);
    const QString branch = variant_.MemberNumberBranch(), branchName = variant_.BranchName();
    const int count = int(members.size());
    QStringList numbers = branch.isEmpty()
                              ? series.TakeNumbers(usedMemberNumbers, "m_bh", series.DayStem(), 4, count)
                              : series.TakeNumbers(usedMemberNumbers, "m_bh", branch, memberDigitsBehindBranch, count);
    QStringList cards;
    for (const Member &member : members) cards << member.m_kh;
    if (MemberRegister(change).CardOfOthers(cards, {})) throw Error(cardIsTaken);

    QJsonArray rows;
    for (Member &member : members) {
        QJsonObject row = OwnColumns(member);
        row["m_bh"] = member.m_bh = numbers.takeFirst();
        row["m_kh"] = member.m_kh;
        row["m_knje"] = Json(member.m_knje);
        row["m_sfje"] = Json(member.m_sfje);
        row["m_xfje"] = Json(member.m_xfje);
        row["m_jf"] = Json(member.m_jf);
        // Whether he has expired, his validity tells.
        row["m_zt"] = int(member.m_zt == MemberState::Expired ? MemberState::Usable : member.m_zt);
        row["m_czy"] = login.OperatorName;
        row["m_fdmc"] = branchName;
        rows << row;
    }
    try {
        InsertRows(change, "c_hygl", rows);
    } catch (const DatabaseError &error) {
        if (error.IsDuplicate()) throw Error(cardIsTaken);
        throw;
    }
}

void Enrolment::Change(const MemberEntry &entry, const MemberEntry &before)
{
    const Member &member = entry.member, &was = before.member;
    const QJsonObject changed = ChangedColumns(member, was);
    const QString columns = changed.keys().join(", ");

    const HeadOffice headOffice(variant_.mirrorsChanges);
    Transaction change(db_);
    MemberAccount account(change);
    account.Lock({member.m_bh});
    if (member.m_lxbh.code != was.m_lxbh.code) RequireType(change, member.m_lxbh);
    if (member.m_yddh != was.m_yddh)
        SmsQueue(change).NumberCorrected(change.Value("select m_yddh from c_hygl where m_bh = $1", member.m_bh),
                                         member.m_yddh);
    if (!changed.isEmpty())
        change.Execute(QString("update c_hygl set (%1) = (select %1 from json_populate_record(null::c_hygl, $2)) "
                               "where m_bh = $1")
                           .arg(columns),
                       member.m_bh, QString::fromUtf8(QJsonDocument(changed).toJson()));
    if (member.m_zt != was.m_zt) account.SetState(member.m_bh, member.m_zt);
    LogChanges(change, member, was);
    StorePhotoAndSubCards(change, member.m_bh, entry, before);
    headOffice.PushValuesToHeadOffice(change, {member.m_bh});
    change.Commit();
    headOffice.Deliver();
}

// What lets somebody else use his card, or pay less with it.
void Enrolment::LogChanges(Transaction &change, const Member &now, const Member &before) const
{
    const auto typeOf = [&](const Member &member) {
        return now.m_lxbh.code == before.m_lxbh.code
                   ? QString()
                   : change.Value("select hyjb_mc from c_hyjb where hyjb_bh = $1", member.m_lxbh.code);
    };
    QString changes = ChangesText({{"会员姓名", before.m_mc, now.m_mc},
                                   {"移动电话", before.m_yddh, now.m_yddh},
                                   {"固定电话", before.m_gddh, now.m_gddh},
                                   {"会员类型", typeOf(before), typeOf(now)},
                                   {"有效期至", before.m_yxq, now.m_yxq}});
    if (now.m_mm != before.m_mm) changes += now.m_mm.isEmpty() ? "，密码已取消" : "，密码已更改";
    if (!changes.isEmpty())
        WriteSystemLog(change, "修改会员", "会员卡号：[" + before.m_kh + "]，会员姓名：[" + before.m_mc + "]" + changes,
                       variant_.module);
}

QString Enrolment::LeftOnCard(const Row &member) const
{
    QStringList left;
    if (const Money balance = member.Amount("m_knje"); balance > Money{}) left << balance.Text() + "元";
    if (!Packages(db_).Usable(member.Text("m_bh")).empty()) left << "没有用完的计次项目";
    return left.join("和");
}

void Enrolment::Remove(const QString &member, std::optional<Money> shownBalance)
{
    const HeadOffice headOffice;
    Transaction change(db_);
    const Row row = MemberAccount(change).Lock({member}).front();
    if (row.Flag("m_xtnz")) throw Error("该会员为系统默认，不允许删除！");
    if (shownBalance) MustBeAsShown("卡内余额", *shownBalance, row.Amount("m_knje"));
    if (change.Value("select RemoveMember($1)", member) != "t") throw Error("该会员还有欠款没有还清，不能删除！");
    WriteSystemLog(change, "删除会员",
                   "会员姓名：[" + row.Text("m_mc") + "]，余额：" + row.Amount("m_knje").Text() + "元",
                   variant_.module);
    headOffice.PushMemberDeleteToHeadOffice(change, member);
    change.Commit();
    headOffice.Deliver();
}
