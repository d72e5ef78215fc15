#include "rules/accounts/repayment_record.h"
#include "rules/accounts/repayments.h"
#include "rules/accounts/settlement_undo.h"
#include "rules/receipts/bill_template.h"
#include "screens/front/tfbillmanage.h"
#include "screens/front/tfchange_duty.h"
#include "screens/front/tfpayment_manage.h"
#include "tests/bench/bench.h"
#include "tests/support/report_paper.h"
#include "ui/forms/boxes.h"
#include "ui/templates/report_preview.h"

#include <QApplication>

namespace {

void Show(QWidget &&window)
{
    window.show();
    QApplication::processEvents();
}

// Each old bill gets its settlement; yesterday's hundred become today's, every fifth of them charged to an account.
void SettleOldBills(Database &db)
{
    db.Execute(
        "insert into c_bkjz (bkjz_bh, bkjz_jzrq, bkjz_ctmclb, bkjz_czy, bkjz_xfzje, bkjz_ysje, bkjz_ssje, bkjz_xjfk) "
        "select bkkd_jzdbh, bkkd_jdsj, bkkd_zctmc, bkkd_czy, 500, 500, 500, 500 from c_bkkd where bkkd_sfzd = 0 on conflict do nothing");
    db.Execute("update c_bkjz set bkjz_jzrq = to_char(localtimestamp, 'YYYY-MM-DD HH24:MI'), bkjz_czy = 'admin', "
               "bkjz_gzje = (id % 5 = 0)::int * 100 where id in (select id from c_bkjz order by bkjz_jzrq desc limit 100)");
    db.Execute("insert into c_jbgl (jbgl_bh, jbgl_rq, jbgl_jczy) values ('bench', to_char(current_date, 'YYYY-MM-DD 00:00'), 'admin')");
    db.Execute("analyze c_bkjz");
}

// Those with an odd number stood on tables that are free.
void MeasureReversal(Bench &bench, Database &db)
{
    int settlement = 99;
    bench.Measure("reverse a settlement", 32,
                  [&] {
                      const QString number = "JZ" + QString::number(settlement += 2);
                      const qint64 id = RequireSettlement(db, number, {}).Id();
                      RequireFreeTables(db, number);
                      Transaction change(db);
                      ReopenSettlement(change, number, id);
                      change.Commit();
                  },
                  {.commits = true});
}

void MeasureRepayment(Bench &bench, tdm &dm)
{
    const QString member = "0000000004";
    const DateRange today = DateRange::Of(Period::Today);
    dm.db.Execute("update c_bkjz set bkjz_hybh = $1 where bkjz_gzje <> 0", member);
    Repayment repayment;
    const auto payPart = [&] {
        const Repayments repayments(dm);
        repayment = *repayments.Begin(repayments.QueryChargedBills({today.FirstMinute(), today.LastMinute(), "", member}));
        repayment.By(Tender::Cash).amount = Money::Whole(60);
    };
    bench.Measure("repay a part of 20 debts", 32, [&] { StoreRepayment(dm, repayment); }, {.before = payPart, .commits = true});
}

} // namespace

void MeasureAccounts(Bench &bench, tdm &dm)
{
    SettleOldBills(dm.db);
    bench.Measure("bills of a day among 100,000", 85, [&] { Show(TFbillmanage(dm)); });
    bench.Measure("debts of a day", 85, [&] { Show(tfpayment_manage(dm)); });
    bench.Measure("shift handover", 85, [&] { Show(tfchange_duty(dm, {})); });

    UseShippedTemplates();
    ShowReportsWith([](const ReportData &data, ReportOutput) {
        const FilledReport report(ReportTemplate::Load(data.templateName), data);
        Show(ReportPreview(report));
        return true;
    });
    bench.Measure("preview of a bill", 250, [&] { ViewSettledBill(dm, "JZ1"); });

    int settlement = 0;
    bench.Measure("delete a settlement", 32, [&] { SettledBills(dm).DeleteSettledBill("JZ" + QString::number(++settlement)); },
                  {.commits = true});
    MeasureReversal(bench, dm.db);
    MeasureRepayment(bench, dm);
}
