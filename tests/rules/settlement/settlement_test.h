/*
 * Writes bills, orders and discount plans straight into the database and takes them through
 * loading and committing, so that a test can say in a few lines what is on a table. Seat() comes
 * before Order() and Load(), since the orders refer to the bill by its number. Commit() turns a
 * refusal into its text, and Priced() puts all lines into one string to compare.
 */
#pragma once

#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_loader.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

// Bills at the tables of the demonstration restaurant, ready to be settled.
class SettlementTest : public DataModuleTest {
protected:
    // Without a master the bill stands alone. One that names itself as master leads its group, and
    // any other master makes it a member of that group.
    void Seat(const QString &bill, const QString &table, const QString &master = {})
    {
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_sfbd, bkkd_zdbh) "
                      "values ($1, $2, coalesce((select ctxx_mc from c_ctxx where ctxx_bh = $2), $2), 4, $3, $4, $5)",
                      bill, table, QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm"),
                      master.isEmpty() ? "*"
                      : master == bill ? "M"
                                       : "D",
                      master);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh = $1", table);
    }
    // Kinds: 0 normal, 1 return, 2 gift.
    void Order(const QString &bill, const QString &dish, const char *quantity, const char *price = "", int kind = 0)
    {
        // The dish has to exist in the menu, as its code and category are read from this row. Its
        // list price is used if the test gives none.
        const auto row = dm.db.First("select * from c_cpxx where cpxx_mc = $1", dish);
        const Money each = *price ? Money(price) : row->Amount("cpxx_bzdj");
        const Quantity count(quantity);
        // Price and discounted price start out equal. A return has no quantity left, and a gift
        // keeps its price but has an amount of zero.
        dm.db.Execute(
            "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpxlbh, bkkdmx_cpsl, bkkdmx_cphcsl, "
            "bkkdmx_cpdj, bkkdmx_cpdzdj, bkkdmx_cpzje, bkkdmx_cpywzt) values ($1, $2, $3, $4, $5, $6, $7, $7, $8, $9)",
            bill, row->Text("cpxx_bh"), dish, row->Text("cpxx_xlbh"), count, kind == 1 ? Quantity{} : count, each,
            kind == 2 ? Money{} : each.Times(count), kind);
    }
    // Giving from or with also switches on the condition that belongs to it.
    void Rule(const QString &plan, int kind, const QString &item, const char *rate, const char *from = "",
              const QString &with = {})
    {
        dm.db.Execute(
            "insert into c_yhfamx (yhfamx_fabh, yhfamx_yhlx, yhfamx_xmbh, yhfamx_dzbl, yhfamx_sftjje, yhfamx_tjje, "
            "yhfamx_sftjxm, yhfamx_tjxmbh) values ($1, $2, $3, $4, $5, $6, $7, $8)",
            plan, kind, item, rate, *from != '\0', *from ? from : "0", !with.isEmpty(), with);
    }
    void Plan(const QString &code, const char *rate)
    {
        dm.db.Execute("insert into c_yhfa (yhfa_bh, yhfa_mc, yhfa_zddzbl) values ($1, $1, $2)", code, rate);
    }
    QString Dish(const QString &name) { return Value("select cpxx_bh from c_cpxx where cpxx_mc = $1", name); }

    // Only for a bill that is still open, because the empty result for a settled one is not
    // checked here.
    Settlement Load(const QString &bill) { return *SettlementLoader(dm).Load(bill); }
    static void PayCash(Settlement &settlement, const char *amount)
    {
        settlement.Pay(Tender::Cash, {Money(amount), ""});
    }
    QString Commit(Settlement &settlement) // why it was refused
    {
        return RefusalOf([&] { SettlementCommit(dm).Commit(settlement); });
    }
};

// "name rate amount, …"
inline QString Priced(const Settlement &settlement)
{
    QStringList lines;
    for (const SettlementLine &line : settlement.Lines())
        lines << line.name + " " + line.rate.Shortest() + " " + line.amount.Shortest();
    return lines.join(", ");
}
