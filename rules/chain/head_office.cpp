/*
 * Tells the head office what changes about a branch's members. The push methods turn stored rows
 * into JSON and put it into the outbox within the caller's transaction, so that a change and its
 * message are saved together or not at all; Deliver sends the outbox after the commit. Changes
 * that need consent go through SaveWithConsent, which tries the work in a transaction that is
 * undone, asks, and then does it for good. The link setting is read once, on construction, and
 * decides whether an object does any of this.
 */
#include "rules/chain/head_office.h"

#include "core/debug_log.h"
#include "core/tdm.h"
#include "devices/run_aside.h"
#include "rules/chain/chain_entry.h"
#include "rules/chain/head_office_link.h"
#include "rules/chain/head_office_outbox.h"

namespace {

const QString pushFailed = "更新远程服务器数据失败，请检查服务器或网络！";

// Stored rows for the head office: those of one table that meet the condition, as a part of a JSON object.
QString Copy(Sql &sql, const QString &table, const QString &condition, const SqlValue &value)
{
    // Without rows jsonb_agg gives null; the coalesce makes it [], so that the object put together
    // by Records stays valid JSON.
    const QString rows =
        "select coalesce(jsonb_agg(to_jsonb(r) - '{id, m_zp, m_zhxfrq, m_srsms_zt}'::text[] order by id), '[]') "
        "from " +
        table + " r where ";
    return '"' + table + "\": " + sql.Value(rows + condition, value);
}

QString CopyOfCountCards(Sql &sql, const QString &condition, const SqlValue &value)
{
    // The right side of || wins, so the head office reads this branch's name as the seller,
    // whatever is stored here.
    const QString rows = "select coalesce(jsonb_agg(to_jsonb(r) - 'id' || jsonb_build_object('hyjcjl_fdmc', $2::text) "
                         "order by id), '[]') from c_hyjcjl r where ";
    return "\"c_hyjcjl\": " + sql.Value(rows + condition, value, LinkSettings::Read().FdName);
}

// For tables whose numbers are made of day, operator and a counter, and so the same at every branch: at the head office
// the branch's number stands behind the day, as in the numbers of movements.
QString CopyWithBranchInNumber(Sql &sql, const QString &table, const QString &key, const QString &number)
{
    // There is no fallback for a missing row: the number must be stored already. Position 7 with
    // length 0 inserts behind the six digits of the day, so 25030401007 from branch 05 arrives as
    // 2503040501007.
    const QString row = QString(
        "select jsonb_agg(to_jsonb(r) - 'id' || "
        "jsonb_build_object('%2', overlay(%2::text placing $2 from 7 for 0))) from %1 r where %2 = $1");
    return '"' + table + "\": " + sql.Value(row.arg(table, key), number, LinkSettings::Read().FdID);
}

QString Records(const QStringList &tables) { return '{' + tables.join(", ") + '}'; }

QStringList TopUps(Transaction &change, const QStringList &movements)
{
    // Packages are matched by member and movement together, not by the movement's number alone.
    return {Copy(change, "c_hyczjl", "hycz_bh = any($1::citext[])", movements),
            CopyOfCountCards(change,
                             "(hyjcjl_hybh, hyjcjl_hyczbh) in "
                             "(select hycz_hybh, hycz_bh from c_hyczjl where hycz_bh = any($1::citext[]))",
                             movements)};
}

} // namespace

QString SharedMemberColumns(Sql &sql)
{
    return "m_bh, m_knje, m_sfje, m_xfje, m_jf, m_zt, m_czy, m_xtnz, m_fdmc, " + EditedMemberColumns(sql);
}

QString EditedMemberColumns(Sql &sql) { return sql.Value("select array_to_string(EditedMemberColumns(), ', ')"); }

HeadOffice::HeadOffice(bool isTold) : isTold_(isTold && LinkSettings::Read().Qy) {}

void HeadOffice::Owe(Transaction &change, const QString &member, Quantity points)
{
    // Points add up until they are told: 3 and then -5 leave -2. An unknown member or 000000
    // selects no row, so nothing is noted.
    change.Execute("insert into c_hybd as w (hybd_hybh, hybd_jf) select m_bh, $2 from c_hygl "
                   "where m_bh = $1 and m_bh <> '000000' on conflict (hybd_hybh) "
                   "do update set hybd_jf = w.hybd_jf + excluded.hybd_jf",
                   member, points);
}

bool HeadOffice::IsOutOfReach() const { return isTold_ && !AnswerAside(ConnectHeadOfficeFromIni); }

HeadOffice::Verdict HeadOffice::Rehearse(Database &db, const Work &work, const QStringList &payers) const
{
    // With nobody to ask, the change counts as welcome and the work isn't tried at all.
    if (!isTold_ || !ChainEntry::HasJoined(db)) return Verdict::Welcome;
    Push push;
    {
        // The push can be read only while the transaction is open. Leaving the block without a
        // commit undoes the work and frees its locks before the slow question over the network.
        Transaction undone(db);
        work(undone);
        push = HeadOfficeOutbox::JustAdded(undone);
    }
    return AnswerAside([&] {
        try {
            if (const auto link = ConnectHeadOfficeFromIni())
                return HeadOfficeOutbox::IsWelcome(push, payers, *link) ? Verdict::Welcome : Verdict::Refused;
        } catch (const Error &error) {
            DebugLog(pushFailed + error.Text());
        }
        // Reached when there is no connection as well as after an error on the way.
        return Verdict::NoAnswer;
    });
}

void HeadOffice::SaveWithConsent(Database &db, const Work &work, const QStringList &payers) const
{
    const Verdict verdict = Rehearse(db, work, payers);
    // Only with payers can a refusal be put down to a balance that is too low; other refusals get
    // the general message.
    if (verdict == Verdict::Refused && !payers.isEmpty())
        throw Error("总店不同意本次操作：该会员在总店的余额不足，请先更新会员信息！");
    if (verdict != Verdict::Welcome) throw Error(pushFailed);
    Transaction change(db);
    // The work runs a second time here, so it may change nothing outside its transaction and must
    // not rely on numbers or ids from the rehearsal.
    work(change);
    change.Commit();
    // The result is ignored on purpose: the change is committed, and what didn't get through goes
    // with a later delivery.
    Deliver();
}

bool HeadOffice::Deliver() const
{
    try {
        // False also when this object tells nothing. The outbox is read over the second
        // connection, so the change has to be committed before.
        return isTold_ && AnswerAside([] {
                   const auto link = ConnectHeadOfficeFromIni();
                   return link && DeliverToHeadOffice(*DM().SecondConnection(), *link);
               });
    } catch (const Error &error) { // the change is saved all the same
        DebugLog(pushFailed + error.Text());
        return false;
    }
}

void HeadOffice::PushNewMemberToHeadOffice(Transaction &change, const QString &member) const
{
    if (!isTold_) return;
    // His row holds it all.
    change.Execute("delete from c_hybd where hybd_hybh = $1", member);
    // Join marks the bills from before joining in the same way; his row, sent below, contains
    // their sums.
    change.Execute("update c_bkjz set bkjz_fdzt = 1 where bkjz_hybh = $1 and bkjz_fdzt = 0", member);
    // Payments without a branch's name stay: other houses may have given their numbers, too.
    HeadOfficeOutbox::Add(
        change, {},
        Records({Copy(change, "c_hygl", "m_bh = $1", member),
                 Copy(change, "c_hyczjl", "hycz_hybh = $1 and hycz_fdmc <> ''", member),
                 CopyOfCountCards(change, "hyjcjl_hybh = $1", member),
                 Copy(change, "c_hyjfjl", "hyjfjl_hybh = $1", member), Copy(change, "c_hyzid", "m_bh = $1", member)}));
}

void HeadOffice::PushValuesToHeadOffice(Transaction &change, const QStringList &members) const
{
    // No records are added: the push carries just what has been noted of these members.
    if (isTold_) HeadOfficeOutbox::Add(change, members);
}

void HeadOffice::PushMemberStatusToHeadOffice(Transaction &change, const QString &member) const
{
    if (!isTold_) return;
    // Also a state that he has here already: the head office may hold another.
    change.Execute("insert into c_hybd (hybd_hybh, hybd_zt) select m_bh, m_zt from c_hygl where m_bh = $1 "
                   "on conflict (hybd_hybh) do update set hybd_zt = excluded.hybd_zt",
                   member);
    // Comes after the state has been noted, so that this push takes it along.
    PushValuesToHeadOffice(change, {member});
}

void HeadOffice::PushMemberDeleteToHeadOffice(Transaction &change, const QString &member) const
{
    if (!isTold_) return;
    // Built from the number alone, so it doesn't matter whether the member's row still exists.
    HeadOfficeOutbox::Add(
        change, {member},
        change.Value(
            "select jsonb_build_object('c_hysc', jsonb_build_array(jsonb_build_object('hysc_hybh', $1::text)))",
            member));
}

void HeadOffice::PushBalanceMoveToHeadOffice(Transaction &change, const QString &member, const QString &movement) const
{
    if (!isTold_) return;
    HeadOfficeOutbox::Add(change, {member}, Records(TopUps(change, {movement})));
}

void HeadOffice::PushTransferToHeadOffice(Transaction &change, const QString &transfer, const QStringList &members,
                                          const QStringList &movements) const
{
    if (!isTold_) return;
    // Only the transfer's own number gets the branch inserted; the movements carry it already and
    // are copied as they are.
    HeadOfficeOutbox::Add(
        change, members,
        Records(TopUps(change, movements) << CopyWithBranchInNumber(change, "c_hyzz", "hyzz_bh", transfer)));
}

void HeadOffice::PushPointsToHeadOffice(Transaction &change, const QString &member) const
{
    if (!isTold_) return;
    // The caller must have stored the points record in this transaction, since the result is used
    // without a check for none.
    const Row record = *change.First("select * from c_hyjfjl where hyjfjl_hybh = $1 order by id desc limit 1", member);
    // Points taken away count as negative: 0 added and 50 deducted owe -50. They are noted before
    // the push so that they go with it.
    Owe(change, member, record.Quantity("hyjfjl_jfzj") - record.Quantity("hyjfjl_jfjs"));
    HeadOfficeOutbox::Add(change, {member}, Records({Copy(change, "c_hyjfjl", "id = $1", record.Id())}));
}

void HeadOffice::PushCardChangeToHeadOffice(Transaction &change, const QString &member, const QString &cardChange) const
{
    if (!isTold_) return;
    HeadOfficeOutbox::Add(change, {member}, Records({CopyWithBranchInNumber(change, "c_hyhk", "hyhk_bh", cardChange)}));
}
