/*
 * Fills the bill template with named values and dish lines and hands it to the prompts, which
 * preview or print it. ListData makes the values of a bill that isn't paid, from the Settlement in
 * memory; OpenBillData starts from these and replaces what the stored bill knows better.
 * SettledBillData reads the stored settlement instead. All of them use the same template, so each
 * has to fill the names it expects, if need be with "*", zero or an empty text.
 */
#include "rules/receipts/bill_template.h"

#include "rules/catalogue/payment_methods.h"
#include "rules/receipts/bill_lines.h"
#include "rules/receipts/house_values.h"
#include "rules/receipts/template_lines.h"

namespace {

// Pairs a name in the template with the column that its amount comes from, so both kinds of bills
// can go through the same table.
struct AmountColumn {
    const char *name, *column; // in the template; of c_bkjz
};
// A settled bill takes these from its row; an unpaid one sets the same names to zero. A way to pay
// added here reaches both.
constexpr AmountColumn payments[] = {{"现金", "bkjz_xjfk"},    {"储值卡", "bkjz_czkfk"}, {"代金券", "bkjz_djqfk"},
                                     {"银行卡", "bkjz_yhkfk"}, {"其它1", "bkjz_qtfk1"},  {"其它2", "bkjz_qtfk2"},
                                     {"找零", "bkjz_zlje"}};
// For settled bills alone: ListData sets these names itself. The last column comes from the joined
// member, not from c_bkjz.
constexpr AmountColumn sums[] = {{"押金金额", "bkjz_yjje"}, {"消费金额", "bkjz_xfzje"}, {"优惠金额", "bkjz_yhzje"},
                                 {"挂账金额", "bkjz_gzje"}, {"应收金额", "bkjz_ysje"},  {"会员本次积分", "bkjz_hybcjf"},
                                 {"会员总积分", "m_jf"}};

bool IsOn(tdm &dm, const QString &key) { return dm.printer.Flag("one", key); }

// The caller passes the switch, since lists and settled bills have one each.
void Show(tdm &dm, const ReportData &bill, const QString &previewKey)
{
    dm.prompts.ShowReport(bill, IsOn(dm, previewKey) ? ReportOutput::Preview : ReportOutput::Print);
}

// The list of ways is indexed by Tender and must reach at least Other2.
ReportData::Values HouseValues(Database &db, const QString &document, const QStringList &waysToPay)
{
    ReportData::Values values = CompanyValues(db, "账单标题", document);
    values["其它1名称"] = waysToPay[int(Tender::Other1)];
    values["其它2名称"] = waysToPay[int(Tender::Other2)];
    return values;
}

// Nothing is paid yet, and a "*" isn't known yet.
ReportData ListData(tdm &dm, const Settlement &settlement)
{
    QStringList bills;
    for (const SettlementBill &bill : settlement.Bills()) bills << bill.number;
    const SettlementSums &sums = settlement.Sums();
    ReportData::Values values = HouseValues(dm.db, "宾客消费清单", PaymentMethods::Names(dm.db));
    // What is known only after payment: the template still gets each name, with a "*" in its
    // place.
    for (const char *name : {"账单号", "结账时间", "收银员", "会员卡号", "会员姓名", "会员本次积分", "会员总积分"})
        values[name] = "*";
    // Written as a zero amount, not as "*": so far nothing was paid in any of these ways.
    for (const AmountColumn &payment : payments) values[payment.name] = Money().Text();
    values.insert({{"宾客支付", Money().Text()},
                   {"消费金额", sums.gross.Text()},
                   {"押金金额", sums.deposit.Text()},
                   {"优惠金额", sums.discounts.Text()},
                   {"挂账金额", sums.charged.Text()},
                   {"应收金额", sums.due.Text()},
                   {"餐台名称", settlement.TableNames(",")},
                   {"开台时间", settlement.Arrival()},
                   {"操作员", dm.login.OperatorName},
                   {"营销经理", "*"},
                   {"备注", ""},
                   {"值台员工", WaitersOf(dm.db, BillKind::Open, bills)}});
    return {billTemplate, values, TemplateLines(dm.db, settlement, IsOn(dm, BillTemplateKey::MarksReturns))};
}

ReportData OpenBillData(tdm &dm, const Settlement &settlement, const QString &number)
{
    ReportData list = ListData(dm, settlement);
    // The list names the person at the till and no manager; a stored bill has its own operator,
    // manager and note, and its tables are shown with their codes.
    list.values["餐台名称"] = NamesWithCodes(settlement);
    // The row is read after the settlement was loaded, so the bill may be gone by now, and that is
    // checked again. The left join lets a bill without a manager through.
    const Row bill = RequireBill(
        dm.db.First(
            "select c_bkkd.*, ygxx_mc from c_bkkd left join c_ygxx on c_ygxx.id = bkkd_yxygid where bkkd_bh = $1",
            number),
        number);
    list.values["操作员"] = bill.Trimmed("bkkd_czy");
    list.values["营销经理"] = bill.Trimmed("ygxx_mc");
    list.values["备注"] = bill.Trimmed("bkkd_bz");
    return list;
}

ReportData SettledBillData(tdm &dm, const QString &number, Copy copy = Copy::First)
{
    // The left join keeps settlements without a member, whose card and name then have nothing to
    // show.
    const LaterRows found = dm.db.QueryLater(
        "select c_bkjz.*, m_kh, m_mc, m_jf from c_bkjz left join c_hygl on m_bh = bkjz_hybh where bkjz_bh = $1",
        number);
    const LaterRows ways = dm.db.QueryLater(PaymentMethods::namesQuestion);
    const Row bill = RequireBill(FirstOf(*found), number);
    // The title is what tells a copy from the first print; the values are the same.
    const QString document = copy == Copy::Reprint ? "宾客结账清单(补打)" : "宾客结账清单";
    ReportData::Values values = HouseValues(dm.db, document, PaymentMethods::NamesIn(*ways));
    for (const AmountColumn &payment : payments) values[payment.name] = bill.Amount(payment.column).Text();
    for (const AmountColumn &sum : sums) values[sum.name] = bill.Amount(sum.column).Text();
    // The guest's payment is the amount kept plus the change, as on the text receipt: 180.00 and
    // 20.00 make 200.00. Operator and cashier are the same person here, and the manager and the
    // waiters stay empty.
    values.insert({{"账单号", number},
                   {"餐台名称", bill.Trimmed("bkjz_ctmclb")},
                   {"开台时间", bill.Trimmed("bkjz_jdsj")},
                   {"结账时间", bill.Trimmed("bkjz_jzrq")},
                   {"操作员", bill.Trimmed("bkjz_czy")},
                   {"收银员", bill.Trimmed("bkjz_czy")},
                   {"营销经理", ""},
                   {"值台员工", ""},
                   {"备注", bill.Trimmed("bkjz_jzbz")},
                   {"会员卡号", bill.Trimmed("m_kh")},
                   {"会员姓名", bill.Trimmed("m_mc")},
                   {"宾客支付", (bill.Amount("bkjz_ssje") + bill.Amount("bkjz_zlje")).Text()}});
    // The order of time is a choice for settled bills; the lines of an open one are asked for
    // without it.
    return {billTemplate, values,
            TemplateLines(dm.db, number, IsOn(dm, BillTemplateKey::MarksReturns),
                          IsOn(dm, BillTemplateKey::InOrderOfTime))};
}

} // namespace

void PrintSettlementByTemplate(tdm &dm, BillKind kind, const QString &number, Copy copy)
{
    if (kind == BillKind::Settled) return Show(dm, SettledBillData(dm, number, copy), BillTemplateKey::PreviewsBill);
    // Loading comes first: a bill that is gone throws and leaves no entry in the log.
    const Settlement settlement = RequireOpenBill(dm, number);
    LogList(settlement);
    Show(dm, OpenBillData(dm, settlement, number), BillTemplateKey::PreviewsList);
}

void PrintSettlementByTemplate(tdm &dm, const Settlement &settlement)
{
    LogList(settlement);
    Show(dm, ListData(dm, settlement), BillTemplateKey::PreviewsList);
}

void ViewSettledBill(tdm &dm, const QString &number)
{
    // The number is trimmed once, so the query and the log entry use the same one.
    const QString settlement = number.trimmed();
    // The copy is logged only if ShowReport returns true, so a preview that ends otherwise leaves
    // no entry.
    if (dm.prompts.ShowReport(SettledBillData(dm, settlement, Copy::Reprint), ReportOutput::Preview))
        LogCopy(dm.db, settlement);
}
