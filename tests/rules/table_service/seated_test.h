#pragma once

#include "core/table_lock.h"
#include "rules/tables/open_bills.h"
#include "rules/tables/table_choice.h"
#include "tests/rules/ordering/order_test.h"

// Guests at A1, and at whatever tables the test opens. The kitchen and the pass get tickets.
class SeatedTest : public OrderTest {
protected:
    SeatedTest()
    {
        dm.login.KitchenTicketPrintMode = dm.login.CheckTicketPrintMode = 1;
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh = 'A1'");
    }

    // "A9+1" is a name of the table A9.
    static TableChoice Table(const QString &name, const QString &number = {})
    {
        return {name.section('+', 0, 0), name, number};
    }
    QString Open(const QString &name)
    {
        Transaction change(dm.db);
        const OpenBill opened = OpenBills(dm.db).Insert(change, {.table = Table(name).code, .tableName = name},
                                                        dm.login);
        change.Commit();
        return opened.number;
    }
    void OtherStation(const QString &table, LockMode mode)
    {
        other->Execute("select LockTable($1, $2)", table, int(mode));
    }
    static QString Held(const QString &table)
    {
        return "当前操作终止！<br>其他操作员正在对餐台[" + table + "]进行操作。";
    }

    const std::unique_ptr<Database> other = database.Connect();
};
