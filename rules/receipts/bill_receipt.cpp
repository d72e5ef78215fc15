/*
 * Prints a guest's bill as text, through BillPaper. An open bill, or one being settled on the
 * screen, goes through PrintList, which reckons from a Settlement in memory and logs the sum asked
 * for. A settled bill goes through PrintSettledText, which reads the stored row of c_bkjz and adds
 * how it was paid. Both choose their style with StyleOfBills and feed the paper in the same order:
 * head, dishes, sums, then the end.
 */
#include "rules/receipts/bill_receipt.h"

#include "core/debug_log.h"
#include "core/station_settings.h"
#include "rules/catalogue/payment_methods.h"
#include "rules/front_profile.h"
#include "rules/receipts/bill_lines.h"
#include "rules/receipts/bill_paper.h"
#include "rules/receipts/working_lines.h"

namespace {

// Without its style a bill would show no amounts: the built-in one takes its place.
ReceiptStyle StyleOfBills(tdm &dm, const Rows &items)
{
    // Three steps: the style asked for, then the one that is the setting's default, then an empty
    // ReceiptStyle if that is gone as well. So a bill is printed in each case, and the debug log
    // tells why it looks different.
    if (const auto style = ReceiptStyle::From(items)) return *style;
    const QString builtIn = PrinterIni::receiptStyle.missing, name = PrinterIni::receiptStyle.In(dm.printer);
    DebugLog("小票样式[" + name + "]不存在，按[" + builtIn + "]打印。");
    return ReceiptStyle::Find(dm.db, builtIn).value_or(ReceiptStyle{});
}

// What the till asks for now. The guest reckons with what he reads, so the sums are those of the printed amounts.
void PrintList(tdm &dm, const Settlement &settlement, const QString &tables, bool isFromMap)
{
    // Logged before anything is laid out, so the entry stays even if a later step throws.
    LogList(settlement);
    QStringList bills;
    for (const SettlementBill &bill : settlement.Bills()) bills << bill.number;
    const DetailSetting setting = DetailSetting::Read(dm.printer);
    const SettlementSums &sums = settlement.Sums();

    const Rows style = dm.db.Query(ReceiptStyle::question, PrinterIni::receiptStyle.In(dm.printer));
    BillPaper paper(dm.printer, StyleOfBills(dm, style));
    paper.Head({.tables = tables,
                .waiters = WaitersOf(dm.db, BillKind::Open, bills),
                .guests = settlement.Guests(),
                .arrival = settlement.Arrival()});
    paper.Dishes(WorkingLines(dm, settlement, setting), setting, isFromMap);
    // Each sum is first brought to what its text shows, then subtracted. With 200.00 consumed,
    // 50.00 deposit, 20.00 discounts, nothing on account and 30.00 covered, the due is 100.00.
    // Subtracting the exact sums could give a due that doesn't match the amounts printed above it.
    const auto printed = [](Money amount) { return Money(amount.Text()); };
    paper.Sums(sums.gross, sums.discounts,
               printed(sums.gross) - printed(sums.deposit) - printed(sums.discounts) - printed(sums.charged) -
                   printed(sums.covered),
               {{"押金金额:", sums.deposit}, {"挂账金额:", sums.charged}, {"次卡扣除:", sums.covered}});
    paper.Finish(isFromMap ? " " : "");
}

void PrintOpenBill(tdm &dm, const QString &number)
{
    const Settlement settlement = RequireOpenBill(dm, number);
    PrintList(dm, settlement, ThisFront().tableCodeOnBill ? NamesWithCodes(settlement) : settlement.TableNames(","),
              true);
}

void PrintSettledText(tdm &dm, const QString &number, Copy copy)
{
    // The waiters' subquery shares $1 with the outer query and needs an array there, so the single
    // number is passed as a list of one. The left join keeps settlements without a member.
    const LaterRows found = dm.db.QueryLater(
        "select c_bkjz.*, m_kh, (" + WaitersQuery(BillKind::Settled) +
            ") as waiters from c_bkjz left join c_hygl on m_bh = bkjz_hybh where bkjz_bh = any($1::citext[])",
        QStringList(number));
    const LaterRows style = dm.db.QueryLater(ReceiptStyle::question, PrinterIni::receiptStyle.In(dm.printer));
    const LaterRows ways = dm.db.QueryLater(PaymentMethods::namesQuestion);
    // Throws before a paper exists, so nothing is printed for a settlement that is gone.
    const Row settlement = RequireBill(FirstOf(*found), number);
    const DetailSetting setting = DetailSetting::Read(dm.printer);

    // Without a payment the drawer opens only for who has the right to open it.
    const bool isReprint = copy == Copy::Reprint,
               opensDrawer = !isReprint && PrinterIni::billOpensDrawer.In(dm.printer);
    BillPaper paper(dm.printer, StyleOfBills(dm, *style), opensDrawer);
    paper.Head({.label = isReprint ? "结账单(补打)" : "结账单",
                .isReprint = isReprint,
                .number = number,
                .tables = settlement.Trimmed("bkjz_ctmclb"),
                .waiters = settlement.Text("waiters"),
                .guests = settlement.Int("bkjz_bkrs"),
                .arrival = settlement.Trimmed("bkjz_jdsj"),
                .cashier = settlement.Trimmed("bkjz_czy")});
    paper.Dishes(SettledLines(dm.db, number, setting), setting);
    // The deposit is added back to the stored due, because Payment lists it among what was paid:
    // 80.00 due and 20.00 deposit print as 100.00. PrintList does the opposite and subtracts a
    // deposit.
    paper.Sums(settlement.Amount("bkjz_xfzje"), settlement.Amount("bkjz_yhzje"),
               settlement.Amount("bkjz_ysje") + settlement.Amount("bkjz_yjje"));
    paper.Payment(settlement, PaymentMethods::NamesIn(*ways));
    paper.Finish();
}

} // namespace

void PrintSettlementText(tdm &dm, BillKind kind, const QString &number, Copy copy)
{
    // An open bill has no reprint, so copy counts for settled ones alone.
    if (kind == BillKind::Open) PrintOpenBill(dm, number);
    else PrintSettledText(dm, number, copy);
}

void PrintSettlementText(tdm &dm, const Settlement &settlement)
{
    // Unlike an open bill printed by its number, this one shows plain table names and has no rule
    // below the headings.
    PrintList(dm, settlement, settlement.TableNames(","), false);
}
