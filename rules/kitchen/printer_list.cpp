/*
 * Keeps the list of printers in c_dyjxx: reads it, tells whether a name or an address is in use,
 * and saves or removes a row. The two checks aren't part of Save, so a caller that wants them has
 * to ask first.
 */
#include "rules/kitchen/printer_list.h"

#include "rules/setup_row.h"

namespace {

// A deleted printer may have had the number: its routes aren't meant for the new one.
void ForgetOld(Transaction &change, const QString &number)
{
    // Main and backup printer are separate columns, in the routes of categories as in c_wldy, so
    // one number may stand in four places.
    change.Execute("update c_xpfldy set xpfldy_wldyj_bh = '' where xpfldy_wldyj_bh = $1", number);
    change.Execute("update c_xpfldy set xpfldy_wlbfdyj_bh = '' where xpfldy_wlbfdyj_bh = $1", number);
    change.Execute("update c_wldy set wldy_dyjbh = '' where wldy_dyjbh = $1", number);
    change.Execute("update c_wldy set wldy_bfdyjbh = '' where wldy_bfdyjbh = $1", number);
}

ColumnValues Values(const ListedPrinter &printer)
{
    // Only the field of the chosen kind is stored: a printer moved from the network to COM1 loses
    // its IP address.
    const bool onNetwork = printer.kind == ListedPrinter::OnNetwork;
    return {
        {"dyjxx_mc", printer.name},
        {"dyjxx_dyjlx", int(printer.kind)},
        {"dyjxx_ip", onNetwork ? printer.address : QString(), ColumnValue::WithPrevious},
        {"dyjxx_com", onNetwork ? QString() : printer.serialPort, ColumnValue::WithPrevious},
        {"dyjxx_dk", printer.portOrBaudRate, ColumnValue::WithPrevious},
        {"dyjxx_bps", printer.portOrBaudRate, ColumnValue::WithPrevious},
        {"dyjxx_bz", printer.remark},
    };
}

} // namespace

ListedPrinter ListedPrinter::From(const Row &row)
{
    return {
        .row = SeenRow::From(row, "dyjxx_bh"),
        .name = row.Trimmed("dyjxx_mc"),
        .kind = Kind(row.Int("dyjxx_dyjlx")),
        .address = row.Trimmed("dyjxx_ip"),
        .serialPort = row.Trimmed("dyjxx_com"),
        .portOrBaudRate = row.Text("dyjxx_dk").toInt(),
        .remark = row.Trimmed("dyjxx_bz"),
    };
}

Rows PrinterList::List() const
{
    // 0 is ListedPrinter::OnNetwork, here and in AddressTaken. The stored rows hold these numbers,
    // so the order of Kind must stay.
    return db_.Query(
        "select *, case dyjxx_dyjlx when 0 then dyjxx_ip else dyjxx_com end as address from c_dyjxx order by id");
}

QStringList PrinterList::Names() const
{
    return TrimmedTextsOf(db_.Query("select dyjxx_mc from c_dyjxx order by dyjxx_mc, id"), "dyjxx_mc");
}

bool PrinterList::NameTaken(const ListedPrinter &printer) const
{
    // The printer's own row is excepted, so that it can be saved again under its name.
    return !db_.Query("select 1 from c_dyjxx where dyjxx_mc = $1 and dyjxx_bh <> $2", printer.name, printer.row.code)
                .empty();
}

bool PrinterList::AddressTaken(const ListedPrinter &printer) const
{
    // Compared within one kind and without the port: two ports at one IP address count as the same
    // address.
    return !db_.Query("select 1 from c_dyjxx where dyjxx_dyjlx = $1 and $2 = case dyjxx_dyjlx when 0 then dyjxx_ip "
                      "else dyjxx_com end and dyjxx_bh <> $3",
                      int(printer.kind), printer.Address(), printer.row.code)
                .empty();
}

QString PrinterList::Save(const ListedPrinter &printer, const ListedPrinter &before)
{
    Transaction change(db_);
    const QString number = SaveSetupRow(change, "c_dyjxx", printer.row, Values(printer), Values(before));
    // The number is known only after the row is saved, and an existing printer must keep its
    // routes. One transaction covers both steps, so a new printer is never stored with old routes
    // attached.
    if (printer.row.IsNew()) ForgetOld(change, number);
    change.Commit();
    return number;
}

void PrinterList::Remove(const SeenRow &printer) { RemoveSetupRow(db_, "c_dyjxx", printer); }
