/*
 * Shows the purchases of the goods item chosen on the left, as a table and as a chart. Choosing an
 * item runs the query of purchases_, whose row function reads the current item back from the goods
 * list; the answer then triggers DrawChart. The chart is built from the rows already in the grid,
 * so switching between amount and quantity redraws without a new query.
 */
#include "stockroom/queries/tf_jjfx.h"

#include "core/tdm.h"
#include "rules/stock/stock_queries.h"
#include "stockroom/common/stock_report.h"
#include "ui/forms/commands.h"

#include <QRadioButton>

namespace stockroom {

TF_jjfx::TF_jjfx()
    : StockForm("进价分析"),
      goods_(new GoodsBrowser(
          "物品信息", "物品类型：",
          {Counted("物料编码", "spxx_bh"), {"名称", "spxx_mc"}, {"物料类型", "splx_mc"}, {"单位", "spxx_dw"}})),
      purchases_(new ReportPage(Purchases()))
{
    auto *right = new QGroupBox("该物品采购记录");
    auto *layout = new QHBoxLayout(this);
    layout->addWidget(goods_, 1);
    layout->addWidget(right, 2);

    auto *column = new QVBoxLayout(right);
    auto *buttons = new QHBoxLayout;
    column->addWidget(purchases_, 1);
    column->addLayout(buttons);
    buttons->addStretch();
    AddCommand(buttons, {"导出", "export", [this] {
                             if (!purchases_->GetGrid().GetRows().empty())
                                 ExportGridToXls(purchases_->GetGrid(), windowTitle());
                         }});
    AddCommand(buttons,
               {"打印", "print", [this] { printgrid(purchases_->GetGrid(), windowTitle(), purchases_->Period()); }});

    // Must come before DrawChart can run, as MakeChartPage is what sets chart_ and byAmount_.
    purchases_->AddTab("图表显示", MakeChartPage());
    purchases_->onAnswered = [this] { DrawChart(); };
    // The query takes no argument: its row function looks up the current item itself.
    goods_->list->OnChosen([this] { ShowErrorsOf([this] { purchases_->Query(); }); });
    // Loaded last, so that a choice made from here on finds the query and the chart connected.
    goods_->Show(GoodsView::Catalogue);
    setFocusProxy(goods_);
}

// The row function keeps this and reads goods_ when a query runs, not when the description is
// made. The unit price gets a mean in the footer, since a sum of prices would say nothing.
ReportPage::Description TF_jjfx::Purchases()
{
    return {
        .filters = {.range = Days("查询时间：")},
        .lists = {{
            .title = "表格显示",
            .columns = {{"单据编号", "djmx_bh"},
                        {"操作时间", "djmx_rq"},
                        {"供货商名称", "djxx_ywdwmc"},
                        {"计价单位", "djmx_dw"},
                        {"单价", "djmx_dj", Amount{}, Footer::Mean},
                        Summed("入库数量", "djmx_zsl", threeDecimals),
                        Summed("总金额", "zje")},
            .rows =
                [this](const Asked &asked) {
                    // A query can also come from the date filter while no item is chosen; the
                    // answer is then an empty list.
                    const auto goods = goods_->list->Current();
                    return goods ? StockQueries(DM().db).Purchases(goods->Text("spxx_bh"), {asked.days}) : Rows();
                },
        }},
    };
}

QWidget *TF_jjfx::MakeChartPage()
{
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    auto *choices = new QHBoxLayout;
    column->addLayout(choices);
    column->addWidget(chart_ = new BarChart, 1);
    chart_->setObjectName("chart");
    choices->addWidget(byAmount_ = new QRadioButton("按金额查看"));
    choices->addWidget(new QRadioButton("按数量查看"), 1);
    // Checked before the signal is connected, so that setting up the page draws nothing.
    byAmount_->setChecked(true);
    // One connection is enough: radio buttons with the same parent exclude each other, so choosing
    // the other one toggles this one too.
    connect(byAmount_, &QRadioButton::toggled, this, [this] { DrawChart(); });
    return page;
}

void TF_jjfx::DrawChart()
{
    std::vector<BarChart::Bar> bars;
    // Each purchase line gives a bar of its own, even if two fall on one day. The label is the
    // part before the first blank: "2024-05-01 08:30" becomes "2024-05-01".
    for (const Row &line : purchases_->GetGrid().GetRows())
        bars.push_back(
            {line.Text("djmx_rq").section(' ', 0, 0), line.Amount(byAmount_->isChecked() ? "zje" : "djmx_zsl")});
    const auto goods = goods_->list->Current();
    chart_->Show(goods ? goods->Text("spxx_mc") + "进货图表" : QString(), std::move(bars));
}

} // namespace stockroom
