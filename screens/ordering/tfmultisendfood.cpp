/*
 * Copies chosen lines of one order to other tables. The left side offers the lines and the right
 * side the tables; Confirm() wants at least one of both, checks that the dishes are available, and
 * then copies.
 */
#include "screens/ordering/tfmultisendfood.h"

#include "screens/ordering/line_ticks.h"
#include "screens/ordering/target_tables.h"
#include "ui/forms/boxes.h"
#include "ui/forms/shown_text.h"

#include <QGridLayout>

tfmultisendfood::tfmultisendfood(tdm &dm, PendingOrder &order, int current, bool onScreen)
    : ChoiceDialog("一单多发(复制菜品)"), transfer_(dm, order), onScreen_(onScreen)
{
    TableMap map(dm.db, dm.login);
    // Loaded before the tree is built from it, because the constructor of TargetTables uses the
    // first top item at once.
    map.Load();
    auto *sides = new QGridLayout;
    sides->setHorizontalSpacing(14);
    sides->setColumnStretch(0, 1);
    Page().addLayout(sides, 1);
    sides->addWidget(new ShownText("餐台[" + order.tableName + "]已点的菜品清单(点击勾选要进行复制的菜品)：", "header"),
                     0, 0);
    sides->addWidget(lines_ = new LineTicks(transfer_.Copies(), current), 1, 0);
    sides->addWidget(new ShownText("菜品将要复制到的目标餐台：", "header"), 0, 1);
    sides->addWidget(tables_ = new TargetTables(map, order.table), 1, 1);

    AddLastButtons([this] { Confirm(); });
    resize(1000, 560);
    lines_->setFocus();
}

void tfmultisendfood::Confirm()
{
    const std::vector<int> lines = lines_->Value();
    const std::vector<TransferTarget> targets = tables_->Value();
    if (lines.empty()) {
        ShowMessageBox("请选择要复制到其它餐台的菜品信息！");
        lines_->setFocus();
    } else if (targets.empty()) {
        ShowMessageBox("请选择菜品将要复制到的目标餐台！");
        tables_->setFocus();
    } else {
        // Comes before Copy(), so an error here leaves the other tables without new dishes. No
        // lock is taken at this point: tables_ has held the targets since they were ticked.
        transfer_.MustBeAvailable(lines, onScreen_);
        transfer_.Copy(lines, targets);
        accept();
    }
}
