#include "rules/chain/head_office.h"

#include "core/debug_log.h"
#include "core/remote/sql_text.h"
#include "core/tdm.h"
#include "devices/run_aside.h"
#include "rules/chain/head_office_link.h"
#include "rules/chain/head_office_outbox.h"

namespace {

const QString pushFailed = "更新远程服务器数据失败，请检查服务器或网络！";

struct Table {
    QString name, columns;
};
const Table subCards{"c_hyzid", "m_bh, m_zbh"};
const Table movementRecords{
    "c_hyczjl", "hycz_bh, hycz_hybh, hycz_czje, hycz_sjcrje, hycz_lx, hycz_fkfs, hycz_rq, hycz_czy, hycz_bz, "
                "hycz_dqje, hycz_fdmc"};
const Table packageRecords{"c_hyjcjl",
                           "hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_lx, hyjcjl_xcxs, hyjcjl_xcxssl, hyjcjl_dckc, hyjcjl_czy, "
                           "hyjcjl_rq, hyjcjl_hyczbh, hyjcjl_bz"};
const Table pointsRecords{"c_hyjfjl",
                          "hyjfjl_hybh, hyjfjl_rq, hyjfjl_jfzj, hyjfjl_jfjs, hyjfjl_dqjf, hyjfjl_czy, hyjfjl_bz"};
const Table transfers{"c_hyzz", "hyzz_bh, hyzz_hybh, hyzz_zrhybh, hyzz_zrje, hyzz_rq, hyzz_czy, hyzz_bz"};
const Table cardChanges{"c_hyhk", "hyhk_bh, hyhk_jhykh, hyhk_xhykh, hyhk_bz, hyhk_czy, hyhk_rq"};

// The stored rows that meet the condition, written so that the head office's statement can select from them.
QString Carried(Sql &sql, const Table &table, const QString &condition, const SqlValue &value)
{
    const QString rows = sql.Value(
        QString("select coalesce(json_agg(r), '[]') from (select %2 from %1 where %3 order by id) r")
            .arg(table.name, table.columns, condition),
        value);
    return "json_populate_recordset(null::" + table.name + ", " + QuotedText(rows) + ')';
}

QString Copy(Sql &sql, const Table &table, const QString &condition, const SqlValue &value)
{
    return "insert into " + table.name + " (" + table.columns + ") select " + table.columns + " from " +
           Carried(sql, table, condition, value) + ';';
}

// For tables whose numbers (the first column) are made of day, operator and a counter, and so the same at every branch:
// at the head office the branch's number stands behind the day, as in the numbers of movements.
QString CopyWithBranchInNumber(Sql &sql, const Table &table, const QString &number)
{
    const QString key = table.columns.section(',', 0, 0), others = table.columns.section(',', 1);
    const QString widened = "overlay(" + key + "::text placing " + QuotedText(LinkSettings::Read().FdID) +
                            " from 7 for 0)";
    return "insert into " + table.name + " (" + table.columns + ") select " + widened + ',' + others + " from " +
           Carried(sql, table, key + " = $1", number) + ';';
}

QString PushTopUpToHeadOffice(Transaction &change, const QStringList &movements)
{
    return Copy(change, movementRecords, "hycz_bh = any($1::citext[])", movements) +
           Copy(
               change, packageRecords,
               "(hyjcjl_hybh, hyjcjl_hyczbh) in (select hycz_hybh, hycz_bh from c_hyczjl where hycz_bh = any($1::citext[]))",
               movements);
}

} // namespace

const QString editedMemberColumns =
    "m_kh, m_mc, m_mcjm, m_lxbh, m_xb, m_yddh, m_mm, m_gddh, m_csrq_zt, m_csrq, m_yxq, m_zjhm, m_dzyj, m_idkh, "
    "m_yxyg, m_jrrq, m_sfyzk, m_lxdz, m_bz";
const QString sharedMemberColumns = "m_bh, m_knje, m_sfje, m_xfje, m_jf, m_zt, m_czy, m_xtnz, m_fdmc, " +
                                    editedMemberColumns;

HeadOffice::HeadOffice(bool isTold) : isTold_(isTold && LinkSettings::Read().Qy) {}

void HeadOffice::Owe(Transaction &change, const QString &member, Money spending, Money points)
{
    change.Execute("insert into c_hybd as w (hybd_hybh, hybd_xfje, hybd_jf) select m_bh, $2, $3 from c_hygl "
                   "where m_bh = $1 and m_bh <> '000000' on conflict (hybd_hybh) "
                   "do update set hybd_xfje = w.hybd_xfje + excluded.hybd_xfje, hybd_jf = w.hybd_jf + excluded.hybd_jf",
                   member, spending, points);
}

bool HeadOffice::IsOutOfReach() const { return isTold_ && !AnswerAside(ConnectHeadOfficeFromIni); }

HeadOffice::Verdict HeadOffice::Rehearse(Database &db, const Work &work, const QStringList &payers) const
{
    if (!isTold_) return Verdict::Welcome;
    Push push;
    {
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
        return Verdict::NoAnswer;
    });
}

void HeadOffice::SaveWithConsent(Database &db, const Work &work, const QStringList &payers) const
{
    const Verdict verdict = Rehearse(db, work, payers);
    if (verdict == Verdict::Refused && !payers.isEmpty())
        throw Error("总店不同意本次操作：该会员在总店的余额不足，请先更新会员信息！");
    if (verdict != Verdict::Welcome) throw Error(pushFailed);
    Transaction change(db);
    work(change);
    change.Commit();
    Deliver();
}

bool HeadOffice::Deliver() const
{
    try {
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
    // His row holds it all. An earlier try may have been refused, when another branch had given out his card: records
    // that came after it are there.
    change.Execute("delete from c_hybd where hybd_hybh = $1", member);
    change.Execute("update c_bkjz set bkjz_fdzt = 1 where bkjz_hybh = $1 and bkjz_fdzt = 0", member);
    QString statements;
    for (const char *records :
         {"c_hyczjl where hycz_hybh", "c_hyjcjl where hyjcjl_hybh", "c_hyjfjl where hyjfjl_hybh", "c_hyzid where m_bh"})
        statements += "delete from " + QString(records) + " = " + QuotedText(member) + ';';
    statements += Copy(change, {"c_hygl", sharedMemberColumns}, "m_bh = $1", member);
    statements += Copy(change, movementRecords, "hycz_hybh = $1", member);
    statements += Copy(change, packageRecords, "hyjcjl_hybh = $1", member);
    statements += Copy(change, pointsRecords, "hyjfjl_hybh = $1", member);
    statements += Copy(change, subCards, "m_bh = $1", member);
    HeadOfficeOutbox::Add(change, {}, statements);
}

void HeadOffice::PushValuesToHeadOffice(Transaction &change, const QStringList &members) const
{
    if (isTold_) HeadOfficeOutbox::Add(change, members, "");
}

void HeadOffice::PushMemberStatusToHeadOffice(Transaction &change, const QString &member) const
{
    if (!isTold_) return;
    // Also a state that he has here already: the head office may hold another.
    change.Execute("insert into c_hybd (hybd_hybh, hybd_zt) select m_bh, m_zt from c_hygl where m_bh = $1 "
                   "on conflict (hybd_hybh) do update set hybd_zt = excluded.hybd_zt",
                   member);
    PushValuesToHeadOffice(change, {member});
}

void HeadOffice::PushMemberDeleteToHeadOffice(Transaction &change, const QString &member) const
{
    if (isTold_) HeadOfficeOutbox::Add(change, {member}, "select RemoveMember(" + QuotedText(member) + ");");
}

void HeadOffice::PushBalanceMoveToHeadOffice(Transaction &change, const QString &member, const QString &movement) const
{
    if (!isTold_) return;
    HeadOfficeOutbox::Add(change, {member}, PushTopUpToHeadOffice(change, {movement}));
}

void HeadOffice::PushTransferToHeadOffice(Transaction &change, const QString &transfer, const QStringList &members,
                                          const QStringList &movements) const
{
    if (!isTold_) return;
    HeadOfficeOutbox::Add(change, members,
                          PushTopUpToHeadOffice(change, movements) +
                              CopyWithBranchInNumber(change, transfers, transfer));
}

void HeadOffice::PushPointsToHeadOffice(Transaction &change, const QString &member) const
{
    if (!isTold_) return;
    const Row record = *change.First("select * from c_hyjfjl where hyjfjl_hybh = $1 order by id desc limit 1", member);
    Owe(change, member, {}, record.Amount("hyjfjl_jfzj") - record.Amount("hyjfjl_jfjs"));
    HeadOfficeOutbox::Add(change, {member}, Copy(change, pointsRecords, "id = $1", record.Id()));
}

void HeadOffice::PushCardChangeToHeadOffice(Transaction &change, const QString &member, const QString &cardChange) const
{
    if (!isTold_) return;
    HeadOfficeOutbox::Add(change, {member}, CopyWithBranchInNumber(change, cardChanges, cardChange));
}
