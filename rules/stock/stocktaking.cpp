/*
 * Takes stock of a warehouse: goods are loaded with their balances, counted, kept on a sheet and
 * finally posted. Sheets and posted counts both lie in s_kcpd, told apart by state, with no header
 * row: the rows of one count belong together by having the same warehouse, time, names and remark.
 * Post makes the counted quantity the balance and writes the difference as a surplus or a loss
 * document. A count is valid only for the stock it was made against, so GoodsOf and Post both
 * compare that with the current stock.
 */
#include "rules/stock/stocktaking.h"

#include "core/clock.h"
#include "core/contains_text.h"
#include "core/document_numbers.h"
#include "core/insert_rows.h"
#include "core/made_row.h"
#include "core/moment_text.h"
#include "core/quantities.h"
#include "rules/setup_row.h"
#include "rules/stock/checked_product.h"
#include "rules/stock/stock_document.h"
#include "rules/stock/stock_log.h"

#include <map>
#include <set>

namespace {

// The short names are those that CountedGoods::From reads, so they must change together.
const QString goodsColumns =
    "spxx_bh as bh, spxx_mc as mc, splx_mc as lx, spxx_dw as dw, kc_cbj as dj, s_spxx.id as goods_id";
// This joins onto s_kc, which has to stand in the query before it. The blanks at both ends are
// needed, as the text is put between other parts.
const QString withGoods = " join s_spxx on spxx_bh = kc_spbh join s_splx on splx_bh = spxx_lxbh ";
// The rows of the count that the row $1 belongs to.
const QString ofCount = "(kcpd_ckbh, kcpd_rq, kcpd_zt, kcpd_ygmc, kcpd_czy, kcpd_bz) = "
                        "(select kcpd_ckbh, kcpd_rq, kcpd_zt, kcpd_ygmc, kcpd_czy, kcpd_bz from s_kcpd where id = $1)";

// The numbers 0, 1 and 2 are stored, so the order must not change.
enum class Mark { NotCounted, Counted, Outdated }; // kcpd_pdzt

Mark MarkOf(const CountedGoods &item)
{
    // Outdated goes first: such an item needs a new count, whatever isCounted says.
    if (item.isOutdated) return Mark::Outdated;
    return item.isCounted ? Mark::Counted : Mark::NotCounted;
}

DocumentLine LineOf(const CountedGoods &item) { return {.goods = item.goods, .name = item.name, .unit = item.unit}; }

void HoldNames(Transaction &change, const SeenRow &warehouse, const std::vector<CountedGoods> &counted)
{
    // A warehouse that is gone, that has another id or that is stopped gives no row, and all three
    // get the same message. An id of 0 leaves the id unchecked.
    if (change
            .Query("select 1 from s_ckxx where ckxx_bh = $1 and $2::bigint in (0, id) and ckxx_jy = 0 for key share",
                   warehouse.code, warehouse.id)
            .empty())
        throw Error("请选择要盘点的仓库！");
    std::vector<SeenRow> goods;
    for (const CountedGoods &item : counted) goods.push_back(item.goods);
    HoldSeen(change, "s_spxx", goods, "物料[%1]");
}

void Record(Transaction &change, const StockCount &count, const std::vector<CountedGoods> &goods,
            Stocktaking::State state, const LoginState &login)
{
    // The time is read once for all rows. A second reading could differ, and the rows would no
    // longer be found as one count.
    const QString time = state == Stocktaking::Sheet ? SecondText() : MinuteText();
    QJsonArray rows;
    for (const CountedGoods &item : goods)
        rows << QJsonObject{{"kcpd_ckbh", count.warehouse.code},
                            {"kcpd_rq", time},
                            {"kcpd_ygmc", count.countedBy},
                            {"kcpd_bz", count.remark},
                            {"kcpd_zt", int(state)},
                            {"kcpd_czy", login.OperatorName},
                            {"kcpd_spbh", item.goods.code},
                            {"kcpd_kcsl", Json(item.stock)},
                            {"kcpd_pdsl", Json(item.counted)},
                            {"kcpd_pdzt", int(MarkOf(item))}};
    InsertRowsLater(change, "s_kcpd", rows);
}

// Whoever goes on with a sheet finds what others have counted there, and may replace it.
void LogChangedSheet(Transaction &change, const QString &warehouse, const QString &sheet,
                     const std::vector<CountedGoods> &goods)
{
    // This reads the stored sheet, so it must run before the rows are deleted. Only goods that
    // were counted there are compared; those counted for the first time aren't listed.
    const Rows before = change.Query(
        "select spxx_mc, ckxx_mc, s_kcpd.* from s_kcpd join s_spxx on spxx_bh = kcpd_spbh "
        "join s_ckxx on ckxx_bh = kcpd_ckbh "
        "where kcpd_ckbh = $1 and kcpd_rq = $2 and kcpd_zt = $3 and kcpd_pdzt <> $4 order by s_kcpd.id",
        warehouse, sheet, int(Stocktaking::Sheet), int(Mark::NotCounted));
    if (before.empty()) return;
    std::map<QString, QString, CodeOrder> now;
    for (const CountedGoods &item : goods)
        if (MarkOf(item) != Mark::NotCounted) now[item.goods.code] = item.counted.Shortest();
    std::vector<ChangedValue> values;
    // Goods that lost their count aren't in the map, and the lookup gives an empty text for them.
    // A sheet that said 12 is thus logged with 12 and 10 after a new count, or with 12 and
    // nothing. Both sides use the shortest form, so the same quantity reads the same.
    for (const Row &item : before)
        values.emplace_back(item.Trimmed("spxx_mc"), item.Quantity("kcpd_pdsl").Shortest(),
                            now[item.Text("kcpd_spbh")]);
    const Row &first = before.front();
    LogChange(change, "修改盘点单",
              "仓库：" + first.Trimmed("ckxx_mc") + "，盘点时间：" + sheet + "，盘点员工：" +
                  first.Trimmed("kcpd_ygmc"),
              values, stockModule);
}

// By their ids.
std::map<qint64, QString> UnitsOf(Transaction &change, const std::vector<CountedGoods> &goods)
{
    QStringList ids;
    for (const CountedGoods &item : goods) ids << QString::number(item.goods.id);
    std::map<qint64, QString> units;
    for (const Row &row : change.Query("select id, spxx_dw from s_spxx where id = any($1::bigint[])", ids))
        units[row.Id()] = row.Text("spxx_dw");
    return units;
}

// Its number isn't used up while it gets no lines.
StockDocument Correction(Transaction &change, StockDocumentType::Code code, const QString &warehouse,
                         const LoginState &login)
{
    const StockDocumentType &type = StockDocumentType::Of(code);
    // The note uses the form's word, so it reads 盘点报溢 for a surplus and 盘点报损 for a loss. Amounts
    // and partner keep their defaults, as nobody owes anything for a correction.
    return {
        .number = DocumentNumbers(change).TakeStockDocNo(int(type.series)),
        .type = code,
        .date = Today().toString(Qt::ISODate),
        .warehouse = warehouse,
        .operatorName = login.OperatorName,
        .note = "盘点" + type.FormCaption(),
    };
}

void AddLine(StockDocument &document, const CountedGoods &item)
{
    // Lines carry no sign; the document's type tells the direction. With 10 in stock and 7 counted
    // the difference is -3, and the loss gets a line of 3 with a stock of 7 afterwards.
    const Quantity quantity = std::max(item.difference, -item.difference);
    const DocumentLine line = LineOf(item).Entered(item.cost, {.base = quantity}, {});
    document.lines.push_back(StockDocumentLine::Of(line, document.warehouse, {item.counted, item.cost}));
    document.count += quantity;
}

void Store(Transaction &change, const StockDocument &document)
{
    // Often only one of the two corrections has lines; the other leaves neither a document nor a
    // log entry.
    if (document.lines.empty()) return;
    SaveStockDocuments(change, {document});
    const QString what = StockDocumentType::Of(document.type).FormCaption();
    WriteStockLog(change, "库存盘点",
                  what + "编号：[" + document.number + "]，" + what + "数量：" + document.count.Shortest());
}

} // namespace

CountedGoods CountedGoods::From(const Row &row)
{
    return {
        .goods = {row.Text("bh"), row.Id("goods_id")},
        .name = row.Text("mc"),
        .typeName = row.Text("lx"),
        .unit = row.Text("dw"),
        .cost = row.Amount("dj"),
        .stock = row.Quantity("kcsl"),
        .counted = row.Quantity("pdsl"),
        .difference = row.Quantity("yksl"),
        .differenceAmount = row.Amount("ykje"),
        .isCounted = row.Flag("pdzt"),
        .isOutdated = row.Flag("outdated"),
    };
}

Row CountedGoods::AsRow() const
{
    // These are the names that From reads, so that an item made into a row can be read back.
    return MakeRow({{"bh", goods.code},
                    {"mc", name},
                    {"lx", typeName},
                    {"dw", unit},
                    {"dj", cost},
                    {"kcsl", stock},
                    {"pdsl", counted},
                    {"yksl", difference},
                    {"ykje", differenceAmount},
                    {"pdzt", isCounted},
                    {"outdated", isOutdated},
                    {"goods_id", goods.id}});
}

CountedGoods CountedGoods::CountedAs(Quantity quantity) const
{
    // Starting from Uncounted drops what an earlier count left. 7 counted where 10 should lie, at
    // a cost of 5, give a difference of -3 and an amount of -15.
    CountedGoods counted = Uncounted();
    counted.counted = quantity;
    counted.difference = quantity - stock;
    counted.differenceAmount = CheckedProduct(cost, counted.difference);
    counted.isCounted = true;
    return counted;
}

Rows Stocktaking::Load(const QString &warehouse, const QString &goodsType) const
{
    // The zeros fill the columns that From expects, so the goods start out uncounted. Only goods
    // with a row in s_kc for this warehouse are offered, including those with a balance of 0.
    return db_.Query("select " + goodsColumns +
                         ", kc_sl as kcsl, 0 as pdsl, 0 as yksl, 0 as ykje, 0 as pdzt, 0 as outdated from s_kc" +
                         withGoods + "where kc_ckbh = $1 and ($2::citext = '' or spxx_lxbh = $2) order by spxx_bh",
                     warehouse, goodsType);
}

Rows Stocktaking::Counts(State state, const StockFilter &filter) const
{
    // The lowest id stands for the whole count, and ofCount finds the other rows from it. The
    // grouping must therefore use the columns that ofCount compares. It takes the full remark, not
    // the shortened one, so counts whose remarks differ only after 300 characters stay apart.
    return db_.QueryPeriod(
        "select min(s_kcpd.id) as id, kcpd_ckbh, s_ckxx.id as ckxx_id, ckxx_mc, kcpd_rq, kcpd_ygmc, kcpd_czy, "
        "left(kcpd_bz, 300) as kcpd_bz, count(*) as zsl from s_kcpd join s_ckxx on ckxx_bh = kcpd_ckbh "
        "where kcpd_zt = $1 and kcpd_rq >= $2 and kcpd_rq < $3 "
        "and ($4::citext = '' or kcpd_ckbh = $4) and kcpd_bz like $5 "
        "group by kcpd_ckbh, s_ckxx.id, kcpd_rq, kcpd_ygmc, kcpd_czy, s_kcpd.kcpd_bz order by kcpd_rq desc, 1 desc",
        int(state), filter.From(), filter.Until(), filter.warehouse, ContainsText(filter.text));
}

// What was counted on a sheet still holds as long as the stock is the same.
Rows Stocktaking::GoodsOf(qint64 count) const
{
    // A sheet is measured against the stock of now, a posted count against the stock recorded with
    // it. Say a sheet has 8 counted of 10 and the stock is now 9: kcsl is 9, yksl is -1, pdzt is 0
    // and outdated is 1. Goods not counted yet have a difference of 0 and aren't outdated. The
    // amount uses the current average cost in both cases. The second lateral join builds on the
    // columns of the first.
    return db_.Query("select " + goodsColumns +
                         ", kcsl, kcpd_pdsl as pdsl, yksl, yksl * kc_cbj as ykje, holds::integer as pdzt, "
                         "(is_counted and not holds)::integer as outdated "
                         "from s_kcpd join s_kc on kc_ckbh = kcpd_ckbh and kc_spbh = kcpd_spbh" +
                         withGoods +
                         "cross join lateral (select case kcpd_zt when $2 then kc_sl else kcpd_kcsl end as kcsl, "
                         "kcpd_zt <> $2 or kcpd_pdzt <> $3 as is_counted) stock "
                         "cross join lateral (select case when is_counted then kcpd_pdsl - kcsl else 0 end as yksl, "
                         "is_counted and kcpd_pdzt <> $4 and kcsl = kcpd_kcsl as holds) result where " +
                         ofCount + " order by s_kcpd.id",
                     count, int(Sheet), int(Mark::NotCounted), int(Mark::Outdated));
}

QString Stocktaking::LastPosted() const
{
    return db_.Value("select max(kcpd_rq) from s_kcpd where kcpd_zt = $1", int(Posted));
}

std::vector<CountedGoods> Stocktaking::TakeOutDeleted(std::vector<CountedGoods> &goods) const
{
    // Goods are looked up by id, so an item made again under the same code still counts as
    // deleted.
    QStringList ids;
    for (const CountedGoods &item : goods) ids << QString::number(item.goods.id);
    std::set<qint64> there;
    for (const Row &row : db_.Query("select id from s_spxx where id = any($1::bigint[])", ids)) there.insert(row.Id());
    const auto gone = std::ranges::stable_partition(
        goods, [&](const CountedGoods &item) { return there.contains(item.goods.id); });
    // The partition moves the deleted goods to the end and keeps the order in both parts. They are
    // copied before erase, which invalidates the range.
    const std::vector<CountedGoods> deleted(gone.begin(), gone.end());
    goods.erase(gone.begin(), gone.end());
    return deleted;
}

// Replaces the warehouse's sheet. If there is one with another time than count.sheet, its time and
// employee are returned and nothing is saved; an empty answer means success. The lock on the
// warehouse makes a second station wait until the first is done, and it then sees that sheet.
// Documents that hold the warehouse with a key share lock aren't blocked by it.
std::optional<Row> Stocktaking::SaveSheet(const StockCount &count)
{
    Transaction change(db_);
    // One station at a time.
    change.Query("select 1 from s_ckxx where ckxx_bh = $1 for no key update", count.warehouse.code);
    // Only goods with a mark are held and checked; the others go onto the sheet without it.
    std::vector<CountedGoods> counted;
    std::ranges::copy_if(count.goods, std::back_inserter(counted),
                         [](const CountedGoods &item) { return MarkOf(item) != Mark::NotCounted; });
    HoldNames(change, count.warehouse, counted);
    const auto other = change.First(
        "select kcpd_rq, kcpd_ygmc from s_kcpd where kcpd_ckbh = $1 and kcpd_zt = $2 and kcpd_rq <> $3 limit 1",
        count.warehouse.code, int(Sheet), count.sheet);
    if (other) return other;
    LogChangedSheet(change, count.warehouse.code, count.sheet, count.goods);
    // After the check above, only the sheet with the time count.sheet can be left here. The new
    // rows get the current time, so whoever saves again has to come with that one.
    change.Execute("delete from s_kcpd where kcpd_ckbh = $1 and kcpd_zt = $2", count.warehouse.code, int(Sheet));
    Record(change, count, count.goods, Sheet, login_);
    change.Commit();
    return {};
}

void Stocktaking::RemoveSheet(qint64 sheet)
{
    Transaction change(db_);
    const auto row = change.First("select kcpd_ckbh, kcpd_rq from s_kcpd where id = $1", sheet);
    // An empty list of goods logs each count on the sheet as taken away.
    if (row) LogChangedSheet(change, row->Text("kcpd_ckbh"), row->Text("kcpd_rq"), {});
    // The state is tested here as well, so the id of a posted count deletes nothing.
    change.Execute("delete from s_kcpd where kcpd_zt = $2 and " + ofCount, sheet, int(Sheet));
    change.Commit();
}

// Posts what differs and returns the goods that have to be counted again, because their stock or
// unit changed since the count. The others are posted all the same, so an empty answer means that
// nothing is left to do.
std::vector<CountedGoods> Stocktaking::Post(const StockCount &count)
{
    const QString &warehouse = count.warehouse.code;
    std::vector<CountedGoods> differing, posted, moved;
    StockBalances::Places places;
    for (const CountedGoods &item : count.goods) {
        const Mark mark = MarkOf(item);
        // Goods that were counted as expected need no correction. Outdated ones stay in, even if
        // the numbers agree, so that they are handed back below.
        if (mark == Mark::NotCounted || (mark == Mark::Counted && item.counted == item.stock)) continue;
        differing.push_back(item);
        places[{warehouse, item.goods.code}] = item.cost;
    }
    Transaction change(db_);
    LogChangedSheet(change, warehouse, count.sheet, count.goods);
    change.ExecuteLater("delete from s_kcpd where kcpd_ckbh = $1 and kcpd_rq = $2 and kcpd_zt = $3", warehouse,
                        count.sheet, int(Sheet));
    // A count without differences only ends the sheet: no document and no posted count is written.
    if (differing.empty()) {
        change.Commit();
        return {};
    }
    HoldNames(change, count.warehouse, differing);
    StockDocument surplus = Correction(change, StockDocumentType::Surplus, warehouse, login_);
    StockDocument loss = Correction(change, StockDocumentType::Loss, warehouse, login_);
    // The rows are locked from here on, so the comparison below holds until the commit.
    StockBalances stock(change, places);
    const auto units = UnitsOf(change, differing);
    for (const CountedGoods &item : differing) {
        const StockPlace place{warehouse, item.goods.code};
        // Each place was given a cost, so a missing row has been made and Find gives no null. This
        // is a copy, taken before Set changes the balance.
        const StockBalance now = *stock.Find(place);
        const QString &unit = units.at(item.goods.id);
        // If 8 of 10 were counted and one piece has been sold since, the stock is 9 and the count
        // proves nothing any more. A new unit makes the counted number mean something else. The
        // item goes back without its count, but with the current unit, cost and stock.
        if (item.isOutdated || now.quantity != item.stock || unit != item.unit) {
            CountedGoods again = item.Uncounted();
            again.unit = unit;
            again.cost = now.cost;
            again.stock = now.quantity;
            moved.push_back(again);
            continue;
        }
        // Only the quantity is corrected; the average cost stays as it is.
        stock.Set(place, {item.counted, now.cost});
        // Equal quantities were left out above, so what isn't a surplus is a loss.
        AddLine(item.counted > item.stock ? surplus : loss, item);
        posted.push_back(item);
    }
    stock.Save();
    Store(change, surplus);
    Store(change, loss);
    // Only what was really posted is recorded; the goods handed back aren't part of this count.
    Record(change, count, posted, Posted, login_);
    change.Commit();
    return moved;
}
