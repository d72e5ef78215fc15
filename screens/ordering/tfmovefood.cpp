/*
 * Lets the user pick lines of this bill and a target bill, then moves the lines there through
 * transfer_. The target is chosen in a second window and kept in target_; its text box only
 * displays it. Confirm() checks both choices, locks the target table and closes the dialog after
 * the move has gone through.
 */
#include "screens/ordering/tfmovefood.h"

#include "screens/ordering/line_ticks.h"
#include "screens/table_service/kitchen_silence.h"
#include "screens/table_service/tfselectonedesk.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/remembered_tick.h"
#include "ui/touch/touch_screen.h"

#include <QGridLayout>

// lines_ is filled from transfer_.Offered(), so transfer_ has to stay declared before it.
tfmovefood::tfmovefood(tdm &dm, PendingOrder &order, int current)
    : ChoiceDialog("菜品转台"), transfer_(dm, order), ownTable_(order.table),
      lines_(new LineTicks(transfer_.Offered(), current)), shownTarget_(new QLineEdit),
      tellKitchen_(new RememberedTick("菜品转台的同时打印转台通知单", dm.tempsetup, "automemory", "movefood", true))
{
    Page().addWidget(new ShownText("本餐台可进行转台的菜品", "title"));
    Page().addWidget(lines_, 1);

    auto *rows = new QGridLayout;
    Page().addLayout(rows);
    QHBoxLayout *line = AddRow(rows, IsTouchScreen() ? "选择要转到的目标餐台：" : "选中菜品将要转入的目标餐台：",
                               shownTarget_);
    // Item 0 of the grid is the caption, which serves as a button on a touch screen, together with
    // the target's box. Elsewhere a small button opens the picker.
    if (IsTouchScreen()) PickOnTap(*rows->itemAt(0)->widget());
    else AddButton(line, "…", [this] { PickTarget(); });
    line->addSpacing(14);
    line->addWidget(tellKitchen_);
    line->addWidget(NewKitchenSilence(tellKitchen_));
    shownTarget_->setReadOnly(true);
    WalkWithKeys(shownTarget_);
    WalkWithKeys(tellKitchen_);

    Bar().addWidget(new ShownText("说明：退菜及新添加的菜品不能转台，故不在此显示", "caption"), 1);
    AddLastButtons([this] { Confirm(); });
    resize(820, 560);
    lines_->setFocus();
}

void tfmovefood::PickOnTap(QWidget &caption)
{
    shownTarget_->setPlaceholderText("轻触选择");
    pickers_ = {&caption, shownTarget_};
    caption.installEventFilter(this);
}

bool tfmovefood::eventFilter(QObject *watched, QEvent *event)
{
    // pickers_ is empty unless PickOnTap() ran, so without a touch screen presses pass through
    // unchanged.
    if (event->type() != QEvent::MouseButtonPress || !pickers_.contains(watched))
        return ChoiceDialog::eventFilter(watched, event);
    RunCommand([this] { PickTarget(); });
    return true;
}

void tfmovefood::PickTarget()
{
    const auto bill = tfselectonedesk("选择菜品将要转入的目标餐台", tfselectonedesk::Mode::Bill, ownTable_).Run();
    // Leaving the picker without a choice keeps the target chosen before.
    if (!bill) return;
    // The bill number goes along with the table's code, since a shared table has several bills.
    target_ = {bill->code, bill->displayName, bill->bill};
    // The code alone doesn't tell the bills of a shared table apart.
    shownTarget_->setText("[" + bill->code + "]" + bill->displayName);
}

void tfmovefood::Confirm()
{
    if (lines_->Value().empty()) {
        ShowMessageBox("请选择要进行转台的菜品！");
        lines_->setFocus();
    } else if (!target_) {
        ShowMessageBox("请选择要转入的目标餐台！");
        shownTarget_->setFocus();
    } else {
        // The lock needs a name to last until the end of this block; a temporary would be gone
        // before the move. If taking it or moving throws, accept() isn't reached and the dialog
        // stays open with its choices.
        const TableLock lock = TableLock::Take(target_->name);
        transfer_.Move(lines_->Value(), *target_, tellKitchen_->isChecked());
        accept();
    }
}
