/*
 * Turns a computed settlement into its stored record: one row in c_bkjz and a list of takings
 * handed to BookMoney, both in the caller's transaction. The row goes in first, because a number
 * that is already taken gets replaced and the takings must carry the final one. Row and takings
 * draw on the same sums, and both count cash less the change.
 */
#include "rules/settlement/settlement_record.h"

#include "core/document_numbers.h"
#include "rules/setup_row.h"
#include "rules/staff/money_taken.h"

namespace {

Money SumOf(const Settlement &settlement, SettlementLine::Origin origin)
{
    Money sum;
    for (const SettlementLine &line : settlement.Lines())
        if (line.origin == origin) sum += line.amount;
    return sum;
}

// Leaves out bkjz_bh, which the caller adds, so that the same values can be tried under another
// number.
ColumnValues ColumnsOf(const Settlement &settlement, const AccountState &member, const QString &time,
                       const QString &cashier)
{
    const SettlementSums &sums = settlement.Sums();
    // A missing invoice or voucher handout is stored with the values of an empty Payment;
    // bkjz_sffpyk and bkjz_sfffzq tell it apart from one that was given with nothing in it.
    const Payment invoice = settlement.invoice.value_or(Payment{}),
                  vouchers = settlement.vouchersHanded.value_or(Payment{});
    const auto paid = [&](Tender tender) { return settlement.Received(tender); };
    const auto noteOn = [&](Tender tender) { return settlement.Paid(tender).note; };
    // Change comes off the cash and the total received, not off the other tenders: 100.00 in cash
    // alone with 20.00 change gives 80.00 in bkjz_ssje and bkjz_xjfk, and 20.00 in bkjz_zlje. The
    // authoriser is only stored when something was waived.
    return {
        {"bkjz_jzrq", time},
        {"bkjz_ctmclb", settlement.TableNames()},
        {"bkjz_hybh", settlement.Member().number},
        {"bkjz_xfzje", sums.gross},
        {"bkjz_yjje", sums.deposit},
        {"bkjz_cskcje", sums.covered},
        {"bkjz_yhzje", sums.discounts},
        {"bkjz_zkyhje", sums.discount},
        {"bkjz_mdyhje", sums.waived},
        {"bkjz_mlyhje", sums.roundOff},
        {"bkjz_gzje", sums.charged},
        {"bkjz_ysje", sums.Receivable()},
        {"bkjz_ssje", sums.tendered - sums.change},
        {"bkjz_xjfk", paid(Tender::Cash) - sums.change},
        {"bkjz_czkfk", paid(Tender::StoredValue)},
        {"bkjz_czksf", -member.own},
        {"bkjz_yhkfk", paid(Tender::BankCard)},
        {"bkjz_djqfk", paid(Tender::Voucher)},
        {"bkjz_qtfk1", paid(Tender::Other1)},
        {"bkjz_qtfk2", paid(Tender::Other2)},
        {"bkjz_mdyhbz", settlement.Waived().note},
        {"bkjz_czkfkbz", noteOn(Tender::StoredValue)},
        {"bkjz_yhkfkbz", noteOn(Tender::BankCard)},
        {"bkjz_djqfkbz", noteOn(Tender::Voucher)},
        {"bkjz_qtfk1bz", noteOn(Tender::Other1)},
        {"bkjz_qtfk2bz", noteOn(Tender::Other2)},
        {"bkjz_gzbz", settlement.Charged().note},
        {"bkjz_jzbz", settlement.note.trimmed()},
        {"bkjz_zlje", sums.change},
        {"bkjz_fpje", invoice.amount},
        {"bkjz_zqje", vouchers.amount},
        {"bkjz_sffpyk", settlement.invoice.has_value()},
        {"bkjz_sfffzq", settlement.vouchersHanded.has_value()},
        {"bkjz_fpykbz", invoice.note},
        {"bkjz_ffzqbz", vouchers.note},
        {"bkjz_hybcjf", sums.points},
        {"bkjz_fwfzje", SumOf(settlement, SettlementLine::ServiceFee)},
        {"bkjz_zdxfbzje", SumOf(settlement, SettlementLine::MakeUp)},
        {"bkjz_hyzjf", member.points},
        {"bkjz_hyknje", member.balance},
        {"bkjz_bkrs", settlement.Guests()},
        {"bkjz_yhfamc", settlement.PlanNames()},
        {"bkjz_jdsj", settlement.Arrival()},
        {"bkjz_czy", cashier},
        {"bkjz_mdczybh", sums.waived != Money{} ? settlement.Authoriser() : QString()},
    };
}

void BookPayments(Transaction &change, const Settlement &settlement, const LoginState &login)
{
    MoneyTaken taken{.source = MoneySource::Bill, .document = settlement.number, .member = settlement.Member().number};
    taken.parts.push_back(
        {ShiftSum::Cash, settlement.Paid(Tender::Cash).amount - settlement.Sums().change, settlement.note.trimmed()});
    // Cash isn't in this loop since its change has to be taken off. The conversion goes by value,
    // so these five tenders need the same numbers in ShiftSum as in Tender.
    for (const Tender tender : {Tender::StoredValue, Tender::BankCard, Tender::Voucher, Tender::Other1, Tender::Other2})
        taken.parts.push_back({ShiftSum(tender), settlement.Received(tender), settlement.Paid(tender).note});
    taken.parts.push_back({ShiftSum::Charged, settlement.Sums().charged});
    taken.parts.push_back({ShiftSum::Invoiced, settlement.invoice.value_or(Payment{}).amount});
    taken.parts.push_back({ShiftSum::VouchersHanded, settlement.vouchersHanded.value_or(Payment{}).amount});
    BookMoney(change, taken, login);
}

} // namespace

void InsertSettlementRecord(Transaction &change, Settlement &settlement, const AccountState &member,
                            const QString &time, const LoginState &login)
{
    // Gives the number of rows stored, 0 when the number is taken. Values are built afresh for
    // each try, so nothing of a failed one is left in them.
    const auto insert = [&](const QString &number) {
        ColumnValues values = ColumnsOf(settlement, member, time, login.OperatorName);
        values.push_back({"bkjz_bh", number});
        return InsertUnlessTaken(change, "c_bkjz", values);
    };
    // A taken number isn't an SQL error, so the transaction can go on and draw another. The
    // caller's settlement is changed too and must be read again for its number.
    if (insert(settlement.number) == 0)
        settlement.number = DocumentNumbers(change, login.OperatorCode).Store("c_bkjz", "bkjz_bh", insert);
    BookPayments(change, settlement, login);
}
