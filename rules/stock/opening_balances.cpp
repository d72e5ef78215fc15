/*
 * Enters, changes and deletes the stock a warehouse starts with, keeping the stock row and its
 * one-line opening document in step. Each change is one transaction that holds the names first,
 * then takes a document number if it may need one, then locks the stock rows. Only after that does
 * it check that nothing has moved, so the answer still stands when it writes. StockBalances does
 * the locking and the quantities; the helpers above the class write the document and the log. An
 * error thrown on the way leaves the commit undone.
 */
#include "rules/stock/opening_balances.h"

#include "core/document_numbers.h"
#include "core/moment_text.h"
#include "core/quantities.h"
#include "rules/setup_row.h"
#include "rules/stock/stock_document.h"
#include "rules/stock/stock_log.h"

namespace {

const char *const tooLateToEnter = "该物料已经有过业务往来，不能再期建账了！";
const char *const tooLateToRemove = "该物料已经有过业务往来，不能删除！";
// It starts at "from" so that the same condition can follow a select list or the word delete; $1
// is the warehouse and $2 the goods.
const QString openingLine = " from s_djmx where djmx_ckbh = $1 and djmx_spbh = $2 and djmx_lx = 0";
// An empty bkkd_jzdbh marks the bills that are still open. The parameters are numbered as in
// openingLine, so that this can be joined to other queries on the same place.
const QString onBills =
    "select 1 from c_bkkdwl join c_bkkd on bkkd_bh = bkkdwl_bh where bkkd_jzdbh = '' and bkkdwl_ckbh = $1 "
    "and bkkdwl_wlbh = $2";

// What open bills use has left the stock too, though no document says so yet.
void RefuseMoved(Sql &sql, const StockPlace &place, const QString &refusal)
{
    // Lines of type 0 are the opening balance itself and don't count as a movement. One row from
    // either half is enough to refuse.
    const QString onDocuments = "select 1 from s_djmx where djmx_ckbh = $1 and djmx_spbh = $2 and djmx_lx <> 0";
    if (sql.First(onDocuments + " union all " + onBills + " limit 1", place.warehouse, place.goods))
        throw Error(refusal);
}

QString TakeNumber(Transaction &change) { return DocumentNumbers(change).TakeStockDocNo(int(StockSeries::In)); }

void AddDocument(Transaction &change, const QString &number, const QString &warehouse, const DocumentLine &line,
                 const LoginState &login)
{
    // The place was empty before, so the balance after this line is simply the quantity and price
    // entered.
    SaveStockDocuments(change, {{
                                   .number = number,
                                   .type = StockDocumentType::Opening,
                                   .date = MinuteText(),
                                   .count = line.quantity,
                                   .warehouse = warehouse,
                                   .operatorName = login.OperatorName,
                                   .note = "期初建账",
                                   .lines = {StockDocumentLine::Of(line, warehouse, {line.quantity, line.price})},
                               }});
}

// Rewrites the opening document in place, so that it keeps its number and date.
void ChangeDocument(Transaction &change, const QString &number, const QString &warehouse, const DocumentLine &line)
{
    change.Execute("update s_djxx set djxx_rkckbh = $2, djxx_sl = $3 where djxx_bh = $1", number, warehouse,
                   line.quantity);
    // The number alone finds the line, because an opening document has just one. Price and cost
    // are the same value here, and so are the two quantities filled from $4.
    change.Execute(
        "update s_djmx set djmx_ckbh = $2, djmx_dj = $3, djmx_cb = $3, djmx_zsl = $4, djmx_dqsl = $4, djmx_zje = $5, "
        "djmx_jbdw = $6, djmx_jbdwsl = $7, djmx_ddw = $8, djmx_ddwsl = $9, djmx_xdw = $10, djmx_xdwsl = $11 "
        "where djmx_bh = $1",
        number, warehouse, line.price, line.quantity, line.amount, line.unit, line.baseQuantity, line.bigUnit,
        line.bigQuantity, line.smallUnit, line.smallQuantity);
}

// Called before the number and the stock rows are taken; keep that order in new operations too, or
// two stations could wait for each other.
void HoldNames(Transaction &change, const std::vector<SeenRow> &warehouses, const SeenRow &goods)
{
    HoldSeen(change, "s_ckxx", warehouses, "仓库");
    HoldSeen(change, "s_spxx", {goods}, "物料");
}

// What is missing later is counted from here. Without a balance now it was deleted.
void Log(Transaction &change, const StockPlace &place, const StockBalance &before, const QString &newWarehouse,
         const std::optional<StockBalance> &now)
{
    // One query fetches the goods name and both warehouse names. When the warehouse stays the
    // same, before and now are equal.
    const Row names = *change.First("select spxx_mc, (select ckxx_mc from s_ckxx where ckxx_bh = $2) as before, "
                                    "(select ckxx_mc from s_ckxx where ckxx_bh = $3) as now "
                                    "from s_spxx where spxx_bh = $1",
                                    place.goods, place.warehouse, newWarehouse);
    const QString warehouse = names.Trimmed("before");
    // For a deletion the new quantity and cost are left empty, while the warehouse is given as
    // unchanged.
    LogChange(change, "期初建账", "仓库：" + warehouse + "，物料：" + names.Trimmed("spxx_mc"),
              {{"存放仓库", warehouse, names.Trimmed("now")},
               {"库存数量", before.quantity.Shortest(), now ? now->quantity.Shortest() : QString()},
               {"成本单价", before.cost, now ? std::optional(now->cost) : std::nullopt}},
              stockModule);
}

} // namespace

std::optional<DocumentLine> OpeningBalances::Entered(const StockPlace &place) const
{
    // Looks for a line of type 0. A stock row that came from other documents has none, and then
    // the result is empty.
    const auto row = db_.First("select " + storedLineColumns + openingLine, place.warehouse, place.goods);
    return row ? std::optional(DocumentLine::From(*row)) : std::nullopt;
}

// This and the next are early answers for the user, taken without a lock. Change and Remove repeat
// the check once they hold the stock row.
void OpeningBalances::MustBeChangeable(const StockPlace &place) const { RefuseMoved(db_, place, tooLateToEnter); }

void OpeningBalances::MustBeRemovable(const StockPlace &place) const { RefuseMoved(db_, place, tooLateToRemove); }

// Goods that only passed through have lines but no stock row: they may still get their opening balance.
void OpeningBalances::Add(const SeenRow &warehouse, const DocumentLine &line)
{
    const StockPlace place{warehouse.code, line.goods.code};
    Transaction change(db_);
    HoldNames(change, {warehouse}, line.goods);
    const QString number = TakeNumber(change);
    // Makes the stock row with the entered price as its cost if there is none, and locks it either
    // way.
    StockBalances stock(change, {{place, line.price}});
    // A row that isn't new stood there before, so the goods already have a balance. Open bills are
    // asked about separately, and RefuseMoved isn't used, because it would also refuse goods whose
    // documents left no stock row.
    if (!stock.IsNew(place) || change.First(onBills, place.warehouse, place.goods)) throw Error(tooLateToEnter);
    stock.Set(place, {line.quantity, line.price});
    stock.Save();
    AddDocument(change, number, warehouse.code, line, login_);
    change.Commit();
}

void OpeningBalances::Change(const SeenRow &oldWarehouse, const SeenRow &warehouse, const DocumentLine &line)
{
    // Both places are needed even if the warehouse stays the same; then they are equal and the
    // branch below is skipped.
    const StockPlace oldPlace{oldWarehouse.code, line.goods.code}, place{warehouse.code, line.goods.code};
    Transaction change(db_);
    HoldNames(change, {oldWarehouse, warehouse}, line.goods);
    const QString newNumber = TakeNumber(change); // numbers are always locked before the stock
    // Giving a cost for both places guarantees that both are held afterwards, so Find below can't
    // return null.
    StockBalances stock(change, {{oldPlace, line.price}, {place, line.price}});
    RefuseMoved(change, oldPlace, tooLateToEnter);
    // Copied, because removing the old place or setting the new one would destroy or overwrite
    // what the log needs.
    const StockBalance before = *stock.Find(oldPlace), now{line.quantity, line.price};
    // Moving to another warehouse is like a new entry there: its row must have been made just now
    // and nothing may have moved. The old row is deleted at once, not by Save.
    if (!SameCode(oldWarehouse.code, warehouse.code)) {
        if (!stock.IsNew(place)) throw Error(tooLateToEnter);
        RefuseMoved(change, place, tooLateToEnter);
        stock.Remove(oldPlace);
    }
    // In the same warehouse this records the difference: 10 corrected to 12 adds 2. After a move
    // the new row starts from nothing and gets the whole quantity.
    stock.Set(place, now);
    stock.Save();
    Log(change, oldPlace, before, warehouse.code, now);

    // The line still has the old warehouse at this point, so it must be looked up by the old
    // place. If the stock row had no opening document, one is added under the number taken above;
    // otherwise that number isn't used.
    const QString number = change.Value("select djmx_bh" + openingLine, oldPlace.warehouse, oldPlace.goods);
    if (number.isEmpty()) AddDocument(change, newNumber, warehouse.code, line, login_);
    else ChangeDocument(change, number, warehouse.code, line);
    change.Commit();
}

void OpeningBalances::Remove(const SeenRow &warehouse, const SeenRow &goods)
{
    const StockPlace place{warehouse.code, goods.code};
    Transaction change(db_);
    HoldNames(change, {warehouse}, goods);
    // The zero cost just makes sure that a row is held, so that Find has something to return.
    StockBalances stock(change, {{place, Money{}}});
    RefuseMoved(change, place, tooLateToRemove);
    // Must come before the removal, which erases the entry Find points to.
    Log(change, place, *stock.Find(place), place.warehouse, {});
    stock.Remove(place);
    // One statement deletes the line and, by the number it returns, the document. Without an
    // opening line nothing is returned and no document is deleted.
    change.Execute("with gone as (delete" + openingLine +
                       " returning djmx_bh) delete from s_djxx using gone where djxx_bh = djmx_bh",
                   place.warehouse, place.goods);
    change.Commit();
}
