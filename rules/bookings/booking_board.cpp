/*
 * Builds a grid of tables and meal periods against days, showing where a table is occupied or
 * booked. The constructor makes one line for each pair of table and period and fills cells through
 * Put, occupied tables first, so a booking for the same cell replaces that mark. At reads a cell,
 * and MarkCancelled changes the grid without touching the database.
 */
#include "rules/bookings/booking_board.h"

namespace {

// The database compares period names as citext, without regard to case; the map has to match them
// the same way.
std::pair<QString, QString> Key(const QString &table, const QString &period)
{
    return {table.toUpper(), period.toUpper()};
}

} // namespace

Rows BookableTables(Sql &sql, const QString &tableType)
{
    return sql.Query(
        "select c_ctxx.id, ctxx_bh, ctxx_mc, ctxx_rnrs, ctxx_ctzt in (1, 5) as occupied, ctlx_bh, ctlx_mc, "
        "(select min(bkkd_jdsj) from c_bkkd where bkkd_ctbh = ctxx_bh and bkkd_sfzd = 1) as since from c_ctxx "
        "join c_ctlx on ctlx_bh = ctxx_ctlxbh where ctlx_xtnz = 0 and $1::citext in ('', ctlx_bh) "
        "order by ctxx_ctqybh, ctxx_bh collate map_order",
        tableType);
}

BookedTable BookedTableOf(const Row &table)
{
    return {table.Text("ctxx_bh"), table.Text("ctxx_mc"), table.Text("ctlx_mc"), table.Int("ctxx_rnrs"), table.Id()};
}

// Both ends count: the 1st to the 7th gives 6 + 1 = 7 days, and a last day before the first gives
// 0.
BookingBoard::BookingBoard(Sql &sql, const Question &question)
    : firstDay_(question.days.first), dayCount_(std::max(0, int(firstDay_.daysTo(question.days.last)) + 1))
{
    std::multimap<std::pair<QString, QString>, int> places; // two periods may have one name
    for (const Row &table : BookableTables(sql, question.tableType)) {
        for (const QString &period : question.periods) {
            const int line = int(lines_.size());
            lines_.push_back({BookedTableOf(table), period});
            places.emplace(Key(table.Text("ctxx_bh"), period), line);
            if (period == question.now.period && table.Flag("occupied"))
                Put(line, question.now.day, {State::Occupied, table.Text("since")});
        }
    }
    const ArrivalsOf shown(question.days);
    for (const Row &row : sql.QueryPeriod(
             "select id, ydxx_id, ydxx_ctbh, ydxx_ydsd, ydxx_ydsj, ydxx_khmc, ydxx_lxdh, ydxx_xfrs from c_ydxx "
             "where ydxx_zt = 0 and ydxx_ydsj between $1 and $2 and ydxx_ydsd = any($3::citext[]) order by id",
             shown.first, shown.last, question.periods)) {
        const QString arrival = row.Text("ydxx_ydsj");
        // A booking for a table that isn't shown finds no line and is left out; of several for one
        // cell the highest id stays.
        const auto [first, end] = places.equal_range(Key(row.Text("ydxx_ctbh"), row.Text("ydxx_ydsd")));
        for (auto place = first; place != end; ++place)
            Put(place->second, BookedDay(arrival),
                {State::Booked, arrival, SeenRow::From(row, "ydxx_id"), row.Trimmed("ydxx_khmc"),
                 row.Trimmed("ydxx_lxdh"), row.Int("ydxx_xfrs")});
    }
}

void BookingBoard::Put(int line, QDate day, const Cell &cell)
{
    if (day.isValid()) cells_[{line, int(firstDay_.daysTo(day))}] = cell;
}

BookingBoard::Cell BookingBoard::At(int line, int day) const
{
    const auto found = cells_.find({line, day});
    return found == cells_.end() ? Cell() : found->second;
}

void BookingBoard::MarkCancelled(const SeenRow &booking)
{
    // Goes on after a hit: periods with one name show a booking on more than one line.
    for (auto &[place, cell] : cells_)
        if (cell.booking == booking) cell = {State::JustCancelled};
}
