/*
 * Asks how to open tables for guests when a booking exists. It shows the facts of the booking
 * above a grid of its tables, and a tick box decides whether the task gets one table or none in
 * particular. The task carries out the opening and says whether the dialog may close.
 */
#include "screens/table_service/tfreserve_confirm.h"

#include "ui/forms/facts_panel.h"
#include "ui/lists/grid.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QGroupBox>

tfreserve_confirm::tfreserve_confirm(const BookingTask &task) : ChoiceDialog("宾客预订开台"), task_(task)
{
    Page().addWidget(MakeFacts());

    tables_ = new Grid({{"餐台编号", "ctxx_bh", PlainText{}, Footer::Count},
                        {"餐台名称", "ctxx_mc"},
                        {"餐台类型", "ctlx_mc"},
                        {"餐台区域", "ctqy_mc"},
                        {"纳客人数", "ctxx_rnrs", Number{}}},
                       "ydxx_id");
    tables_->SetRows(task.tables);
    // Comes after SetRows, because the row to go to must already be in the grid.
    tables_->GoTo(task.chosen); // others are led to the table that was pointed at
    tables_->setMinimumSize(560, 220);
    Page().addWidget(tables_, 1);
    Page().addWidget(onlyOne_ = new QCheckBox("普通宾客开台(不考虑当前预订信息)"));

    AddLastButtons([this] {
        // With the tick the current row is passed on, without it nullopt, which stands for the
        // whole booking. If the task answers false, the dialog stays open.
        if (task_.accept(onlyOne_->isChecked() ? tables_->Current() : std::nullopt)) accept();
    });
}

QWidget *tfreserve_confirm::MakeFacts()
{
    // Needs at least one table; the facts of the booking are read from the first row alone.
    const Row &booking = task_.tables.front();
    const auto text = [&](const char *column) { return booking.Trimmed(column); };
    auto *box = new QGroupBox("预订信息");
    auto *all = new QVBoxLayout(box);
    all->addWidget(new FactsPanel(2, {
                                         {"客户名称：", text("ydxx_khmc")},
                                         {"联系电话：", text("ydxx_lxdh")},
                                         {"客户性别：", {}},
                                         {"营销员工：", text("ydxx_ygmc")},
                                         {"预订押金：", booking.Amount("ydxx_ydyj").Shortest(), "alarm"},
                                         {"预订菜品：", text("ydxx_ydcpbh").isEmpty() ? "未预订" : "已预订"},
                                         {"消费人数：", text("ydxx_xfrs")},
                                     }));
    // In full, since a finger can't ask for the rest.
    all->addWidget(new FactsPanel(1, {{"备注信息：", text("ydxx_bzxx")}}));
    return box;
}
