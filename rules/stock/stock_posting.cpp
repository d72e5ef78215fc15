/*
 * Posts what the stock keeper entered, in one transaction. PostStockEntry first locks the delivery
 * that goods go back to, then the names, and only then builds documents: PostLines changes the
 * balances line by line, while PassThrough writes a receipt and an issue and leaves the balances
 * alone. Both take numbers and header fields from HeaderOf and lock the stock rows through
 * StockBalances. The documents are saved, linked and logged before the commit, so an error on the
 * way leaves nothing behind.
 */
#include "rules/stock/stock_posting.h"

#include "core/document_numbers.h"
#include "core/quantities.h"
#include "rules/setup_row.h"
#include "rules/stock/entry_doubts.h"
#include "rules/stock/refund.h"
#include "rules/stock/stock_balances.h"
#include "rules/stock/stock_document.h"
#include "rules/stock/stock_log.h"

namespace {

using Type = StockDocumentType;

bool IsTransfer(const StockEntry &entry) { return entry.type == Type::TransferOut; }

// By the name that it has now: a transfer is stored with it. One that is stopped can only be emptied, by transfers.
void HoldWarehouse(Transaction &change, Named &warehouse, bool isOnlyEmptied)
{
    // An id of 0 checks the code alone; with another id, a warehouse that was deleted and made
    // again under the same code isn't found. The key share lock keeps the row from being deleted
    // until the transaction ends, without stopping others who hold it in the same way.
    const auto now = change.First(
        "select ckxx_mc, ckxx_jy from s_ckxx where ckxx_bh = $1 and $2::bigint in (0, id) for key share",
        warehouse.code, warehouse.id);
    if (!now) throw Error("所选的仓库[" + warehouse.name + "]已被其他操作员删除，请重新选择！");
    warehouse.name = now->Text("ckxx_mc");
    if (now->Flag("ckxx_jy") && !isOnlyEmptied) throw Error("仓库[" + warehouse.name + "]已停止使用，请重新选择！");
}

void HoldNames(Transaction &change, StockEntry &entry)
{
    HoldWarehouse(change, entry.warehouse, IsTransfer(entry));
    if (IsTransfer(entry)) HoldWarehouse(change, entry.receiver, false);
    if (entry.counterpartyKind == Counterparty::Department)
        HoldSeen(change, "c_cpbm", {entry.counterparty}, "出品部门[" + entry.counterparty.name + "]");
    else if (entry.counterpartyKind != Counterparty::Nobody)
        HoldSeen(change, "s_wldw", {entry.counterparty}, "往来单位[" + entry.counterparty.name + "]");
    if (entry.issuedTo) HoldSeen(change, "c_cpbm", {*entry.issuedTo}, "出品部门[" + entry.issuedTo->name + "]");
    HoldGoods(change, entry.lines);
}

StockDocument HeaderOf(Transaction &change, const StockEntry &entry, const LoginState &login)
{
    // A transfer counts as paid in full, so nothing stays open on it. The count is that of the
    // entered lines: a transfer of 3 goods says 3, although 6 lines are stored. HoldNames must
    // have run, as a transfer takes the warehouse names from the entry.
    const Money amount = AmountOf(entry.lines);
    return {
        .number = DocumentNumbers(change).TakeStockDocNo(int(Type::Of(entry.type).series)),
        .type = entry.type,
        .date = entry.date,
        .partner = entry.counterparty.code,
        .partnerName = entry.counterparty.name,
        .payable = amount,
        .paid = IsTransfer(entry) ? amount : entry.paid,
        .count = Quantity::Whole(qint64(entry.lines.size())),
        .warehouse = IsTransfer(entry) ? entry.receiver.name : entry.warehouse.code,
        .issuingWarehouse = IsTransfer(entry) ? entry.warehouse.name : QString(),
        .handler = entry.handler,
        .operatorName = login.OperatorName,
        .note = entry.remark,
        .source = entry.source,
    };
}

// Whose goods go back to the partner who brought them.
struct Delivery {
    LaterRows held, refund;
};

// Who returns the same goods at another station waits here, and then sees these.
std::optional<Delivery> HoldDelivery(Transaction &change, const StockEntry &entry)
{
    if (!Type::Of(entry.type).IsReturn() || entry.source == 0) return {};
    const LaterRows held = change.QueryLater("select id from s_djxx where id = $1 and djxx_ywdwbh = $2 for update",
                                             entry.source, entry.counterparty.code);
    return Delivery{held, Refund::Ask(change, entry.source)};
}

// What isn't refunded for them comes off what is owed for their delivery, and then off its discount.
void SetOff(Transaction &change, const Delivery &delivery, StockDocument &back)
{
    // No row means that the source isn't a document of this partner, so there is nothing to set
    // off against.
    if (delivery.held->empty()) return;
    const Refund refund = Refund::From(*delivery.refund);
    // For goods worth 100 with 30 refunded, 70 is kept. If the delivery can take 50 of it, setOff
    // is 50 and the discount gets at most the other 20. Refunding more than the goods are worth
    // gives 0 for both, not a negative amount.
    const Money kept = std::max(back.payable - back.paid, Money{});
    back.setOff = std::min(kept, refund.SetOff(back.payable));
    back.discount = std::min(kept - back.setOff, refund.Forgone(back.payable));
    if (back.setOff != Money{})
        change.ExecuteLater("update s_djxx set djxx_cdje = djxx_cdje + $2 where id = $1", back.source, back.setOff);
}

// A missing row is made at the price of the first line that needs it; goods that only pass through need none.
StockBalances::Places PlacesOf(const StockEntry &entry)
{
    StockBalances::Places places;
    for (const DocumentLine &line : entry.lines) {
        // try_emplace leaves an entry that is there already: with the same goods at 10 and then at
        // 12, the price stays 10.
        places.try_emplace({entry.warehouse.code, line.goods.code},
                           entry.issuedTo ? std::nullopt : std::optional(line.price));
        if (IsTransfer(entry)) places.try_emplace({entry.receiver.code, line.goods.code}, line.price);
    }
    return places;
}

StockDocumentLine Post(StockBalances &stock, const DocumentLine &line, const QString &warehouse, Type::Code type)
{
    const StockPlace place{warehouse, line.goods.code};
    // Returned goods come in at cost, not at the price on the line. 3 pieces sold at 15 with a
    // stock cost of 8 add 24 to the stock, while the stored line keeps its 45. Without a stock
    // cost the current average is used. Find gives no null here, because PlacesOf has named a
    // price for each place and a missing row was made with it.
    Money amount = line.amount;
    if (Type::Of(type).BringsBack())
        amount = (line.stockCost == Money{} ? stock.Find(place)->cost : line.stockCost)
                     .Times(line.quantity); // whatever it was sold at
    const StockBalance after = Type::Of(type).comesIn ? stock.Receive(place, line.quantity, amount)
                                                      : stock.Issue(place, line.quantity);
    StockDocumentLine stored = StockDocumentLine::Of(line, warehouse, after);
    stored.type = type;
    return stored;
}

// Some goods are never handed out beyond stock. Sales may be entered before the delivery.
void RefuseShortage(Transaction &change, const StockEntry &entry, const StockBalances &stock)
{
    // Sale, Consumption and Loss are among the types that leave here unchecked.
    if (entry.type != Type::PurchaseReturn && entry.type != Type::Issue && !IsTransfer(entry)) return;
    Quantities needed;
    QStringList codes;
    // The lines are added up by goods first: 3 and 4 pieces each fit into a stock of 6, but
    // together they don't.
    for (const DocumentLine &line : entry.lines) {
        needed[line.goods.code] += line.quantity;
        codes << line.goods.code;
    }
    for (const Row &goods :
         change.Query("select spxx_bh, spxx_mc from s_spxx where spxx_bh = any($1::citext[]) and spxx_fkcck <> 0 "
                      "order by spxx_bh",
                      codes))
        if (needed[goods.Text("spxx_bh")] > stock.Find({entry.warehouse.code, goods.Text("spxx_bh")})->quantity)
            throw Error("物料[" + goods.Text("spxx_mc") + "]在仓库[" + entry.warehouse.name +
                        "]中的库存不足，不允许出库！");
}

std::vector<StockDocument> PostLines(Transaction &change, const StockEntry &entry,
                                     const std::optional<Delivery> &delivery, const LoginState &login)
{
    // The header comes first, since SetOff works on its payable and paid amounts.
    StockDocument document = HeaderOf(change, entry, login);
    if (delivery) SetOff(change, *delivery, document);
    StockBalances stock(change, PlacesOf(entry));
    // This must precede the posting below, which lowers the balances that it compares with.
    RefuseShortage(change, entry, stock);
    for (const DocumentLine &line : entry.lines) {
        // Each line stores the balance right after it: from a stock of 10, issues of 3 and 2 leave
        // 7 and then 5. For a transfer the outgoing line comes first and the incoming one follows
        // with its own type.
        document.lines.push_back(Post(stock, line, entry.warehouse.code, entry.type));
        if (IsTransfer(entry)) document.lines.push_back(Post(stock, line, entry.receiver.code, Type::TransferIn));
    }
    stock.Save();
    return {document};
}

// The goods come in and go out again: two documents, and the stock stays as it is.
std::vector<StockDocument> PassThrough(Transaction &change, const StockEntry &entry, const LoginState &login)
{
    // The copy differs in what the issue's header needs. It is paid in full, so the department
    // owes nothing.
    StockEntry onwards = entry;
    onwards.type = Type::Issue;
    onwards.counterparty = *entry.issuedTo;
    onwards.paid = AmountOf(entry.lines);
    onwards.remark = "入库时直接领料；" + entry.remark;
    onwards.source = 0;

    StockDocument receipt = HeaderOf(change, entry, login);
    StockDocument issue = HeaderOf(change, onwards, login);
    // This locks the rows so that the balances shown on both documents hold until the commit.
    // There is no Save, as nothing changes.
    const StockBalances stock(change, PlacesOf(entry));
    for (const DocumentLine &line : entry.lines) {
        const StockBalance *found = stock.Find({entry.warehouse.code, line.goods.code});
        // With 5 in stock and 10 delivered, the receipt says 15 and the issue 5 again. Goods new
        // to this warehouse start from 0 at the line's price.
        const StockBalance before = found ? *found : StockBalance{.cost = line.price};
        receipt.lines.push_back(
            StockDocumentLine::Of(line, entry.warehouse.code, {before.quantity + line.quantity, before.cost}));
        issue.lines.push_back(StockDocumentLine::Of(line, entry.warehouse.code, before));
    }
    return {receipt, issue};
}

// Date and prices are typed: under an earlier date, today's lists don't show the document.
void Log(Transaction &change, const StockEntry &entry, const QString &number)
{
    // The index is the value of StockSeries, so the order here must follow that enum.
    static const char *const kinds[] = {"保存入库单", "保存出库单", "保存调拨单"}; // by series
    const QString kind = kinds[int(Type::Of(entry.type).series)];
    QStringList goods;
    for (const DocumentLine &line : entry.lines) goods << line.name + "×" + line.quantity.Shortest() + line.unit;
    WriteStockLog(change, kind,
                  kind + "：[" + number + "]，商品数量：" + QString::number(entry.lines.size()) + ",总金额：" +
                      AmountOf(entry.lines).Shortest() + "，" + Type::Of(entry.type).FormCaption() + "，操作日期：" +
                      entry.date + "，仓库：" + entry.warehouse.name + "，物料：" + goods.join("、"));
}

} // namespace

QString PostStockEntry(Database &db, StockEntry entry, const LoginState &login)
{
    Transaction change(db);
    // The delivery is locked before EntryDoubts gets the transaction, so that a return waiting for
    // another one is judged after that one is stored.
    const std::optional<Delivery> delivery = HoldDelivery(change, entry);
    std::optional<EntryDoubts> doubts;
    if (!entry.isMeant) doubts.emplace(change, entry);
    HoldNames(change, entry);
    // The question waits until the names are held, so a deleted warehouse is reported before
    // anything is asked. Throwing here skips the commit; the same entry with isMeant set passes.
    if (const QString question = doubts ? doubts->Question() : QString(); !question.isEmpty())
        throw UnlikelyEntry(question);
    const std::vector<StockDocument> documents = entry.issuedTo ? PassThrough(change, entry, login)
                                                                : PostLines(change, entry, delivery, login);
    SaveStockDocuments(change, documents);
    // The receipt has no id until it is inserted, so the issue gets it afterwards, by way of the
    // two numbers. This has to follow SaveStockDocuments.
    if (entry.issuedTo)
        change.ExecuteLater("update s_djxx set djxx_ydid = (select id from s_djxx where djxx_bh = $1) "
                            "where djxx_bh = $2",
                            documents.front().number, documents.back().number);
    Log(change, entry, documents.front().number);
    change.Commit();
    return documents.front().number;
}
