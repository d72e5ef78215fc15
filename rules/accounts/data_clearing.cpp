/*
 * Deletes chosen parts of the business records once the administrator has confirmed a question
 * that names them. Run checks, asks, clears the tables in one transaction and only then deletes
 * settled bills, in transactions of their own. The helpers each clear one area and mend the rows
 * that stay, since codes are given out again. Clearing by a range spares what is still open, such
 * as bills that are owed or deposits that are held. Operators who hold money stay too, and the
 * closing message names them.
 */
#include "rules/accounts/data_clearing.h"

#include "core/clock.h"
#include "core/system_log.h"
#include "rules/accounts/settled_bills.h"
#include "rules/accounts/settlement_undo.h"
#include "rules/bookings/booking_periods.h"
#include "rules/bookings/bookings.h"
#include "rules/kitchen/demonstration_printers.h"
#include "rules/kitchen/ticket_modes.h"
#include "rules/receipt_texts.h"
#include "rules/staff/administrator.h"
#include "rules/staff/money_taken.h"
#include "rules/tables/operating_points.h"
#include "rules/tables/table_state.h"

namespace {

// A table name can't be a bound parameter, so it is joined into the statement. Pass only fixed
// names, as the callers here do.
void Empty(Transaction &change, const QStringList &tables)
{
    for (const QString &table : tables) change.Execute("delete from " + table);
}

// Drops what stands before the first underscore and adds the suffix: c_ctxx with xtnz gives
// ctxx_xtnz, and s_ckxx with mr gives ckxx_mr.
QString ColumnOf(const QString &table, const char *suffix) { return table.section('_', 1) + '_' + suffix; }

void KeepBuiltIn(Transaction &change, const QStringList &tables)
{
    // A null mark counts as 0, so such a row is deleted too.
    for (const QString &table : tables)
        change.Execute(QString("delete from %1 where coalesce(%2, 0) = 0").arg(table, ColumnOf(table, "xtnz")));
}

// The codes of deleted rows are given out again: what stays must not name them.
void MendWhatStays(Transaction &change)
{
    // Only occupied tables turn free; those in another state keep it.
    change.Execute("update c_ctxx set ctxx_ctzt = $1 where ctxx_ctzt = $2", int(TableState::Free),
                   int(TableState::Occupied));
    change.Execute("update c_hyjb set hyjb_yhfabh = ''");
    // The lowest code left in c_cd is taken. This works only after the deletions, else it could
    // name a row that is about to go.
    change.Execute("update c_ctlx set ctlx_yhfabh = '', ctlx_fwfabh = '', ctlx_cdbh = (select min(cd_bh) from c_cd)");
    change.Execute("update c_yyzd set yyzd_cpfabh = (select min(cpfa_bh) from c_cpfa)");
    // This update and the next delete look for codes that no longer exist, so they too need the
    // deletions done first.
    change.Execute("update c_dcbsz set dcbsz_yyzdbh = '' where dcbsz_yyzdbh not in (select yyzd_bh from c_yyzd)");
    change.Execute("delete from c_xpfldy where xpfldy_cpxlbh not in (select cpxl_bh from c_cpxl)");
    // The update has no condition and marks each row that is left. It relies on KeepBuiltIn having
    // removed the others.
    for (const QString table : {"c_cd", "c_cpfa", "s_ckxx"}) // the built-in one is the default again
        change.Execute(QString("update %1 set %2 = 1").arg(table, ColumnOf(table, "mr")));
}

// MendWhatStays comes last because it judges by the rows that remain. c_bkjz is emptied here, so
// the accounts must have been carried over before.
void ClearBusiness(Transaction &change)
{
    KeepBuiltIn(change, {"c_ctxx", "c_ctlx", "c_ctqy"});
    Empty(change, {"c_bkkd", "c_bkkdmx", "c_bkkdtc", "c_bkkdwl", "c_bkjz", "c_tempa", "c_tempb", "c_khld"});
    Empty(change, {"c_jcls", "c_jcsp", "c_jcspmx", "c_jcspqz"});
    KeepBuiltIn(change, {"c_cpdl", "c_cpxl", "c_cpxx", "c_yyzd", "c_fkfs", "c_cpfa", "c_cpbm", "c_cd", "s_ckxx"});
    Empty(change,
          {"c_zdjd", "c_dw", "c_dwzh", "c_jcsd", "c_yhfa", "c_yhfamx", "c_yyzdqy", "c_jsqt", "c_jszd", "c_fwffa"});
    Empty(change, {"c_cpfamx", "c_cdmx", "c_cpcf", "s_kc", "s_splx", "s_spxx"});
    MendWhatStays(change);
}

// The name and the printers of the demonstration go with it, the owner's stay.
void DropDemonstrationSettings(Transaction &change, Settings &printer)
{
    // Both places are compared with the title of the demonstration. A name that differs from it is
    // taken for the owner's and left alone.
    const QString name = ReceiptTexts::OfDemonstration().title;
    change.Execute("update c_xtxx set xtxx_dwmc = '' where xtxx_dwmc = $1", name);
    if (ReceiptTexts::Read(printer).title == name) ReceiptTexts::Remove(printer);
    LeaveDemonstrationFolders(printer);
}

void ClearMembers(Transaction &change)
{
    // Must come before the members are deleted, because their phone numbers tell which messages
    // go.
    change.Execute(
        // They tell names and balances.
        "delete from c_smsjl where tel in (select m_yddh from c_hygl where m_yddh <> '')");
    change.Execute("delete from c_hygl where m_bh <> '000000'");
    // Needs no condition, since the delete before it left just the row 000000, whose sums start
    // again at 0.
    change.Execute("update c_hygl set m_xfje = 0, m_jf = 0");
    Empty(change,
          {"c_hycz", "c_hyczjl", "c_hyczqtsz", "c_hyjb", "c_hyjc", "c_hyjcjl", "c_hyjcmx", "c_hyjffa", "c_hyjffamx"});
    Empty(change, {"c_hyzid", "c_hyfk", "c_hyfkmx", "c_hyjfjl", "c_hyjz", "c_hyhk", "c_hyzz", "c_hybd", "c_hysc"});
}

void ClearStock(Transaction &change)
{
    Empty(change, {"s_djmx", "s_djxx", "c_bkkdwl"}); // else open bills would give back what is no longer there
    // The rows stay and only their quantities become 0. After ClearBusiness the table is already
    // empty, and this changes nothing.
    change.Execute("update s_kc set kc_sl = 0");
}

// Who still holds money stays, with his rights. Returns their names.
QStringList ClearOperators(Transaction &change, bool withRightsStrings)
{
    QStringList kept, ids;
    for (const NotHandedOver &holder : NotHandedOver::Find(change)) {
        ids << QString::number(holder.operatorId);
        kept << holder.name;
    }
    // With the ids 7 and 9 in the array, those two operators stay beside 0001. With an empty array
    // the comparison holds for each row, so only 0001 stays.
    change.Execute("delete from c_czy where czy_bh <> '0001' and id <> all($1::bigint[])", ids);
    // The numbers of the others are given out again.
    change.Execute("delete from c_tx where tx_txdx <> '-1' and tx_txdx not in (select czy_bh from c_czy)");
    // Comes after the operators, so that a group counts as used only if somebody who stays has it.
    // The next delete in turn relies on the groups that are left.
    change.Execute("delete from c_czyqx where czyqx_xtnz = 0 and czyqx_bh not in (select czy_qxzbh from c_czy)");
    if (withRightsStrings)
        change.Execute("delete from c_czyqxnr where czyqxnr_bh not in (select czyqx_bh from c_czyqx)");
    return kept;
}

void ClearEmployees(Transaction &change)
{
    Empty(change, {"c_ygbm", "c_yglx", "c_ygxx", "c_ygtc", "c_tcfa"});
    change.Execute("update c_yyzd set yyzd_ssbmbh = ''"); // the codes of departments are given out again
}

// Who is still to come stays, and who has left a deposit.
QString BookingsToClear() { return "left(ydxx_tjsj, 16) between $1 and $2 and not " + Bookings::AreStillToCome(); }

// Returns whose deposits from days gone by the reception still holds: "王先生（500.00元）".
QStringList ClearBookings(Transaction &change, const ClearingChoice::Range &added)
{
    // The first 16 characters of a time reach to the minute, as in yyyy-MM-dd HH:mm, so the last
    // minute of the range is included whole.
    change.Execute("delete from c_ydxx where " + BookingsToClear(), added.from, added.to);
    // Goes by the bookings that are left, so it has to follow their deletion.
    change.Execute("delete from c_ydcp where not exists (select from c_ydxx where ydxx_ydcpbh = ydcp_bh)");
    const QDate today = BookedDay(Now());
    QStringList kept;
    // Runs after the deletion and so finds only what stayed. Rows that share ydxx_zh, period and
    // day count as one party, and max takes the deposit once: three rows with 500 each give one
    // entry of 500, not 1500.
    for (const Row &party : change.Query(
             "select max(ydxx_khmc) as customer, max(ydxx_ydyj) as deposit from c_ydxx where left(ydxx_tjsj, 16) "
             "between $1 and $2 and ydxx_zt in (0, 1) and ydxx_ydsj < $3 and ydxx_ydyj <> 0 "
             "group by coalesce(nullif(ydxx_zh, ''), ydxx_id), ydxx_ydsd, BookedDay(ydxx_ydsj) order by min(id)",
             added.from, added.to, ArrivalsOf({today, today}).first))
        kept << party.Trimmed("customer") + "（" + party.Amount("deposit").Text() + "元）";
    return kept;
}

// An operator's next shift begins with what he kept at his newest handover, and with the floats left to him since.
const QString handoversToClear =
    "c_jbgl old where jbgl_rq between $1 and $2 and exists (select from c_jbgl newer where newer.id > old.id "
    "and newer.jbgl_jczyid = old.jbgl_jczyid) and (jbgl_xfyyk = 0 or exists (select from c_jbgl newer "
    "where newer.id > old.id and newer.jbgl_jczyid = old.jbgl_xczyid))";

void ClearHandovers(Transaction &change, const ClearingChoice::Range &made)
{
    // Take three handovers of one operator. The third stays because it is the newest. The first
    // stays if it left a float to a colleague who has not handed over since. The second goes if it
    // left none.
    change.Execute("delete from " + handoversToClear, made.from, made.to);
}

// What is owed stays, and what the head office of a chain hasn't heard of.
const QString billsToClear = "c_bkjz where bkjz_jzrq between $1 and $2 and bkjz_gzje = 0 and (bkjz_fdzt = 1 "
                             "or bkjz_hybh in ('', '000000') or not exists (select from c_bdxx))";

// What the settlements did to the accounts of members and the walk-in guest. Without ids: all of them.
void CarryAccountsOver(Transaction &change, const std::optional<QStringList> &ids)
{
    // bkjz_czkfk enters with a minus: settlements with 30 and 20 for one member add -50 to
    // hyjz_knje. If his row already holds -10 it becomes -60, because a conflict adds instead of
    // replacing. So each settlement may be carried over only once, and before it is deleted.
    change.Execute(
        "insert into c_hyjz select bkjz_hybh, -sum(bkjz_czkfk), sum(bkjz_yjje + bkjz_ssje + bkjz_cskcje), "
        "sum(bkjz_hybcjf) from c_bkjz where ($1::bigint[] is null or id = any($1)) and bkjz_hybh <> '' group by 1 "
        "on conflict (hyjz_hybh) do update set hyjz_knje = c_hyjz.hyjz_knje + excluded.hyjz_knje, "
        "hyjz_xfje = c_hyjz.hyjz_xfje + excluded.hyjz_xfje, hyjz_jf = c_hyjz.hyjz_jf + excluded.hyjz_jf",
        ids ? SqlValue(*ids) : SqlValue(std::nullopt));
}

// The records go, what they did stays: to members, to the stock and to the handovers.
void ClearSettlements(Transaction &change, const QStringList &ids)
{
    // Bills and settlements are locked before anything is summed, so nobody can change them
    // between the sum and the deletion. The fixed order keeps two runs of this from waiting for
    // each other.
    change.Execute("select from c_bkkd where bkkd_jzdbh in (select bkjz_bh from c_bkjz where id = any($1::bigint[])) "
                   "order by bkkd_bh for update",
                   ids);
    change.Execute("select from c_bkjz where id = any($1::bigint[]) order by id for update", ids);
    CarryAccountsOver(change, ids);
    // The stock documents stay and only lose the number of a settlement that is about to go.
    change.Execute(
        "update s_djxx set djxx_jzdbh = '' from c_bkjz where c_bkjz.id = any($1::bigint[]) and djxx_jzdbh = bkjz_bh",
        ids);
    // What no handover has counted yet is still in the drawer.
    change.Execute(
        "with gone as (delete from c_skjl where skjl_jbid is not null and skjl_djbh in (select bkjz_bh from c_bkjz "
        "where id = any($1::bigint[]) union all select bkkd_bh from c_bkkd join c_bkjz on bkjz_bh = bkkd_jzdbh "
        "where c_bkjz.id = any($1::bigint[])) returning *) "
        "insert into c_skjl (skjl_czyid, skjl_czy, skjl_rq, skjl_lx, skjl_fkfs, skjl_je, skjl_jbid) "
        "select skjl_czyid, max(skjl_czy), max(skjl_rq), skjl_lx, skjl_fkfs, sum(skjl_je), skjl_jbid from gone "
        "group by skjl_czyid, skjl_lx, skjl_fkfs, skjl_jbid, left(skjl_rq, 10)", // each day keeps its sum
        ids);
    // By now the money records are merged: 10, 20 and 30 that agree in operator, kind, method,
    // handover and day have become one record of 60. Here each step hands the numbers it deleted
    // to the next, from settlement to bill to the bill's rows. As separate statements, the first
    // would destroy the link that the others need. PostgreSQL runs the goods and parts steps
    // although the last delete doesn't use them.
    change.Execute("with settled as (delete from c_bkjz where id = any($1::bigint[]) returning bkjz_bh), "
                   "bills as (delete from c_bkkd using settled where bkkd_jzdbh = bkjz_bh returning bkkd_bh), "
                   "goods as (delete from c_bkkdwl using bills where bkkdwl_bh = bkkd_bh), "
                   "parts as (delete from c_bkkdtc using bills where bkkdtc_bh = bkkd_bh) "
                   "delete from c_bkkdmx using bills where bkkdmx_bh = bkkd_bh",
                   ids);
}

// Ranges are logged with both ends and a single bill with its number, since the caption alone
// would not tell later what was deleted.
QString LogText(const ClearingChoice &choice)
{
    const auto ranged = [](const QString &what, const ClearingChoice::Range &range) {
        return what + range.from + "至" + range.to;
    };
    QString text = "数据清理选项：";
    for (const Clearing what : choice.ticked) {
        switch (what) {
        case Clearing::OneBill: text += "清除账单：" + choice.bill; break;
        case Clearing::BillsInRange: text += ranged("清除指定时间段内账单：", choice.bills); break;
        case Clearing::BookingsInRange: text += ranged("清除指定时间段内预订数据：", choice.bookings); break;
        case Clearing::HandoversInRange: text += ranged("清除指定时间段内交班记录：", choice.handovers); break;
        default: text += CaptionOf(what);
        }
        text += "，";
    }
    return text;
}

} // namespace

QString CaptionOf(Clearing what)
{
    // Without a default branch, compilers can warn when a new value has no caption. Such a value
    // gives an empty text.
    switch (what) {
    case Clearing::Everything: return "清除所有数据，恢复初始状态";
    case Clearing::AllButPeople: return "保留操作员、员工、会员信息，清除其它数据";
    case Clearing::Reasons: return "清除制作要求、退菜、赠菜、免单原因信息";
    case Clearing::SpecialPrices: return "清除特价菜品设置";
    case Clearing::Operators: return "清除操作员信息";
    case Clearing::Employees: return "清除员工数据";
    case Clearing::BillsInRange: return "清除指定时间段内账单数据";
    case Clearing::Stock: return "清除库存业务单据，物料库存量清零";
    case Clearing::Bookings: return "清除全部预订信息";
    case Clearing::OneBill: return "清除账单  ：";
    case Clearing::BookingsInRange: return "清除指定时间段内预订数据";
    case Clearing::Handovers: return "清除全部交班记录";
    case Clearing::HandoversInRange: return "清除指定时间段内交班记录";
    case Clearing::Log: return "清除所有日志记录";
    }
    return {};
}

DataClearing::Outcome DataClearing::Run(const ClearingChoice &choice)
{
    // The checks up to the question only read, so a refusal leaves the data as it was.
    if (!IsAdministrator()) return Refuse("只有系统管理员“admin”可以进行数据清理操作！");
    if (choice.Has(Clearing::OneBill)) {
        if (choice.bill.isEmpty()) return Refuse("请输入要清除的账单的编号！", Outcome::NoBillNamed);
        if (!dm_.db.First("select 1 from c_bkjz where bkjz_bh = $1", choice.bill)) return Refuse("该结账单号不存在！");
        try {
            // Throws if this bill may not be deleted. Asked already here, so that nobody confirms
            // something that would then be refused.
            RefuseRepaid(dm_.db, choice.bill);
        } catch (const Error &error) {
            return Refuse(error.Text());
        }
    }
    if (!dm_.prompts.ConfirmIrreversible(Question(choice))) return Outcome::Refused;
    try {
        // If this throws, its transaction was not committed, and Run ends before any settled bill
        // is deleted.
        ClearTables(choice);
    } catch (const Error &error) {
        return Refuse(error.Text(), Outcome::Failed);
    }
    // Each part has its own try, so a failure in the first is told and the second still runs. The
    // tables are cleared by then, so the outcome stays Done.
    for (const auto part : {&DataClearing::DeleteOneBill, &DataClearing::DeleteBills}) {
        try {
            (this->*part)(choice);
        } catch (const Error &error) {
            dm_.prompts.Say(error.Text());
        }
    }
    OperatingPoints(dm_.db).Enter(dm_.login, dm_.login.PointCode); // it may be gone, or its areas
    ReadTicketModes(dm_);
    QString done = "数据清理已经执行完毕！";
    if (!keptOperators_.isEmpty()) done += "<br>还有款项没有交班的操作员没有清除：" + keptOperators_.join("、");
    if (!keptDeposits_.isEmpty()) done += "<br>还留有押金的预订没有清除：" + keptDeposits_.join("、");
    dm_.prompts.SaySuccess(done);
    return Outcome::Done;
}

QString DataClearing::Question(const ClearingChoice &choice) const
{
    // Counts with the same conditions that the deletions use, so both follow one rule. Twelve
    // bookings read as 清除预订12个, followed by the two ends of the range.
    const auto counted = [this](const QString &records, const ClearingChoice::Range &range) {
        return dm_.db.Value("select count(*) from " + records, range.from, range.to) + "个：<br>" + range.from + "至" +
               range.to;
    };
    QString text;
    for (const Clearing what : choice.ticked) {
        switch (what) {
        case Clearing::OneBill: text += "清除账单：" + choice.bill; break;
        case Clearing::BillsInRange: text += "清除账单" + counted(billsToClear, choice.bills); break;
        case Clearing::BookingsInRange:
            text += "清除预订" + counted("c_ydxx where " + BookingsToClear(), choice.bookings);
            break;
        case Clearing::HandoversInRange: text += "清除交班记录" + counted(handoversToClear, choice.handovers); break;
        default: text += CaptionOf(what);
        }
        text += "<br>";
    }
    if (choice.Has(Clearing::OneBill)) text += SettledBills(dm_).PaidAndOwed(choice.bill);
    return text + "确定要进行数据清理吗？";
}

DataClearing::Outcome DataClearing::Refuse(const QString &why, Outcome outcome) const
{
    dm_.prompts.Say(why);
    return outcome;
}

void DataClearing::ClearTables(const ClearingChoice &choice)
{
    // Everything includes the business data. AllButPeople sets only the second flag and so leaves
    // members, employees and operators alone.
    const bool everything = choice.Has(Clearing::Everything),
               business = everything || choice.Has(Clearing::AllButPeople);
    Transaction change(dm_.db);
    // Must run before ClearBusiness empties c_bkjz, the source of the sums. The empty braces mean
    // all settlements. With Everything, ClearMembers removes the carried sums again.
    if (business) CarryAccountsOver(change, {});
    if (business) ClearBusiness(change);
    if (everything) ClearMembers(change);
    if (everything) Empty(change, {"s_wldw", "s_ghsfk", "s_jhcgd", "s_jhcgdmx", "s_kcpd"});
    if (business || choice.Has(Clearing::Reasons)) Empty(change, {"c_mdyy", "c_tcyy", "c_zcyy", "c_zzyq"});
    if (business || choice.Has(Clearing::Stock)) ClearStock(change);
    if (business || choice.Has(Clearing::SpecialPrices)) Empty(change, {"c_tjcp"});
    if (everything || choice.Has(Clearing::Employees)) ClearEmployees(change);
    if (business || choice.Has(Clearing::Log)) Empty(change, {"c_xtrz"});
    if (business || choice.Has(Clearing::Bookings)) Empty(change, {"c_ydxx", "c_ydcp"});
    // Emptied at each run, else the closing message could name parties from an earlier one. If all
    // bookings were just deleted, the range finds none to name.
    keptDeposits_.clear();
    if (choice.Has(Clearing::BookingsInRange)) keptDeposits_ = ClearBookings(change, choice.bookings);
    if (business) Empty(change, {"c_jbgl", "c_skjl"});
    keptOperators_.clear();
    // Looks for held money inside this transaction, and so sees the tables as the steps above left
    // them.
    if (everything || choice.Has(Clearing::Operators))
        keptOperators_ = ClearOperators(change, choice.dropsRightsStrings);
    // The bounds are compared as text, and 9 sorts after each year that begins with a lower digit.
    // The rule of ClearHandovers still holds, so the newest handover of each operator stays even
    // here.
    if (choice.Has(Clearing::Handovers)) ClearHandovers(change, {"", "9"});
    if (choice.Has(Clearing::HandoversInRange)) ClearHandovers(change, choice.handovers);
    if (business) DropDemonstrationSettings(change, dm_.printer);
    // Written after the log was emptied, so that the record of this clearing survives it. Being in
    // the same transaction, it appears only if the clearing does.
    WriteSystemLog(change, "数据清理", LogText(choice), frontDeskLogModule);
    change.Commit();
}

void DataClearing::DeleteOneBill(const ClearingChoice &choice)
{
    if (choice.Has(Clearing::OneBill)) SettledBills(dm_).DeleteSettledBill(choice.bill);
}

void DataClearing::DeleteBills(const ClearingChoice &choice)
{
    if (!choice.Has(Clearing::BillsInRange)) return;
    // The ids are gathered once, before the first deletion. Bills settled meanwhile are left for
    // another clearing, and the total for the progress stays fixed.
    const QStringList waiting = TextsOf(
        dm_.db.Query("select id from " + billsToClear + " order by id", choice.bills.from, choice.bills.to), "id");
    constexpr qsizetype atOnce = 500; // nobody who works meanwhile waits long
    // With 1200 bills the batches are 500, 500 and 200, and the progress tells 500, 1000 and 1200.
    // Each is reported after its commit, so if a later batch fails, the reported ones stay
    // deleted.
    for (qsizetype deleted = 0; deleted < waiting.size();) {
        const QStringList next = waiting.mid(deleted, atOnce);
        Transaction change(dm_.db, Transaction::EndOfWork); // he may just have deleted himself
        ClearSettlements(change, next);
        change.Commit();
        onBillDeleted(int(deleted += next.size()), int(waiting.size()));
    }
}
