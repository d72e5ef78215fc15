/*
 * Lists the dishes of open bills for the pass and books what was served, made, missing or taken
 * back. The queries share the servingRows select, so the lists and the step see a row in the same
 * way. ServingStep uses a shown row to find the current one, checks it with WhyNot, and then
 * writes the state, the log and, except for taking back, a kitchen ticket in one transaction. For
 * a part of a set menu, the state of its line is brought up to date too.
 */
#include "rules/table_service/serving_check.h"

#include "core/moment_text.h"
#include "core/system_log.h"
#include "rules/kitchen/kitchen_tickets.h"
#include "rules/ordering/order_line.h"

using enum ServingAction;

namespace {

const QString servingRows = R"sql(
    with serving as (
      select concat(line.id, '.', part.id) as key, line.id as line, part.id as part,
             bkkd_bh as djh, bkkd_ctbh as ctbh, bkkd_zctmc as ctmc, ctxx_jm as jm, bkkd_jdsj as ktsj,
             coalesce(bkkdtc_tccpbh, bkkdmx_cpbh) as cpbh, coalesce(bkkdtc_tccpmc, bkkdmx_cpmc) as cpmc,
             coalesce(bkkdtc_tccpdw, bkkdmx_cpdw) as cpdw, coalesce(bkkdtc_tccpsl, bkkdmx_cphcsl) as cphcsl,
             coalesce(bkkdtc_ycphcsl, bkkdmx_ycphcsl) as ycphcsl,
             coalesce(bkkdtc_tccpsl - bkkdtc_ycphcsl, bkkdmx_cphcsl - bkkdmx_ycphcsl) as dcphcsl,
             bkkdmx_cpzt as cpzt, coalesce(bkkdtc_cpzt, bkkdmx_cpzt) as hczt, bkkdmx_cccs as cccs,
             bkkdmx_kssj as kssj, coalesce(bkkdtc_tcjssj, bkkdmx_jssj) as jssj, bkkdmx_jssj as line_jssj,
             bkkdmx_cphcsl > bkkdmx_ycphcsl as line_is_pending,
             coalesce(cpxx_xlbh, bkkdmx_cpxlbh) as cpxx_xlbh, cpxx_jm, cpxx_txm
        from c_bkkd join c_ctxx on ctxx_bh = bkkd_ctbh join c_bkkdmx line on bkkdmx_bh = bkkd_bh
             left join c_bkkdtc part on bkkdtc_mxid = line.id and bkkdmx_sftc = 1
             left join c_cpxx on cpxx_bh = coalesce(bkkdtc_tccpbh, bkkdmx_cpbh)
       where bkkd_sfzd = 1 and ctxx_mkbh = 0 and bkkdmx_cpsl > 0 and bkkdmx_cphcsl > 0) )sql";
// The line feed between the fields keeps a text from matching across the end of one and the start
// of the next. The text must be bound as $1.
const QString foundByText = "concat_ws(chr(10), cpxx_txm, jm, ctmc, ctbh, cpxx_jm, cpbh, cpmc) ilike '%' || $1 || '%'";

QString RowsWhere(const QString &condition)
{
    return servingRows + "select * from serving where " + condition +
           " order by cccs desc, kssj desc, cpzt desc, line, part";
}

// Where the serving of a row is stored.
struct Columns {
    QString table, served, state, time;
};
const Columns ofLine{"c_bkkdmx", "bkkdmx_ycphcsl", "bkkdmx_cpzt", "bkkdmx_jssj"};
const Columns ofPart{"c_bkkdtc", "bkkdtc_ycphcsl", "bkkdtc_cpzt", "bkkdtc_tcjssj"};

// With 3 pending, serving 3 gives Served and serving 2 leaves the state as it was. Taking back
// turns Served into Started and leaves other states alone.
ServingState StateAfter(ServingAction action, const Row &row, Quantity quantity)
{
    const auto before = ServingState(row.Int("hczt"));
    switch (action) {
    case Serve: return quantity == row.Quantity("dcphcsl") ? ServingState::Served : before;
    case Made: return ServingState::Made;
    case Missing: return ServingState::Missing;
    default: return before == ServingState::Served ? ServingState::Started : before;
    }
}

// A set menu that isn't complete any more, or of which a part can be made after all.
void TakeBackSetMenu(Transaction &change, qint64 line)
{
    // With both parts Missing the line is Missing; when one of them becomes Made, it differs and
    // the line goes back to Started.
    change.Execute("update c_bkkdmx set bkkdmx_cpzt = $2 where id = $1 and bkkdmx_cpzt in ($3, $4) and exists "
                   "(select 1 from c_bkkdtc where bkkdtc_mxid = $1 and bkkdtc_cpzt <> bkkdmx_cpzt)",
                   line, int(ServingState::Started), int(ServingState::Served), int(ServingState::Missing));
}

// A set menu is served, made or missing when all of its parts are.
void FollowParts(Transaction &change, qint64 line, ServingState state, const QString &now)
{
    // Looks at the stored states of the parts, so it has to run after the part's own update. The
    // time moves only when the line becomes Served.
    change.Execute("update c_bkkdmx set bkkdmx_cpzt = $2, bkkdmx_jssj = case when $3 then $4 else bkkdmx_jssj end "
                   "where id = $1 and not exists (select 1 from c_bkkdtc where bkkdtc_mxid = $1 and bkkdtc_cpzt <> $2)",
                   line, int(state), state == ServingState::Served, now);
}

void Write(Transaction &change, ServingAction action, const Row &row, Quantity quantity)
{
    const bool isPart = !row.IsNull("part");
    const Columns &columns = isPart ? ofPart : ofLine;
    const ServingState state = StateAfter(action, row, quantity);
    const QString now = MinuteText();
    // Stays zero for Made and Missing, which change the state but not the served quantity.
    Quantity more;
    if (action == Serve) more = quantity;
    if (action == TakeBack) more = -quantity;
    // Table and column names come from the two Columns constants through %n, values are bound as
    // $n. Actions other than Serve write back the jssj that was read.
    change.Execute(QString("update %1 set %2 = %2 + $1, %3 = $2, %4 = $3 where id = $4")
                       .arg(columns.table, columns.served, columns.state, columns.time),
                   more, int(state), action == Serve ? now : row.Text("jssj"), row.Id(isPart ? "part" : "line"));

    const bool isFinished = action == Made || action == Missing || state == ServingState::Served;
    if (isPart && isFinished) FollowParts(change, row.Id("line"), state, now);
    if (isPart) TakeBackSetMenu(change, row.Id("line"));
}

QString LogText(ServingAction action, const Row &row, Quantity quantity)
{
    const QString amount = quantity.Shortest() + row.Trimmed("cpdw");
    const std::map<ServingAction, QString> what = {
        {Serve, "上菜" + amount}, {Made, "制作完成"}, {Missing, "无法制作"}, {TakeBack, "撤销上菜" + amount}};
    return "餐台：" + row.Trimmed("ctmc") + "，菜品：" + row.Trimmed("cpmc") + "，" + what.at(action);
}

// TakeBack has no title, so at would throw for it; the caller queues no ticket in that case.
KitchenNews TicketFor(ServingAction action, const Row &row, Quantity quantity)
{
    static const std::map<ServingAction, QString> titles = {
        {Serve, "划菜(菜品已上)"}, {Made, "划菜(制作完成)"}, {Missing, "划菜(无法制作)"}};
    const TicketLine line{
        .dish = row.Trimmed("cpbh"),
        .name = row.Trimmed("cpmc"),
        .category = row.Trimmed("cpxx_xlbh"),
        .unit = row.Trimmed("cpdw"),
        .quantity = quantity,
    };
    return {.kind = TicketKind::DishCheck, .title = titles.at(action), .lines = {line}};
}

} // namespace

Rows ServingCheck::Pending(const QString &table, const QString &text) const
{
    return dm_.db.Query(RowsWhere(foundByText + " and line_is_pending and hczt <> $2 and $3::citext in ('', ctbh)"),
                        LikeText(text), int(ServingState::Served), table);
}

// Temporary dishes have no code: their name tells them apart.
Rows ServingCheck::SameDish(const Row &row) const
{
    return dm_.db.Query(RowsWhere("line_is_pending and cpbh = $1 and (cpbh <> '' or cpmc = $2)"), row.Text("cpbh"),
                        row.Text("cpmc"));
}

Rows ServingCheck::History(const QString &text) const
{
    return dm_.db.Query(RowsWhere(foundByText + " and ycphcsl <> 0"), LikeText(text));
}

Rows ServingCheck::ServedAt(const QString &table) const
{
    return dm_.db.Query(RowsWhere("ctbh = $1 and ycphcsl <> 0"), table);
}

Rows ServingCheck::TableTotals(const QString &text) const
{
    // Lines that are no longer pending are left out of the sums, so xfzsl isn't the total of the
    // bill. Grouping by ktsj keeps bills opened at different times apart.
    return dm_.db.Query(
        servingRows + "select ctbh, ctmc, ktsj, sum(cphcsl) as xfzsl, sum(ycphcsl) as ysczsl, sum(dcphcsl) as dsczsl, "
                      "max(line_jssj) as zjhc from serving where line_is_pending and concat_ws(chr(10), ctbh, jm, "
                      "ctmc) ilike '%' || $1 || '%' group by ctbh, ctmc, ktsj order by ktsj, dsczsl desc, ctbh, ctmc",
        LikeText(text));
}

Quantity ServingCheck::MostFor(ServingAction action, const Row &row)
{
    return row.Quantity(action == TakeBack ? "ycphcsl" : "dcphcsl");
}

// With 2 pending, serving 2 passes and 3 is refused; 0 or less is refused for each action.
QString ServingCheck::WhyNot(ServingAction action, const Row &row, Quantity quantity)
{
    const bool back = action == TakeBack;
    if (quantity <= Quantity{}) return back ? "撤销数量只能是大于0的数值！" : "上菜数量只能是大于0的数值！";
    const Quantity most = MostFor(action, row);
    if (quantity <= most) return {};
    return back ? "撤销数量不能大于已上菜品数量[" + most.Shortest() + "]！"
                : "上菜数量不能大于消费菜品的总数量[" + most.Shortest() + "]！";
}

// The bill is locked as for saving an order, so nothing changes the row between reading and writing it.
void ServingCheck::ServingStep(ServingAction action, const Row &shown, Quantity quantity)
{
    Transaction change(dm_.db);
    // This finds a settled bill as well, but the next query wants open ones and then yields no
    // row, which leads to the error. A row found there means that bill is set.
    const auto bill = change.First("select * from c_bkkd where bkkd_bh = $1 for update", shown.Text("djh"));
    const auto row = change.First(RowsWhere("djh = $1 and key = $2"), shown.Text("djh"), shown.Text("key"));
    const QString dish = "菜品[" + shown.Trimmed("cpmc") + "]";
    if (!row) throw Error(dish + "已经退菜、转台或结账，不能进行操作！");
    // These two apply to all that is pending, whatever quantity the caller gave.
    if (action == Made || action == Missing) {
        quantity = row->Quantity("dcphcsl");
        if (quantity <= Quantity{}) throw Error(dish + "已经全部上齐，不能进行操作！");
    }
    // Judged by the fresh row, as another station may have served some since the list was shown.
    if (const QString refusal = WhyNot(action, *row, quantity); !refusal.isEmpty()) throw Error(refusal);

    Write(change, action, *row, quantity);
    WriteSystemLog(change, "出品划菜", LogText(action, *row, quantity), "划菜管理");
    if (action != TakeBack)
        KitchenTickets(dm_.login, dm_.printer).Queue(change, OpenBill::From(*bill), TicketFor(action, *row, quantity));
    change.Commit();
}
