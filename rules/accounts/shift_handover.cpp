#include "rules/accounts/shift_handover.h"

#include "core/document_numbers.h"
#include "core/moment_text.h"
#include "core/system_log.h"

namespace {

const QString beforeAllShifts = "2000-01-01 00:00";
const QString otherTender1 = "00000000000005"; // fkfs_bh

} // namespace

Money Shift::Total() const
{
    Money total = takings.By(Tender::Cash) + takings.deposits;
    for (const Tender tender : countedAsCash) total += takings.By(tender);
    return total;
}

std::vector<Tender> ShiftHandover::CountedAsCash() const
{
    const Rows methods = dm_.db.Query("select fkfs_bh from c_fkfs where fkfs_jy = 0 and fkfs_srlx = 1 and fkfs_xtnz = 0");
    if (methods.empty()) return {};
    if (methods.size() > 1) return {Tender::Other1, Tender::Other2};
    return {methods.front().Trimmed("fkfs_bh") == otherTender1 ? Tender::Other1 : Tender::Other2};
}

Shift ShiftHandover::ComputeShiftTakings(const QDateTime &now) const
{
    Shift shift{.start = beforeAllShifts, .end = MinuteText(now), .giver = dm_.login.OperatorName};
    if (const auto last = dm_.db.First("select * from c_jbgl where jbgl_jczy = $1 order by jbgl_rq desc, id desc limit 1", shift.giver)) {
        shift.start = last->Text("jbgl_rq");
        shift.carried = last->Amount("jbgl_jbzje") - last->Amount("jbgl_xfyyk") - last->Amount("jbgl_sjyyk");
    }
    const auto received =
        dm_.db.First("select sum(jbgl_xfyyk) as floats from c_jbgl where jbgl_xczy = $1 and jbgl_rq > $2 and jbgl_rq <= $3", shift.giver,
                     shift.start, shift.end);
    shift.carried += received->Amount("floats");
    shift.takings = Takings(dm_.db).OfShift(shift.giver, shift.start, shift.end);
    shift.countedAsCash = CountedAsCash();
    return shift;
}

void ShiftHandover::Store(const Shift &shift) const
{
    const ShiftTakings &took = shift.takings;
    Transaction change(dm_.db);
    const QString number = DocumentNumbers(change, dm_.login.OperatorCode).Store("c_jbgl", "jbgl_bh", [&](const QString &drawn) {
        return change.Execute(
            "insert into c_jbgl (jbgl_bh, jbgl_rq, jbgl_jczy, jbgl_xczy, jbgl_qbjy, jbgl_xjsk, jbgl_czksk, jbgl_yhksk, jbgl_djqsk, "
            "jbgl_qtsk1, jbgl_qtsk2, jbgl_bkyfje, jbgl_kfpje, jbgl_ffdjqje, jbgl_gzzje, jbgl_yykzje, jbgl_jbzje, jbgl_sjyyk, jbgl_xfyyk, "
            "jbgl_jbbz) values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10, $11, $12, $13, $14, $15, $16, $17, $18, $19, $20) "
            "on conflict (jbgl_bh) do nothing",
            drawn, shift.end, shift.giver, shift.receiver, shift.carried, took.By(Tender::Cash), took.By(Tender::StoredValue),
            took.By(Tender::BankCard), took.By(Tender::Voucher), took.By(Tender::Other1), took.By(Tender::Other2), took.deposits,
            took.invoiced, took.vouchersHanded, took.charged, shift.Total(), shift.HandedOver(), shift.handedUp, shift.floatLeft,
            shift.note);
    });
    WriteSystemLog(change, "操作员交班", "交班操作员：" + shift.giver + ",接班操作员：" + shift.receiver + "。交班单号：" + number,
                   "交班管理");
    change.Commit();
}

ShiftHandover::Outcome ShiftHandover::HandOver(Shift &shift, const std::function<bool()> &logInNext)
{
    if (!dm_.db.First("select from c_czy where czy_zt <> 0 and czy_mc <> $1", shift.giver)) {
        dm_.prompts.Say("没有发现可接班的操作员信息，不能进行交班！");
        return Outcome::Declined;
    }
    if (!dm_.prompts.Confirm("确定要进行交班操作吗？")) return Outcome::Declined;
    if (!logInNext()) return Outcome::NobodyLoggedIn;
    shift.receiver = dm_.login.OperatorName;
    Store(shift);
    return Outcome::Done;
}

Rows ShiftHandover::History(const DateRange &days, const QString &giver) const
{
    return dm_.db.Query("select * from c_jbgl where jbgl_rq between $1 and $2 and ($3::citext = '' or jbgl_jczy = $3) order by jbgl_rq, id",
                        days.FirstMinute(), days.LastMinute(), giver);
}

QStringList ShiftHandover::Operators() const
{
    QStringList names;
    for (const Row &row : dm_.db.Query("select czy_mc from c_czy where czy_zt = 1 order by czy_bh")) names << row.Trimmed("czy_mc");
    return names;
}
