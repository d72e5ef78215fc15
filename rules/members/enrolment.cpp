/*
 * Adds, edits and deletes members in c_hygl, together with their first payment, packages, photo
 * and sub-cards. OwnColumns lists what adding and editing have in common: Insert completes it with
 * number, card, balances and state, while Change writes just the columns that differ from what the
 * operator was shown. Add hands its steps to a rehearsal with the head office before it runs them
 * in its own transaction. Change and Remove lock the member first, and all three deliver to the
 * head office only after their commit.
 */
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
    // Card, balance, points and state are missing on purpose of the split: an edit must not write
    // them back from an old window. Insert adds them for a new member, and Change passes a new
    // state to SetState.
    return {{"m_mc", member.name},         {"m_mcjm", PinyinOfText(member.name)},
            {"m_lxbh", member.type.code},  {"m_xb", member.sex},
            {"m_yddh", member.mobile},     {"m_mm", StoredPassword(member.password)},
            {"m_gddh", member.phone},      {"m_csrq_zt", member.birthdayCalendar},
            {"m_csrq", member.birthday},   {"m_yxq", member.expires},
            {"m_zjhm", member.identity},   {"m_dzyj", member.email},
            {"m_idkh", member.chipNumber}, {"m_yxyg", member.salesEmployee},
            {"m_jrrq", member.joined},     {"m_sfyzk", Json(member.hasSubCards)},
            {"m_lxdz", member.address},    {"m_bz", member.remark}};
}

// A birthday and its calendar belong together, and a password is stored in another form each time.
QJsonObject ChangedColumns(const Member &now, const Member &before)
{
    // Starts with all columns and takes out the equal ones. Passwords are compared as entered,
    // since two stored forms of the same password differ. If only the calendar changes, m_csrq
    // stays in beside m_csrq_zt, as both names begin with "m_csrq".
    const QJsonObject was = OwnColumns(before);
    QJsonObject changed = OwnColumns(now);
    const bool hasBirthday = now.birthday != before.birthday || now.birthdayCalendar != before.birthdayCalendar;
    for (const QString &column : was.keys()) {
        const bool isSame = column == "m_mm" ? now.password == before.password
                                             : changed.value(column) == was.value(column);
        if (isSame && !(hasBirthday && column.startsWith("m_csrq"))) changed.remove(column);
    }
    return changed;
}

QStringList SubCardsOf(const MemberEntry &entry)
{
    // Without hasSubCards the typed cards are ignored. With it, the entries " 12 " and "" give the
    // single card "12".
    QStringList cards;
    if (!entry.member.hasSubCards) return cards;
    for (const QString &card : entry.subCards)
        if (!card.trimmed().isEmpty()) cards << card.trimmed();
    return cards;
}

void RequireType(Transaction &change, const SeenRow &type)
{
    // An id of 0 accepts the code alone. Any other id must still belong to that code, so a type
    // that was deleted and created anew under the same code is refused. The key share lock keeps
    // the row from being deleted until this transaction ends.
    if (!change.First("select 1 from c_hyjb where hyjb_bh = $1 and $2::bigint in (0, id) for key share", type.code,
                      type.id))
        throw Error("该会员类型已经不存在，请重新选择！");
}

void StorePhotoAndSubCards(Transaction &change, const QString &member, const MemberEntry &entry,
                           const MemberEntry &before = {})
{
    // An entry without a photo leaves the stored one alone, while empty bytes become null and
    // clear it.
    if (entry.photo)
        change.Execute("update c_hygl set m_zp = nullif($2::bytea, '') where m_bh = $1", member, *entry.photo);
    if (!entry.member.hasSubCards && !before.member.hasSubCards) return;
    const QStringList shown = SubCardsOf(before);
    QStringList cards = SubCardsOf(entry);
    // Saving an unchanged list must not write anything, or it would undo what another station has
    // stored since.
    if (cards == shown && entry.member.hasSubCards == before.member.hasSubCards) return;
    const MemberRegister members(change);
    // The operator's changes are applied to the cards stored now, not to those he was shown. When
    // hasSubCards has been switched off, `cards` stays empty and the delete below removes them
    // all.
    if (entry.member.hasSubCards) cards = WithOwnChanges(members.SubCards(member), shown, cards);
    // Another station may have taken all away meanwhile.
    if (!cards.isEmpty()) change.Execute("update c_hygl set m_sfyzk = 1 where m_bh = $1 and m_sfyzk <> 1", member);
    if (const auto taken = members.CardOfOthers(cards, member))
        throw Error("子卡号[" + *taken + "]已经是其他会员的卡号，请重新输入！");
    // The list is replaced as a whole, so the delete must come before the insert. An empty list
    // unnests to no rows and leaves the member without sub-cards.
    change.Execute("delete from c_hyzid where m_bh = $1", member);
    change.Execute("insert into c_hyzid (m_bh, m_zbh) select $1, unnest($2::citext[])", member, cards);
    change.Query("select NoteMemberEdit($1, jsonb_build_object('m_zbh', $2::text[]))", member, cards);
}

} // namespace

QString Enrolment::Add(const MemberEntry &entry, const MemberPayment &payment, const PackageItems &items)
{
    // Insert takes a vector and writes the number into it. `member` refers to that element, so the
    // later steps and the return value see the number.
    std::vector<Member> one{entry.member};
    Member &member = one.front();
    member.balance = payment.credited;
    // A bonus doesn't count as paid in: 100 paid and 120 credited give a balance of 120 and 100
    // paid in. With 100 paid and 80 credited it is 80.
    member.paidIn = std::min(payment.paid, payment.credited);

    const HeadOffice headOffice(variant_.mirrorsChanges);
    // Insert has to run before the payment, the points and the sub-cards, which are stored under
    // the number it assigns. Each run takes a number anew and overwrites the one in `member`.
    const auto enrol = [&](Transaction &change) {
        RequireType(change, member.type);
        Insert(change, one);
        WriteSystemLog(change, "添加会员", "会员姓名：[" + member.name + "]", variant_.module);
        StoreFirstPayment(change, member, payment, items);
        if (member.points != Quantity{})
            MemberPoints::Record(change, {{member.number, member.points, member.points, "添加会员时积分"}});
        StorePhotoAndSubCards(change, member.number, entry);
        headOffice.PushNewMemberToHeadOffice(change, member.number);
    };
    const HeadOffice::Verdict verdict = headOffice.Rehearse(db_, enrol);
    // Only a refusal stops the enrolment, before the real transaction begins. With any verdict
    // other than Welcome the member is stored here, but not delivered at once.
    if (verdict == HeadOffice::Verdict::Refused)
        throw Error("总店已有相同的会员卡号或编号，请先更新会员信息，或改用其它卡号！");
    Transaction change(db_);
    enrol(change);
    change.Commit();
    if (verdict == HeadOffice::Verdict::Welcome && headOffice.Deliver())
        WriteSystemLog("添加会员(分店上传)", "会员姓名：[" + member.name + "]", variant_.module);
    return member.number;
}

void Enrolment::StoreFirstPayment(Transaction &change, const Member &member, MemberPayment payment,
                                  const PackageItems &items)
{
    // `payment` is a copy, so the text put before its remark doesn't reach the caller.
    const MemberPayments payments(db_, variant_);
    payment.remark.prepend("添加会员时交费");
    // Either amount is enough: a credit given without payment is recorded, too. Insert has already
    // written the credit into m_knje by now.
    if (payment.paid != Money{} || payment.credited != Money{}) {
        SaveOpeningBalances(change, {payments.TopUpOf(member.number, payment)}, variant_.BranchId());
        payments.LogTopUp(change, "添加会员时充值", member.name, payment);
        MemberMessages(change).QueueTopUpSms(member.number, payment.paid);
    }
    // A package without a price has no payment, so its items are stored with an empty movement
    // number. The log is skipped only when there is neither a price nor an item.
    const bool isFree = payment.package == Money{};
    PackageSales::Store(change, member.number, items,
                        isFree ? QString() : payments.PayPackage(change, member.number, payment).number);
    if (!isFree || !items.empty()) payments.LogPackage(change, member.name, payment, items);
}

void Enrolment::Insert(Transaction &change, std::vector<Member> &members, const LoginState &login) const
{
    ChainEntry::RequireBranchNumber(change);
    DocumentNumbers series(change);
    const QString branch = variant_.MemberNumberBranch(), branchName = variant_.BranchName();
    const int count = int(members.size());
    // Numbers for the whole batch are taken in one call and handed out in the order of `members`.
    // Without a branch they stand behind the day's stem, otherwise behind the branch number.
    QStringList numbers = branch.isEmpty()
                              ? series.TakeNumbers(usedMemberNumbers, "m_bh", series.DayStem(), 4, count)
                              : series.TakeNumbers(usedMemberNumbers, "m_bh", branch, memberDigitsBehindBranch, count);
    QStringList cards;
    for (const Member &member : members) cards << member.card;
    // New members have no number yet, so there is nobody to leave out of the search.
    if (MemberRegister(change).CardOfOthers(cards, {})) throw Error(cardIsTaken);

    QJsonArray rows;
    for (Member &member : members) {
        QJsonObject row = OwnColumns(member);
        // The number also goes back to the caller through his vector.
        row["m_bh"] = member.number = numbers.takeFirst();
        row["m_kh"] = member.card;
        row["m_knje"] = Json(member.balance);
        row["m_sfje"] = Json(member.paidIn);
        row["m_xfje"] = Json(member.spent);
        row["m_jf"] = Json(member.points);
        // Whether he has expired, his validity tells.
        row["m_zt"] = int(member.state == MemberState::Expired ? MemberState::Usable : member.state);
        row["m_czy"] = login.OperatorName;
        row["m_fdmc"] = branchName;
        rows << row;
    }
    try {
        // Another station may store one of the cards after the check above; that duplicate gets
        // the same message as a card found taken before.
        InsertRows(change, "c_hygl", rows);
    } catch (const DatabaseError &error) {
        if (error.IsDuplicate()) throw Error(cardIsTaken);
        throw;
    }
}

void Enrolment::Change(const MemberEntry &entry, const MemberEntry &before)
{
    const Member &member = entry.member, &was = before.member;
    // Cancelling a card by way of an edit needs the same right as the card action, and is checked
    // before anything is locked or written.
    if (EndsCard(entry, before)) RequireRight(variant_.RightTo(MemberRight::CardActions, "会员注销"));
    const QJsonObject changed = ChangedColumns(member, was);
    const QString columns = changed.keys().join(", ");

    const HeadOffice headOffice(variant_.mirrorsChanges);
    Transaction change(db_);
    MemberAccount account(change);
    account.Lock({member.number});
    // A type that stays as it was isn't checked, so a member can be edited although his type is
    // gone.
    if (member.type.code != was.type.code) RequireType(change, member.type);
    // The stored number must be read before the update below overwrites it; it may differ from the
    // one the operator was shown.
    if (member.mobile != was.mobile)
        SmsQueue(change).NumberCorrected(change.Value("select m_yddh from c_hygl where m_bh = $1", member.number),
                                         member.mobile);
    // The column names come from OwnColumns, while the values travel as one JSON parameter that
    // PostgreSQL converts to the column types. A new remark and mobile number give "set (m_bz,
    // m_yddh) = (select m_bz, m_yddh from ...)". An empty list would be no valid SQL.
    if (!changed.isEmpty())
        change.Execute(QString("update c_hygl set (%1) = (select %1 from json_populate_record(null::c_hygl, $2)) "
                               "where m_bh = $1")
                           .arg(columns),
                       member.number, QString::fromUtf8(QJsonDocument(changed).toJson()));
    if (member.state != was.state) account.SetState(member.number, member.state);
    LogChanges(change, entry, before);
    StorePhotoAndSubCards(change, member.number, entry, before);
    headOffice.PushValuesToHeadOffice(change, {member.number});
    change.Commit();
    headOffice.Deliver();
}

// What lets somebody else use his card, or pay less with it.
void Enrolment::LogChanges(Transaction &change, const MemberEntry &entry, const MemberEntry &old) const
{
    const Member &now = entry.member, &before = old.member;
    // With an unchanged type both sides get the same empty text, which spares two queries.
    const auto typeOf = [&](const Member &member) {
        return now.type.code == before.type.code
                   ? QString()
                   : change.Value("select hyjb_mc from c_hyjb where hyjb_bh = $1", member.type.code);
    };
    const auto stateOf = [](const Member &member) { return memberStateNames.value(int(member.state)); };
    QString changes = ChangesText({{"会员姓名", before.name, now.name},
                                   {"移动电话", before.mobile, now.mobile},
                                   {"固定电话", before.phone, now.phone},
                                   {"会员类型", typeOf(before), typeOf(now)},
                                   {"会员状态", stateOf(before), stateOf(now)},
                                   {"有效期至", before.expires, now.expires},
                                   {"ID卡内号", before.chipNumber, now.chipNumber},
                                   {"子卡号", SubCardsOf(old).join("、"), SubCardsOf(entry).join("、")},
                                   {"营销人员", before.salesEmployee, now.salesEmployee},
                                   {"备注", before.remark, now.remark}}); // who may sign for his company
    // The log tells that the password was changed or dropped, not what it is.
    if (now.password != before.password) changes += now.password.isEmpty() ? "，密码已取消" : "，密码已更改";
    if (!changes.isEmpty())
        WriteSystemLog(change, "修改会员", "会员卡号：[" + before.card + "]，会员姓名：[" + before.name + "]" + changes,
                       variant_.module);
}

QString Enrolment::LeftOnCard(const Row &member) const
{
    QStringList left;
    // Only a balance above zero is something to lose; a debt isn't mentioned.
    if (const Money balance = member.Amount("m_knje"); balance > Money{}) left << balance.Text() + "元";
    if (!Packages(db_).Usable(member.Text("m_bh")).empty()) left << "没有用完的计次项目";
    return left.join("和");
}

void Enrolment::Remove(const QString &member, std::optional<Money> shownBalance)
{
    const HeadOffice headOffice;
    Transaction change(db_);
    // The lock comes before the checks, so the balance compared with the shown one can't change
    // before the member is removed.
    const Row row = MemberAccount(change).Lock({member}).front();
    if (row.Flag("m_xtnz")) throw Error("该会员为系统默认，不允许删除！");
    if (shownBalance) MustBeAsShown("卡内余额", *shownBalance, row.Amount("m_knje"));
    // PostgreSQL returns a boolean as "t" or "f". On anything but "t" the Error leaves the
    // transaction uncommitted.
    if (change.Value("select RemoveMember($1)", member) != "t") throw Error("该会员还有欠款没有还清，不能删除！");
    // Name and balance are taken from the row read before the removal.
    WriteSystemLog(change, "删除会员",
                   "会员姓名：[" + row.Text("m_mc") + "]，余额：" + row.Amount("m_knje").Text() + "元",
                   variant_.module);
    headOffice.PushMemberDeleteToHeadOffice(change, member);
    change.Commit();
    headOffice.Deliver();
}
