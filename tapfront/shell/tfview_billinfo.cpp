/*
 * Shows one table's bill for reading: facts about the table at the top, the ordered dishes in a
 * paged list, their sums, and a bar with the pager, printing and closing. The constructor reads
 * the facts and the lines once and builds everything from them, so the dialog doesn't follow later
 * orders while it is open.
 */
#include "tapfront/shell/tfview_billinfo.h"

#include "rules/receipts/print_bill.h"
#include "rules/tables/bill_details.h"
#include "screens/ordering/order_line_row.h"
#include "ui/forms/facts_panel.h"
#include "ui/lists/grid.h"
#include "ui/touch/grid_pager.h"

#include <QBoxLayout>

namespace tapfront {

namespace {

constexpr int rowHeight = 30;

// Appends to the page, so it has to run before the list is added for the facts to stand on top.
// Notes and waiters get a panel with one column, where long texts have the full width.
void AddHead(QBoxLayout &page, const TTableInfo &table, const TableFacts &facts)
{
    page.addWidget(new FactsPanel(3, {{"餐台名称：", table.name, "title"},
                                      {"宾客人数：", QString::number(table.guests)},
                                      {"最低消费：", facts.minimum},
                                      {"开台时间：", table.openedAt},
                                      {"在店时长：", facts.stay},
                                      {"换台情况：", facts.movedFrom}}));
    // A finger can't ask for the rest of a text.
    page.addWidget(new FactsPanel(1, {{"服务员工：", facts.waiters}, {"开台备注：", table.note}}));
}

Grid *MakeList(const Rows &lines)
{
    auto *list = new Grid({
        ServingStateColumn(),
        {"菜品", "bkkdmx_cpmc", DishWithRequests("bkkdmx_cpmc", "bkkdmx_bz"), Footer::Count},
        {"单位", "bkkdmx_cpdw"},
        {"单价", "bkkdmx_cpdzdj", Amount{}},
        {"数量", "bkkdmx_cpsl", Amount{}},
        {"金额", "bkkdmx_cpzje", Amount{}},
    });
    list->SetRowHeight(rowHeight);
    list->SetEmptyText("还没有点菜。");
    list->SetRows(lines);
    list->OfferFirstAndLastPage();
    return list;
}

// Adds up the quantities here but leaves the money to Due(), so the amount isn't a plain total of
// the list's column.
QWidget *MakeSums(const Rows &lines)
{
    Quantity quantity;
    for (const Row &line : lines) quantity += line.Quantity("bkkdmx_cpsl");
    return new FactsPanel(FactsPanel::OneRow, {{"菜品数量：", quantity.Shortest(), "footer"},
                                               {"消费金额：", Due(lines).Shortest(), "amount"}});
}

} // namespace

TFview_billinfo::TFview_billinfo(tdm &dm, const TTableInfo &table) : TFbaseform("查看宾客消费信息")
{
    // List and sums use the same lines, so they can't disagree through an order that arrives
    // between two reads.
    const auto [facts, lines] = BillDetails(dm.db).WithLines(table);
    Grid *list = MakeList(lines);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(8);
    AddHead(*page, table, facts);
    // The stretch gives the list the height that the other parts leave over.
    page->addWidget(list, 1);
    page->addWidget(MakeSums(lines));
    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    list->Pager()->layout()->setContentsMargins(0, 0, 0, 0); // level with the buttons beside it
    bar->addWidget(list->Pager(), 1);
    // The bill is copied, so the handler doesn't depend on the caller's table; dm is held by
    // reference and must outlive the dialog.
    AddButton(bar, "打印清单", [&dm, bill = table.bill] { PrintConsumptionList(dm, bill); })->setObjectName("ImgBtn1");
    AddCancelButton(bar, "关闭(Esc)")->setObjectName("ImgBtn21");
    page->addLayout(bar);
    resize(860, 680);
}

} // namespace tapfront
