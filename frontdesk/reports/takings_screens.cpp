/*
 * Describes two screens on money taken: receipts by tender, and the history of shift handovers.
 * For receipts, the filters of the page become a TakingsFilter that serves the summary, the full
 * list and the detail below the summary, so the three follow the same period, cashier and kind.
 * The handover screen asks by whole days and reads its rows from ShiftHandover. The rows lambdas
 * keep a reference to the caller's tdm, which must outlive the description.
 */
#include "frontdesk/reports/takings_screens.h"

#include "frontdesk/reports/describing.h"
#include "rules/accounts/shift_handover.h"
#include "rules/catalogue/payment_methods.h"
#include "ui/forms/option_lists.h"

namespace {

// The cashier is chosen[1] because the receipt screen puts the list of kinds first and the
// operators second. The tender stays empty for the lists that are not narrowed to one.
TakingsFilter FilterOf(const Asked &asked, const QString &tender = {})
{
    return {.from = asked.from,
            .to = asked.to,
            .cashier = asked.chosen[1],
            .kind = WayOf<TakingsFilter::Kind>(asked),
            .tender = tender};
}

ReportFilters::List OperatorList(tdm &dm, const QString &caption)
{
    // The operators are read while the screen is being described, not again with each query.
    return {caption, "所有操作员", NamedOptions(ShiftHandover(dm).Operators())};
}

} // namespace

ReportScreen::Description tfconsume_receivemoneyinfo(tdm &dm)
{
    // The detail of one tender and the list of all receipts share these columns, as both get their
    // rows from Receipts.
    const std::vector<Column> receipt = {
        {"单号", "bh"},     {"收款方式", "mc"}, {"收款类型", "lx"},   Summed("收款金额", "fkje"),
        {"收款时间", "rq"}, {"收款人", "czy"},  {"会员卡号", "m_kh"}, {"收款说明", "bz"},
    };
    const ReportPage::Detail ofTender{
        .caption =
            [](const Row *tender) {
                return tender ? "收款方式[" + tender->Text("mc") + "]的明细：" : "收款方式的明细：";
            },
        .columns = receipt,
        .rows =
            [&](const Row &tender, const Asked &asked) {
                // For a row named A the query already narrows to A. For a row without a name it
                // brings back, say, A, B and an unnamed receipt, and the step below keeps just the
                // last.
                Rows rows = Takings(dm.db).Receipts(FilterOf(asked, tender.Text("mc")));
                // No name asks for every tender, and a top-up may have none.
                if (tender.Text("mc").isEmpty())
                    std::erase_if(rows, [](const Row &row) { return !row.Text("mc").isEmpty(); });
                return rows;
            },
    };
    const ReportPage::List summary{
        .title = "收款汇总",
        .columns = {{"收款方式", "mc"},
                    Summed("收款笔数", "cs", Number{}),
                    Summed("收款总金额", "je"),
                    {"收款人", "czy"}},
        .rows = [&](const Asked &asked) { return Takings(dm.db).Summary(FilterOf(asked)); },
        .details = {ofTender},
    };
    const ReportPage::List all{"收款明细", receipt,
                               [&](const Asked &asked) { return Takings(dm.db).Receipts(FilterOf(asked)); }};
    const ReportFilters::Description filters{
        .range = {"收款时间："},
        .lists = {WayList("收款类型：", {"所有类型", "结账收款", "会员储值", "宾客押金"}),
                  OperatorList(dm, "收款人：")},
    };
    // Written out instead of using OneList because two lists stand on one page, under the same
    // filters.
    return {"收款信息查询", {{.filters = filters, .lists = {summary, all}}}};
}

ReportScreen::Description tfconsume_changedutyinfo(tdm &dm)
{
    const QStringList ways = PaymentMethods::Names(dm.db);
    // The heading of a tender column is made from the payment method names read above, while its
    // field is fixed. The lambda refers to the local ways and so must not be kept beyond this
    // function.
    const auto taken = [&](Tender tender, const char *field) { return Summed(TakingsCaption(ways, tender), field); };
    const ReportPage::List list{
        .title = "交班历史查询",
        .columns = {{"交接时间", "jbgl_rq"},
                    {"交班人", "jbgl_jczy"},
                    {"接班人", "jbgl_xczy"},
                    Summed("交接金额", "jbgl_jbzje"),
                    Summed("当班营业款", "jbgl_yykzje"),
                    Summed("前班结余", "jbgl_qbjy"),
                    Summed("上缴营业款", "jbgl_sjyyk"),
                    Summed("下放营业款", "jbgl_xfyyk"),
                    taken(Tender::Cash, "jbgl_xjsk"),
                    taken(Tender::StoredValue, "jbgl_czksk"),
                    taken(Tender::BankCard, "jbgl_yhksk"),
                    taken(Tender::Voucher, "jbgl_djqsk"),
                    taken(Tender::Other1, "jbgl_qtsk1"),
                    taken(Tender::Other2, "jbgl_qtsk2"),
                    {"宾客预付款", "jbgl_bkyfje", Amount{}},
                    Summed("开发票金额", "jbgl_kfpje"),
                    Summed("发放代金券总额", "jbgl_ffdjqje"),
                    {"备注", "jbgl_jbbz"}},
        .rows = [&](const Asked &asked) { return ShiftHandover(dm).History(asked.days, asked.chosen[0]); },
        .key = "jbgl_bh",
    };
    // The precision is a day, which is why the rows are asked for by asked.days and not by a span
    // of times.
    return OneList("交接班历史查询", {{"交接时间：", Precision::Day}, {OperatorList(dm, "交班操作员：")}}, list);
}
