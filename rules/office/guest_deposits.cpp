/*
 * Keeps two kinds of deposits for guests: belongings, which are handed out whole, and goods, which
 * are taken out by quantity. A deposit of goods has a head in c_jcsp, its lines in c_jcspmx and
 * the history of its take-outs in c_jcspqz, joined by the deposit number. Each change runs in one
 * transaction that ends in LogAndCommit, so that the entry in the system log stands or falls with
 * it. Rows passed in may be out of date, and what matters is read again under a lock.
 */
#include "rules/office/guest_deposits.h"

#include "core/clock.h"
#include "core/document_numbers.h"
#include "core/insert_rows.h"
#include "core/moment_text.h"
#include "core/system_log.h"
#include "rules/setup_row.h"

namespace {

constexpr int daysOfAWeek = 7;

// A number alone would tell nobody whose things they were: it comes back.
void LogAndCommit(Transaction &change, const QString &what, const QString &number, const QString &guest,
                  const QString &things)
{
    WriteSystemLog(change, "寄存管理",
                   what + "，寄存单号：" + number + "，宾客：" + guest.trimmed() + "，物品：" + things.trimmed(),
                   frontDeskLogModule);
    change.Commit();
}

QString GoodsText(const QString &name, Quantity quantity) { return name.trimmed() + "×" + quantity.Shortest(); }

void MustBeThere(bool isThere, const QString &number)
{
    if (!isThere) throw Error("寄存单[" + number + "]已经不存在！");
}

} // namespace

Rows GuestDeposits::FindBelongings(const DateRange &days, BelongingsState state, const QString &text) const
{
    // $3 is true for any state and switches the comparison with jcls_zt off. The fields are joined
    // by line breaks, so that a search doesn't match the end of one together with the beginning of
    // the next.
    return dm_.db.QueryPeriod(
        "select * from c_jcls where jcls_jcrq between $1 and $2 and ($3 or jcls_zt = $4) "
        "and concat_ws(chr(10), jcls_bh, jcls_bkxm, jcls_bkdh, jcls_wpms, jcls_bz) ilike '%' || $5 || '%' "
        "order by jcls_bh desc",
        days.FirstMinute(), days.LastMinute(), state == BelongingsState::Any, state == BelongingsState::HandedOut,
        LikeText(text));
}

QString GuestDeposits::Keep(const Belongings &things)
{
    Transaction change(dm_.db);
    // The row is inserted within the callback, under the number that is handed to it, so number
    // and row come about together.
    const QString number = DocumentNumbers(change).Store("c_jcls", "jcls_bh", [&](const QString &drawn) {
        return InsertUnlessTaken(change, "c_jcls",
                                 {{"jcls_bh", drawn},
                                  {"jcls_jcrq", MinuteText()},
                                  {"jcls_jcgh", things.locker},
                                  {"jcls_bkxm", things.guest},
                                  {"jcls_bkdh", things.phone},
                                  {"jcls_wpms", things.description},
                                  {"jcls_jcr", dm_.login.OperatorName},
                                  {"jcls_bz", things.note}});
    });
    LogAndCommit(change, "随身物品寄存", number, things.guest, things.description);
    return number;
}

void GuestDeposits::HandOut(const Row &things, const QString &note)
{
    const QString number = things.Trimmed("jcls_bh");
    // Taken once, so that the remark and the date of handing out show the same minute.
    const QString now = MinuteText();
    const QString remark = note.trimmed().isEmpty() ? "[" + now + "取走]"
                                                    : "[" + now + "取走，备注：" + note.trimmed() + "]";
    Transaction change(dm_.db);
    // The lock makes a second operator wait here until the first has committed; the state read
    // then is the new one.
    const auto present = change.First("select jcls_zt from c_jcls where id = $1 for update", things.Id());
    MustBeThere(present.has_value(), number);
    // Refused only if the operator's list still showed the things as present. If it already showed
    // them as handed out, the hand-out is knowingly repeated and adds another remark.
    if (present->Flag("jcls_zt") && !things.Flag("jcls_zt"))
        throw Error("寄存单[" + number + "]的物品已经被其他操作员取走！");
    // The remark is put behind the existing note, which stays readable.
    change.Execute(
        "update c_jcls set jcls_zt = 1, jcls_qzrq = $1, jcls_qzr = $2, jcls_bz = btrim(jcls_bz::text) || $3::text "
        "where id = $4",
        now, dm_.login.OperatorName, remark, things.Id());
    LogAndCommit(change, "随身物品取走", number, things.Text("jcls_bkxm"), things.Text("jcls_wpms"));
}

void GuestDeposits::RemoveBelongings(const SeenRow &things)
{
    Transaction change(dm_.db);
    // The deletion returns what the log needs, and an empty result tells that somebody else was
    // faster.
    const auto gone = change.First("delete from c_jcls where id = $1 returning jcls_bkxm, jcls_wpms", things.id);
    MustBeThere(gone.has_value(), things.code);
    LogAndCommit(change, "删除随身物品寄存记录", things.code, gone->Text("jcls_bkxm"), gone->Text("jcls_wpms"));
}

Rows GuestDeposits::FindGoods(const DateRange &days, GoodsState state, const QString &text) const
{
    // Without lines bool_or gives null, which a where clause treats as not fulfilled: a deposit
    // without lines has nothing used up and nothing left.
    const auto hasLine = [](const QString &condition) { // for "exists" the server would read the lines of all years
        return "(select bool_or(" + condition + ") from c_jcspmx where jcspmx_jcdbh = jcsp_bh)";
    };
    // The states overlap: a deposit with one line at 0 and another at 2 is found under SomeUsedUp
    // and under SomeLeft.
    const std::map<GoodsState, QString> conditions = {
        {GoodsState::Any, "true"},
        {GoodsState::SomeUsedUp, hasLine("jcspmx_sysl <= 0")},
        {GoodsState::SomeLeft, hasLine("jcspmx_sysl > 0")},
        {GoodsState::EndsInAWeek, "jcsp_dqrq between today and week_end"},
    };
    // Both ends count: on 1 May the days from 1 to 8 May are found. Deposits that have already run
    // out aren't.
    const QDate today = Today();
    // The text is looked for in the head, or in the names of the goods on the lines; one line that
    // matches is enough to find the deposit.
    return dm_.db.QueryPeriod("select c_jcsp.* from c_jcsp, (select $4::citext, $5::citext) week (today, week_end) "
                              "where jcsp_jcrq between $1 and $2 and " +
                                  conditions.at(state) +
                                  " and (concat_ws(chr(10), jcsp_bkxm, jcsp_bkdh, jcsp_bh) ilike '%' || $3 || '%' or " +
                                  hasLine("jcspmx_spmc::text ilike '%' || $3 || '%'") + ") order by jcsp_bh",
                              days.FirstMinute(), days.LastMinute(), LikeText(text), today.toString(Qt::ISODate),
                              today.addDays(daysOfAWeek).toString(Qt::ISODate));
}

Rows GuestDeposits::LinesOf(const QString &number) const
{
    return dm_.db.Query("select * from c_jcspmx where jcspmx_jcdbh = $1 order by id", number);
}

// The latest take-out comes first, while the lines stand in the order in which they were entered.
Rows GuestDeposits::TakeOutsOf(const QString &number) const
{
    return dm_.db.Query("select * from c_jcspqz where jcspqz_jcdbh = $1 order by id desc", number);
}

Rows GuestDeposits::Catalogue() const
{
    return dm_.db.Query("select cpxx_bh, cpxx_mc, cpxx_dw, cpxx_jm, cpxx_txm, cpxx_xlbh from c_cpxx order by cpxx_bh");
}

QString GuestDeposits::Keep(const KeptGoods &goods)
{
    Transaction change(dm_.db);
    // The head comes first, because its number is needed for the lines.
    const QString number = DocumentNumbers(change).Store("c_jcsp", "jcsp_bh", [&](const QString &drawn) {
        return InsertUnlessTaken(change, "c_jcsp",
                                 {{"jcsp_bh", drawn},
                                  {"jcsp_jcrq", MinuteText()},
                                  {"jcsp_bkxm", goods.guest},
                                  {"jcsp_bkdh", goods.phone},
                                  {"jcsp_jcgh", goods.locker},
                                  {"jcsp_dqrq", goods.lastDay},
                                  {"jcsp_czy", dm_.login.OperatorName},
                                  {"jcsp_bz", goods.note}});
    });
    QJsonArray lines;
    QStringList kept;
    for (const KeptGoods::Line &line : goods.lines) {
        kept << GoodsText(line.name, line.quantity);
        // The quantity kept and the quantity left start out equal; from then on TakeOut lowers
        // only the second.
        lines << QJsonObject{
            {"jcspmx_jcdbh", number},
            {"jcspmx_spmc", line.name},
            {"jcspmx_spdw", line.unit},
            {"jcspmx_jcsl", Json(line.quantity)},
            {"jcspmx_sysl", Json(line.quantity)},
            {"jcspmx_czy", dm_.login.OperatorName},
        };
    }
    InsertRows(change, "c_jcspmx", lines);
    LogAndCommit(change, "商品寄存", number, goods.guest, kept.join("、"));
    return number;
}

void GuestDeposits::TakeOut(const Row &line, Quantity quantity, const QString &note)
{
    const QString number = line.Trimmed("jcspmx_jcdbh");
    Transaction change(dm_.db);
    // Locks the line, so that two take-outs of the same goods follow one another and each sees
    // what the other has left. The guest's name is fetched along for the log.
    const auto now = change.First("select jcspmx_sysl, (select jcsp_bkxm from c_jcsp where jcsp_bh = jcspmx_jcdbh) "
                                  "from c_jcspmx where id = $1 for update",
                                  line.Id());
    MustBeThere(now.has_value(), number);
    // The limit is the quantity just read, not the one in the passed row. With 5 left, 5 may be
    // taken and leave 0, but 6 is refused.
    if (const Quantity left = now->Quantity("jcspmx_sysl"); quantity > left)
        throw Error("取走数量不允许大于商品的剩余数量。最大取走数量为[" + left.Shortest() + "]！");

    // What is added to the one is taken from the other, so their sum stays the quantity deposited:
    // taking 3 of 10 leaves 7.
    change.Execute("update c_jcspmx set jcspmx_qzsl = jcspmx_qzsl + $1, jcspmx_sysl = jcspmx_sysl - $1 where id = $2",
                   quantity, line.Id());
    // The history keeps the name and unit of the goods as text and refers to the deposit, not to
    // the line, by its number.
    change.Execute(
        "insert into c_jcspqz (jcspqz_jcdbh, jcspqz_spmc, jcspqz_spdw, jcspqz_qzsl, jcspqz_qzrq, jcspqz_czy, "
        "jcspqz_bz) values ($1, $2, $3, $4, $5, $6, $7)",
        number, line.Text("jcspmx_spmc"), line.Text("jcspmx_spdw"), quantity, MinuteText(), dm_.login.OperatorName,
        note);
    LogAndCommit(change, "商品取走", number, now->Text("jcsp_bkxm"), GoodsText(line.Text("jcspmx_spmc"), quantity));
}

// The lines go before the take-outs: one that is being written holds its line, and is seen afterwards.
void GuestDeposits::RemoveGoods(const SeenRow &goods)
{
    Transaction change(dm_.db);
    // The head is deleted first: if another operator has already removed the deposit, this stops
    // before lines and take-outs are touched.
    const auto gone = change.First("delete from c_jcsp where id = $1 returning jcsp_bkxm", goods.id);
    MustBeThere(gone.has_value(), goods.code);
    QStringList left;
    // Goods that are left don't prevent the removal; the log records how much of each line was
    // still there, with 0 for what was used up.
    for (const Row &line :
         change.Query("delete from c_jcspmx where jcspmx_jcdbh = $1 returning jcspmx_spmc, jcspmx_sysl", goods.code))
        left << GoodsText(line.Text("jcspmx_spmc"), line.Quantity("jcspmx_sysl"));
    change.Execute("delete from c_jcspqz where jcspqz_jcdbh = $1", goods.code);
    LogAndCommit(change, "删除商品寄存信息", goods.code, gone->Text("jcsp_bkxm"), left.join("、"));
}
