/*
 * Keeps the list of tables: proposes codes, adds tables singly or in batches, changes and removes
 * them. New tables pass through one Insert, which checks the codes and draws the short numbers,
 * after the caller has locked c_ctxx against other writers. Removal holds the row first and then
 * checks that the table is free and has neither bills nor bookings to come. The checks throw an
 * Error with the text for the operator, and as the commit comes last, nothing is kept then.
 */
#include "rules/tables/table_setup.h"

#include "core/document_numbers.h"
#include "core/insert_rows.h"
#include "core/pinyin.h"
#include "rules/bookings/bookings.h"
#include "rules/setup_row.h"
#include "rules/tables/table_state.h"

#include <set>

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from c_bkkd where bkkd_ctbh = $1 limit 1", code).empty())
        throw Error("该餐台已经发生过业务，不允许删除！");
    // Of several bookings the earliest is named in the message.
    const auto booked = sql.First("select * from c_ydxx where ydxx_ctbh = $1 and " + Bookings::AreStillToCome() +
                                      " order by ydxx_ydsj, id limit 1",
                                  code);
    if (!booked) return;
    const Money deposit = booked->Amount("ydxx_ydyj");
    throw Error("该餐台还有未到店的预订，不允许删除！<br>客户[" + booked->Trimmed("ydxx_khmc") + "]，预抵时间" +
                booked->Text("ydxx_ydsj") + (deposit == Money{} ? "。" : "，<br>押金" + deposit.Text() + "元。"));
}

// Without an id whichever has the code.
const QString seenTable = "select * from c_ctxx where (id = $1 or ($1 = 0 and ctxx_bh = $2))";

// The reference lives as long as the optional: Remove uses it within the same expression, ReadFree
// copies the row.
const Row &Existing(const std::optional<Row> &table)
{
    if (!table) throw Error("该餐台已被其他操作员删除！");
    return *table;
}

// The mnemonic is made from the name here, so renaming a table renews it too.
ColumnValues Values(const DiningTable &table)
{
    return {
        {"ctxx_mc", table.name},
        {"ctxx_jm", MakeMnemonicCode(table.name)},
        {"ctxx_ctlxbh", table.type, "c_ctlx", "餐台类型"},
        {"ctxx_ctqybh", table.area, "c_ctqy", "餐台区域"},
        {"ctxx_rnrs", table.seats},
    };
}

// Short numbers are counted on from the highest one: nobody else may add tables meanwhile.
void Insert(Transaction &change, const QStringList &codes, const QStringList &names, const SeenRow &type,
            const SeenRow &area, int seats)
{
    HoldSeen(change, "c_ctlx", {type}, "餐台类型");
    HoldSeen(change, "c_ctqy", {area}, "餐台区域");
    // The whole list is checked before a row is written; the message names the first code that is
    // taken.
    const QString taken = change.Value(
        "select ctxx_bh from c_ctxx where ctxx_bh = any($1::citext[]) order by ctxx_bh limit 1", codes);
    if (!taken.isEmpty()) throw Error("餐台编号[" + taken + "]已经存在。请检查确认！");
    // If the next number is 012, three tables get 012, 013 and 014. Padding doesn't cut, so 1000
    // keeps its four digits.
    const int firstShort = DocumentNumbers(change).MakeItemCode("c_ctxx", "ctxx_dbh").toInt();
    QJsonArray tables;
    for (qsizetype table = 0; table < codes.size(); ++table)
        tables << QJsonObject{{"ctxx_bh", codes[table]},
                              {"ctxx_mc", names[table]},
                              {"ctxx_jm", MakeMnemonicCode(names[table])},
                              {"ctxx_dbh", QString::number(firstShort + table).rightJustified(3, '0')},
                              {"ctxx_ctlxbh", type.code},
                              {"ctxx_ctqybh", area.code},
                              {"ctxx_rnrs", seats}};
    InsertRows(change, "c_ctxx", tables);
}

// This mode also conflicts with itself and with ordinary writes, while plain reads go on. It lasts
// until the transaction ends, so it must come before codes are drawn or checked: two stations
// could otherwise arrive at the same number.
void KeepOthersFromAdding(Transaction &change) { change.Execute("lock table c_ctxx in share row exclusive mode"); }

QString Insert(Transaction &change, const DiningTable &table)
{
    KeepOthersFromAdding(change);
    const bool isDrawn = table.row.code.isEmpty();
    // Drawn under the lock, so nobody can add a table with this code before the commit.
    const QString code = isDrawn ? DocumentNumbers(change).MakeDocNo("c_ctxx", "ctxx_bh") : table.row.code;
    Insert(change, {code}, {table.name}, table.type, table.area, table.seats);
    if (isDrawn) // a deleted table with this code may have bookings that can be changed or restored
        change.Execute("update c_ydxx set ydxx_ctbh = '' where ydxx_zt <> 3 and ydxx_ctbh = $1", code);
    return code;
}

} // namespace

DiningTable DiningTable::From(const Row &row)
{
    return {SeenRow::From(row, "ctxx_bh"),
            row.Text("ctxx_mc"),
            {row.Text("ctxx_ctlxbh")},
            {row.Text("ctxx_ctqybh")},
            row.Int("ctxx_rnrs")};
}

QStringList TableBatch::Codes() const
{
    // With prefix "A", first 1, count 5, digits 3 and skipped "4,7" this gives A001, A002, A003
    // and A005. `count` is the length of the range before numbers are left out, so there may be
    // fewer codes; 7 lies outside and changes nothing.
    std::set<int> without;
    for (const QString &number : skipped.split(',', Qt::SkipEmptyParts)) without.insert(number.toInt());
    QStringList codes;
    for (int number = first; number < first + count; ++number)
        if (!without.contains(number)) codes << prefix + QString::number(number).rightJustified(digits, '0') + suffix;
    return codes;
}

Rows TableSetup::List() const
{
    // These are inner joins: a table whose type or area has no row doesn't appear here, though
    // TableMap still reads it.
    return db_.Query("select c_ctxx.*, ctlx_mc, ctqy_mc from c_ctxx join c_ctlx on ctlx_bh = ctxx_ctlxbh "
                     "join c_ctqy on ctqy_bh = ctxx_ctqybh where ctxx_mkbh = 0 and ctxx_xtnz = 0 "
                     "order by ctxx_ctqybh, ctxx_bh collate map_order");
}

// No lock is held, so another station may use the code before this one saves; Insert checks it
// again.
QString TableSetup::ProposeCode() const { return DocumentNumbers(db_).MakeDocNo("c_ctxx", "ctxx_bh"); }

bool TableSetup::IsCodeTaken(const QString &code) const
{
    return !db_.Query("select 1 from c_ctxx where ctxx_bh = $1", code).empty();
}

std::optional<QString> TableSetup::AreaOfNamesake(const QString &name, const QString &exceptCode) const
{
    // Nothing means that no other table has the name. The left join lets a namesake count even if
    // its area has no row.
    const auto table = db_.First("select ctqy_mc from c_ctxx left join c_ctqy on ctqy_bh = ctxx_ctqybh "
                                 "where ctxx_mc = $1 and ctxx_bh <> $2 order by c_ctxx.id limit 1",
                                 name, exceptCode);
    return table ? std::optional(table->Trimmed("ctqy_mc")) : std::nullopt;
}

QStringList TableSetup::Namesakes(const TableBatch &batch) const
{
    // A batch uses its codes as names, so they are compared with the stored names. Tables whose
    // own code is in the batch are left out here; Insert refuses those.
    return TextsOf(db_.Query("select ctxx_mc from c_ctxx where ctxx_mc = any($1::citext[]) "
                             "and ctxx_bh <> all($1::citext[]) order by id",
                             batch.Codes()),
                   "ctxx_mc");
}

QString TableSetup::Save(const DiningTable &table, const DiningTable &before)
{
    Transaction change(db_);
    QString code = table.row.code;
    // A new table needs the lock and the checks of Insert. For one that exists, both versions go
    // to SaveSetupRow.
    if (table.row.IsNew()) code = Insert(change, table);
    else SaveSetupRow(change, "c_ctxx", table.row, Values(table), Values(before));
    change.Commit();
    return code;
}

QString TableSetup::Add(const TableBatch &batch)
{
    const QStringList codes = batch.Codes();
    Transaction change(db_);
    KeepOthersFromAdding(change);
    Insert(change, codes, codes, batch.type, batch.area, batch.seats);
    change.Commit();
    // If all numbers were skipped, the list is empty and value(0) gives an empty text, where an
    // index would fail.
    return codes.value(0);
}

void TableSetup::Remove(const SeenRow &table)
{
    Transaction change(db_);
    // "for update" holds the row until the commit, so its state can't change between this check
    // and the removal.
    MustBeFree(Existing(change.First(seenTable + " for update", table.id, table.code)), "删除");
    RefuseUsed(change, table.code);
    RemoveSetupRow(change, "c_ctxx", table);
    change.Commit();
}

void TableSetup::MustBeFree(const Row &table, const QString &action)
{
    if (TableState(table.Int("ctxx_ctzt")) != TableState::Free)
        throw Error("餐台[" + table.Trimmed("ctxx_mc") + "]当前并不处于“可供”状态，不允许" + action + "！");
}

Row TableSetup::ReadFree(const SeenRow &table, const QString &action) const
{
    // Read without holding the row, so the answer can age; Remove therefore checks again for
    // itself.
    const Row row = Existing(db_.First(seenTable, table.id, table.code));
    MustBeFree(row, action);
    return row;
}

void TableSetup::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }
