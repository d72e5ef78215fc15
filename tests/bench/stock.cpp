/*
 * Clicks through the stock screens of a well-filled house and times the steps against limits. One
 * test opens lists, reports and the goods picker; the other saves deliveries through the window
 * and posts counts straight through the rule. The tab helper goes back to the navigation page
 * before it opens a form, so that a tab left open by the run before can't pass for the new one.
 */
#include "rules/stock/stocktaking.h"
#include "stockroom/common/tf_kcgl_sl.h"
#include "stockroom/documents/document_query.h"
#include "stockroom/documents/tf_tempsp.h"
#include "tests/bench/reports.h"
#include "tests/stockroom/stockroom_test.h"

using namespace stockroom;

class Stockroom : public StockroomTest {
protected:
    void MeasureTab(const QString &what, int limit, const QString &page, const QString &entry)
    {
        const auto toNavigation = [&] {
            if (TFbaseform *form = window.Tabs().Current()) form->done(QDialog::Rejected);
            // Deletions put off with deleteLater wait for the event loop; they are carried out
            // here so that they don't fall into the timed click.
            QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
            Click(*window.Tabs().widget(0), page);
        };
        Measure(what, limit, [&] { Click(*window.Tabs().widget(0), entry); },
                {.before = toNavigation, .until = [&] { return window.Tabs().Current() != nullptr; }});
    }
};

TEST_F(Stockroom, Lists)
{
    MeasureTab("stock-in form", Limit::Screen, "库存管理", "入库管理");
    MeasureTab("stock query, 3,000 goods", 200, "库存管理", "库存查询");
    MeasureTab("change query, 300,000 lines", 500, "统计信息", "库存变动查询");
    MeasureMonthAndYear("changes", ShownIn<ReportScreen>(window), 500, 500);
    MeasureTab("count sheet, empty", Limit::Screen, "库存管理", "库存盘点");
    ConfirmEveryBox();
    Measure("its 3,000 goods", 200, [&] { Click(*window.Tabs().Current(), "载入商品"); });
    EXPECT_GE(ListWith(*window.Tabs().Current(), "pdsl").GetRows().size(), 3000u);

    DocumentQuery documents(DocumentProfile::Of(StockSeries::Out));
    documents.show();
    MeasureMonthAndYear("stock-outs, summed and line by line,", documents, Limit::MonthSummary, Limit::YearList);

    TF_tempsp picker(main);
    picker.show();
    Field(picker, "查询条件：").setFocus();
    MeasureTyping("key in the goods picker", Limit::Key, picker, "WL27");
}

TEST_F(Stockroom, Savings)
{
    Settings("SysSetup.ini").WriteText("F_rk", "ComboBox4", "李小强");
    Open("库存管理", "入库管理");
    const auto scanTwenty = [&] {
        for (int goods = 1; goods <= 20; ++goods) {
            // Set before the entry that brings up the dialog. Goods 1 to 20 are entered as
            // 6900000001001 to 6900000001020.
            WhenShown<TF_kcgl_sl>([](QWidget &dialog) { Keys(dialog, "\n2\n"); });
            Enter(window, QString::number(6900000001000 + goods));
        }
        ExpectBox("保存完成！");
    };
    const auto save = [&] {
        StartClockIn(window);
        Press(window, Qt::Key_F5);
    };
    Measure("saving a delivery of 20 lines", Limit::Saving, save, {.before = scanTwenty, .times = 9});

    Stocktaking stocktaking(dm.db);
    StockCount count{main.code};
    const auto countAll = [&] {
        // Without this a run would add its goods to those of the run before.
        count.goods.clear();
        // Stock is read anew for each run and counted as one more than it says, 5 as 6, so that
        // there is a difference to post.
        for (const Row &goods : stocktaking.Load(main.code, {}))
            count.goods.push_back(CountedGoods::From(goods).CountedAs(goods.Quantity("kcsl") + Quantity("1")));
    };
    Measure("posting a count of 3,000 goods (rule)", 1000, [&] { stocktaking.Post(count); },
            {.before = countAll, .times = 5});
}
