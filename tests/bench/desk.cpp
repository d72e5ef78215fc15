/*
 * Finds tables for the front desk benches, picks a member on a settlement screen and counts what
 * was settled.
 */
#include "tests/bench/desk.h"

#include "screens/settlement/tfsettlement_selectmember.h"

namespace {

// The open bill is asked for in the join and not in the where clause, so that a table without one
// stays in the list.
std::vector<TableChoice> TablesIn(Database &db, TableState state)
{
    std::vector<TableChoice> tables;
    for (const Row &row : db.Query(
             "select ctxx_bh, ctxx_mc, bkkd_bh from c_ctxx left join c_bkkd on bkkd_ctbh = ctxx_bh and bkkd_sfzd = 1 "
             "where ctxx_bh like 'T%' and ctxx_ctzt = $1 order by c_ctxx.id",
             int(state)))
        tables.push_back({row.Text("ctxx_bh"), row.Text("ctxx_mc"), row.Text("bkkd_bh"), state});
    return tables;
}

} // namespace

std::vector<TableChoice> TakenTables(Database &db) { return TablesIn(db, TableState::Occupied); }

std::vector<TableChoice> FreeTables(Database &db) { return TablesIn(db, TableState::Free); }

// The dialog's keys are arranged before the click that opens it. With n = 0 the card is 1000001.
void ChooseMember(QWidget &screen, const QString &button, int n)
{
    WhenShown<TFsettlement_selectmember>([n](QWidget &dialog) {
        Keys(dialog, QString::number(1000001 + n) + '\n');
        Press(dialog, Qt::Key_F5);
    });
    Click(screen, button);
}

// A settlement counts only when both its points and its discount are above 0.
int SettlementsOfMembersSince(Database &db, const QString &id)
{
    return db.Value("select count(*) from c_bkjz where id > $1 and bkjz_hybcjf > 0 and bkjz_zkyhje > 0", id).toInt();
}
