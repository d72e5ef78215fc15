/*
 * Closes one operator's shift: adds up what he took and still holds, lets the next operator log
 * in, and stores the result with him as receiver. ComputeShiftTakings has to run first, while the
 * giver is still logged in, because HandOver takes its Shift as it is and fills in only the
 * receiver. The stored row of c_jbgl is where the giver's next shift starts, and the payments it
 * counted are marked with its id so that they don't count again.
 */
#include "rules/accounts/shift_handover.h"

#include "core/document_numbers.h"
#include "core/moment_text.h"
#include "core/presence.h"
#include "core/system_log.h"
#include "rules/setup_row.h"

namespace {

const QString beforeAllShifts = "2000-01-01 00:00";

// Stores totals next to their parts: ComputeShiftTakings later reads jbgl_rq, jbgl_jbzje,
// jbgl_sjyyk and jbgl_xfyyk back to find the start and the money carried over.
ColumnValues ColumnsOf(const Shift &shift, qint64 receiver)
{
    const ShiftTakings &took = shift.takings;
    return {
        {"jbgl_rq", shift.end},
        {"jbgl_jczyid", shift.giverId},
        {"jbgl_jczy", shift.giver},
        {"jbgl_xczyid", receiver},
        {"jbgl_xczy", shift.receiver},
        {"jbgl_qbjy", shift.carried},
        {"jbgl_xjsk", took.By(Tender::Cash)},
        {"jbgl_czksk", took.By(Tender::StoredValue)},
        {"jbgl_yhksk", took.By(Tender::BankCard)},
        {"jbgl_djqsk", took.By(Tender::Voucher)},
        {"jbgl_qtsk1", took.By(Tender::Other1)},
        {"jbgl_qtsk2", took.By(Tender::Other2)},
        {"jbgl_bkyfje", took.deposits},
        {"jbgl_kfpje", took.invoiced},
        {"jbgl_ffdjqje", took.vouchersHanded},
        {"jbgl_gzzje", took.charged},
        {"jbgl_yykzje", shift.Total()},
        {"jbgl_jbzje", shift.HandedOver()},
        {"jbgl_sjyyk", shift.handedUp},
        {"jbgl_xfyyk", shift.floatLeft},
        {"jbgl_jbbz", shift.note},
    };
}

} // namespace

Money Shift::Total() const
{
    // Cash 500, deposits 100 and a counted bank card sum of 200 make 800.
    Money total = takings.By(Tender::Cash) + takings.deposits;
    for (const Tender tender : countedAsCash) total += takings.By(tender);
    return total;
}

QString Shift::Question() const
{
    const Money given = handedUp + floatLeft, excess = given - HandedOver();
    const QString question = "确定要进行交班操作吗？";
    // Giving 900 and 200 when 1000 is to be handed over warns of 100 too much. With nothing
    // entered there is no warning, even when the total is negative and the excess therefore
    // positive.
    if (given == Money{} || excess <= Money{}) return question;
    return "上缴营业款和下放备用金共" + given.Text() + "元，比交接总金额多" + excess.Text() + "元！<br>" + question;
}

QString Shift::TakenOver() const
{
    if (floatLeft == Money{}) return "操作员[" + giver + "]交班，没有下放备用金。";
    return "操作员[" + giver + "]交班，下放备用金" + floatLeft.Text() + "元。请清点后再登录接班！";
}

std::vector<Tender> ShiftHandover::CountedAsCash() const
{
    std::vector<Tender> tenders;
    // Cash is left out because Total adds it already.
    for (const Row &method : dm_.db.Query("select fkfs_wz as number from c_fkfs where fkfs_srlx = 0 order by 1"))
        if (const auto tender = Tender(method.Int("number")); tender != Tender::Cash) tenders.push_back(tender);
    return tenders;
}

Shift ShiftHandover::ComputeShiftTakings(const QDateTime &now) const
{
    Shift shift{.start = beforeAllShifts, .end = MinuteText(now), .giver = dm_.login.OperatorName};
    shift.giverId = dm_.login.OperatorId;
    qint64 lastOwn = 0; // handovers follow each other by their ids: a clock may have been wrong
    if (const auto last = dm_.db.First("select * from c_jbgl where jbgl_jczyid = $1 order by id desc limit 1",
                                       shift.giverId)) {
        lastOwn = last->Id();
        shift.start = last->Text("jbgl_rq");
        // What he kept: from 1000 handed over, with 200 left as float and 700 handed up, 100 is
        // still with him.
        shift.carried = last->Amount("jbgl_jbzje") - last->Amount("jbgl_xfyyk") - last->Amount("jbgl_sjyyk");
    }
    // Only floats from after his own last handover; earlier ones are already within what he
    // carried then.
    const auto received = dm_.db.First(
        "select sum(jbgl_xfyyk) as floats from c_jbgl where jbgl_xczyid = $1 and id > $2", shift.giverId, lastOwn);
    shift.carried += received->Amount("floats");
    shift.takings = Takings(dm_.db).OfShift(shift.giverId);
    shift.countedAsCash = CountedAsCash();
    return shift;
}

void ShiftHandover::Store(const Shift &shift) const
{
    Transaction change(dm_.db);
    const auto insert = [&](const QString &number) {
        ColumnValues values = ColumnsOf(shift, dm_.login.OperatorId);
        values.push_back({"jbgl_bh", number});
        return InsertUnlessTaken(change, "c_jbgl", values);
    };
    const QString number = DocumentNumbers(change, dm_.login.OperatorCode).Store("c_jbgl", "jbgl_bh", insert);
    // Marks exactly the rows that were summed. A payment that came in since keeps skjl_jbid null
    // and falls into the giver's next shift.
    change.Execute(
        "update c_skjl set skjl_jbid = (select id from c_jbgl where jbgl_bh = $1) where id = any($2::bigint[])", number,
        shift.takings.counted);
    WriteSystemLog(change, "操作员交班",
                   "交班操作员：" + shift.giver + ",接班操作员：" + shift.receiver + "。交班单号：" + number +
                       "，交接总金额：" + shift.HandedOver().Text() + "元，上缴营业款：" + shift.handedUp.Text() +
                       "元，下放备用金：" + shift.floatLeft.Text() + "元",
                   "交班管理");
    change.Commit();
}

// The money has gone to the next operator, whose window is open now: the giver couldn't begin again.
void ShiftHandover::StoreOrRetry(const Shift &shift) const
{
    // Each attempt opens a new Transaction in Store. Declining rethrows the Error, so HandOver
    // doesn't report Done for a shift that isn't stored.
    for (;;) {
        try {
            return Store(shift);
        } catch (const Error &error) {
            if (!dm_.prompts.Confirm(error.Text() + "<br>交班记录还没有保存，是否重试？")) throw;
        }
    }
}

ShiftHandover::Outcome ShiftHandover::HandOver(Shift &shift, const LogInNext &logInNext)
{
    // The next operator would be asked for less than he takes.
    if (shift.floatLeft < Money{}) throw Error("下放备用金不能为负数！");
    if (!dm_.db.First("select from c_czy where czy_zt <> 0 and czy_mc <> $1", shift.giver))
        throw Error("没有发现可接班的操作员信息，不能进行交班！");
    // What the next operator takes there would still count as this one's.
    if (const QStringList open = OtherPresences(dm_.db, dm_.login.OperatorCode, frontDeskModule); !open.isEmpty())
        throw Error("您还登录着[" + open.join("]、[") + "]，请先退出，再进行交班！");
    if (!dm_.prompts.Confirm(shift.Question())) return Outcome::Declined;
    // After this, dm_.login is expected to be the next operator. The tests for the giver therefore
    // come before it, and the receiver's name and id are read after it.
    if (!logInNext(shift.TakenOver())) return Outcome::NobodyLoggedIn;
    shift.receiver = dm_.login.OperatorName;
    StoreOrRetry(shift);
    return Outcome::Done;
}

Rows ShiftHandover::History(const DateRange &days, const QString &giver) const
{
    // Finds the shifts by the id behind the name, not by the stored jbgl_jczy, so those from
    // before a change of name are found under the present one.
    return dm_.db.QueryPeriod(
        "select * from c_jbgl where jbgl_rq between $1 and $2 and ($3::citext = '' or jbgl_jczyid in (select id "
        "from c_czy where czy_mc = $3)) order by jbgl_rq, id",
        days.FirstMinute(), days.LastMinute(), giver);
}

QStringList ShiftHandover::Operators() const
{
    return TrimmedTextsOf(dm_.db.Query("select czy_mc from c_czy where czy_zt = 1 order by czy_bh"), "czy_mc");
}
