/*
 * Turns four query results into the tiles of the table map. Ask puts the questions, and Read
 * builds the areas, then the tables, then the bills by table, and finally joins the bills to their
 * tiles. The views are computed from these lists without another query, so they agree with each
 * other until the next Read or TakeOver. Codes of tables are put into capitals on both sides,
 * since bills find their table by an exact key.
 */
#include "rules/tables/table_map.h"

#include "core/quantities.h"
#include "rules/bookings/due_bookings.h"
#include "rules/tables/open_bills.h"
#include "rules/tables/table_types.h"

#include <QCollator>

#include <algorithm>

namespace {

constexpr int locked = 5; // the one stored state that TableState lacks

// A table is reserved while a booking is due, whatever its row says. A locked one counts as occupied.
TableState ShownState(int stored, bool bookingDue)
{
    if (IsOpenable(TableState(stored))) return bookingDue ? TableState::Reserved : TableState::Free;
    if (stored == locked) return TableState::Occupied;
    // What is left passes through from 1 to 4; a number outside that, such as 7 or −1, shows as
    // disabled.
    return stored > 0 && stored < locked ? TableState(stored) : TableState::Disabled;
}

// Only the letters that the database takes for the same: it wouldn't find the table "ａ1" as "Ａ1".
QString Capitals(QString text)
{
    for (QChar &letter : text)
        if (letter >= u'a' && letter <= u'z') letter = letter.toUpper();
    return text;
}

// "A10" comes after "A9".
bool Before(const TTableInfo &a, const TTableInfo &b)
{
    // Sorting calls this for many pairs, so the collator is built once, and per thread because a
    // map may be loaded on another thread than the one that shows it.
    thread_local const QCollator byNumbers = [] {
        QCollator collator{QLocale(QLocale::Chinese)};
        collator.setNumericMode(true);
        return collator;
    }();
    return a.area != b.area ? a.area < b.area : byNumbers.compare(a.code, b.code) < 0;
}

} // namespace

// Copies the lists alone: the connection and the login state are references, and this map keeps
// its own.
void TableMap::TakeOver(const TableMap &loaded)
{
    areas_ = loaded.areas_;
    tables_ = loaded.tables_;
    bills_ = loaded.bills_;
}

void TableMap::Load() { Read(Ask()); }

TableMap::Asked TableMap::Ask() const
{
    // Tables are asked for in all areas, because Find also looks beyond the areas of the point;
    // ReadTables marks those that belong on the map. Bills come sorted by table and sequence,
    // which BillsOf needs to number the next one.
    return {
        .dueBookings = db_.QueryLater(DueBookings::question),
        .areas = db_.QueryLater("select ctqy_bh, ctqy_mc from c_ctqy where ctqy_mkbh = 0 "
                                "and coalesce(ctqy_xtnz, 0) <> 1 and ctqy_bh = any($1::citext[]) order by ctqy_bh",
                                login_.PointAreaList),
        .tables = db_.QueryLater("select c_ctxx.*, ctqy_mc, ctlx_zdxfje, ctlx_zdxflx from c_ctxx "
                                 "left join c_ctqy on ctqy_bh = ctxx_ctqybh "
                                 "left join c_ctlx on ctlx_bh = ctxx_ctlxbh where ctxx_mkbh = 0"),
        .bills = db_.QueryLater("select c_bkkd.*, (select sum(bkkdmx_cpzje) from c_bkkdmx "
                                "where bkkdmx_bh = bkkd_bh) as amount from c_bkkd where bkkd_sfzd = 1 "
                                "order by bkkd_ctbh, bkkd_zctxlh"),
    };
}

void TableMap::Read(const Asked &asked)
{
    const DueBookings due(*asked.dueBookings);
    areas_.clear();
    for (const Row &row : *asked.areas) areas_.push_back({row.Trimmed("ctqy_bh"), row.Trimmed("ctqy_mc")});
    ReadTables(*asked.tables, [&](const QString &table) { return !due.FindDueReservation(table).isEmpty(); });
    ReadBills(*asked.bills);

    // ReadTables has just made the tiles anew, so the counters start at 0. A shared table with
    // bills of 80 and 120, one of them linked, gets openBills 2, linkedBills 1 and amount 200, but
    // no details of a single bill. Another table takes over the details of its bill; had it
    // several, the last would show, with the sum of them all.
    for (Table &table : tables_) {
        TTableInfo &tile = table.tile;
        Money amount;
        for (const Bill &bill : BillsAt(tile.code)) {
            amount += bill.amount;
            if (tile.shared) {
                ++tile.openBills;
                tile.linkedBills += bill.linked;
            } else {
                PutBill(tile, bill);
            }
        }
        tile.amount = amount;
    }
}

void TableMap::ReadTables(const Rows &rows, const std::function<bool(const QString &)> &bookingDue)
{
    tables_.clear();
    for (const Row &row : rows) {
        const auto text = [&](const char *column) { return Capitals(row.Trimmed(column)); };
        const QString code = text("ctxx_bh"), area = text("ctxx_ctqybh");
        // A table that fails this is still kept in tables_: Tables and LinkedBills pass over it,
        // Find doesn't.
        const bool onMap = !row.Flag("ctxx_xtnz") && login_.PointAreaList.contains(area, Qt::CaseInsensitive);
        tables_.push_back({{.area = area,
                            .areaName = text("ctqy_mc"),
                            .code = code,
                            .name = text("ctxx_mc"),
                            .shared = row.Flag("ctxx_sfpt"),
                            .state = ShownState(row.Int("ctxx_ctzt"), bookingDue(code)),
                            .seats = row.Int("ctxx_rnrs"),
                            .minimum = row.Amount("ctlx_zdxfje"),
                            .minimumBasis = MinimumBasis(row)},
                           onMap,
                           text("ctxx_jm")});
    }
    // The views and the first match in Find follow this order.
    std::stable_sort(tables_.begin(), tables_.end(),
                     [](const Table &a, const Table &b) { return Before(a.tile, b.tile); });
}

void TableMap::ReadBills(const Rows &rows)
{
    bills_.clear();
    for (const Row &row : rows) {
        const auto text = [&](const char *column) { return row.Trimmed(column); };
        const QString mark = text("bkkd_sfbd");
        // Bills are appended as they arrive, so the order by sequence from Ask survives within a
        // table. An empty mark counts as alone, like "*"; a master is linked just as a member is.
        bills_[Capitals(text("bkkd_ctbh"))].push_back({.displayName = Capitals(text("bkkd_zctmc")),
                                                       .sequence = row.Int("bkkd_zctxlh"),
                                                       .guests = row.Int("bkkd_bkrs"),
                                                       .amount = row.Amount("amount"),
                                                       .openedAt = text("bkkd_jdsj"),
                                                       .note = text("bkkd_bz"),
                                                       .number = text("bkkd_bh"),
                                                       .masterBill = text("bkkd_zdbh"),
                                                       .linked = !mark.isEmpty() && mark != GroupMark::Alone});
    }
}

// The reference points into bills_ or to the shared empty list; don't hold it across ReadBills or
// TakeOver.
const std::vector<TableMap::Bill> &TableMap::BillsAt(const QString &table) const
{
    static const std::vector<Bill> none;
    const auto found = bills_.find(table);
    return found == bills_.end() ? none : found->second;
}

// Sets what depends on the bill and nothing else. BillsOf passes an empty bill to clear these
// fields, so a field added to one of the assignments there is cleared as well.
void TableMap::PutBill(TTableInfo &tile, const Bill &bill)
{
    tile.guests = bill.guests;
    tile.amount = bill.amount;
    tile.openedAt = bill.openedAt;
    tile.note = bill.note;
    tile.bill = bill.number;
    tile.masterBill = bill.masterBill;
    tile.linked = bill.linked;
}

TTableInfo TableMap::BillTile(const Table &table, const Bill &bill)
{
    TTableInfo tile = table.tile;
    PutBill(tile, bill);
    tile.name = bill.displayName;
    tile.state = TableState::Occupied;
    tile.shared = false; // it stands for one bill now
    return tile;
}

std::vector<TTableInfo> TableMap::Tables(StateFilter state, const QString &area) const
{
    std::vector<TTableInfo> tiles;
    // AllStates is an empty optional, which equals no state, so it needs its own test.
    for (const auto &[tile, onMap, mnemonic] : tables_)
        if (onMap && (state == AllStates || tile.state == state) && (area.isEmpty() || tile.area == area))
            tiles.push_back(tile);
    return tiles;
}

std::vector<TTableInfo> TableMap::LinkedBills() const
{
    std::vector<TTableInfo> tiles;
    for (const Table &table : tables_)
        for (const Bill &bill : BillsAt(table.tile.code))
            if (table.onMap && bill.linked) tiles.push_back(BillTile(table, bill));
    // The sort is stable, so within a group the bills stay in map order: A1 of group 7, A2 of
    // group 5 and A3 of group 7 come out as A2, A1, A3.
    std::stable_sort(tiles.begin(), tiles.end(),
                     [](const TTableInfo &a, const TTableInfo &b) { return a.masterBill < b.masterBill; });
    return tiles;
}

std::vector<TTableInfo> TableMap::BillsOf(const TTableInfo &sharedTable) const
{
    const auto table = std::find_if(tables_.begin(), tables_.end(),
                                    [&](const Table &one) { return one.tile.code == sharedTable.code; });
    const std::vector<Bill> &bills = BillsAt(sharedTable.code);
    // The tile passed in may be older than the lists: its table can be gone or have no bills by
    // now.
    if (table == tables_.end() || bills.empty()) return {};
    std::vector<TTableInfo> tiles;
    for (const Bill &bill : bills) tiles.push_back(BillTile(*table, bill));

    // The free place is named after the highest sequence, not the number of bills: after 1 and 3,
    // table A1 offers "A1+4". Gaps aren't filled, so a name in use can't come up again here.
    TTableInfo another = table->tile;
    PutBill(another, {});
    another.minimum = {};
    another.name = QString("%1+%2").arg(another.name).arg(bills.back().sequence + 1);
    another.state = TableState::Free;
    another.shared = false;
    tiles.push_back(another);
    return tiles;
}

std::optional<TTableInfo> TableMap::Find(const QString &text) const
{
    const QString wanted = text.trimmed();
    // Every text contains the empty one, so without this the first table would be found.
    if (wanted.isEmpty()) return {};
    // All codes are compared in full before any part is: "1" finds table 1 even if A1 stands
    // before it.
    for (const Table &table : tables_)
        if (SameCode(table.tile.code, wanted)) return table.tile;
    const auto fits = [&](const QString &field) { return field.contains(wanted, Qt::CaseInsensitive); };
    for (const auto &[tile, onMap, mnemonic] : tables_)
        if (fits(tile.code) || fits(mnemonic) || fits(tile.name)) return tile;
    return {};
}
