/*
 * Lets the user tick lines of an order and hands back their positions. Run blocks while the dialog
 * is open and reads the ticks once it was accepted. Confirm accepts it when something is ticked,
 * so an empty result means that it was cancelled.
 */
#include "screens/ordering/tfprintlostbill.h"

#include "screens/ordering/line_ticks.h"
#include "ui/forms/boxes.h"
#include "ui/forms/shown_text.h"

#include <QCheckBox>
#include <QVBoxLayout>

tfprintlostbill::tfprintlostbill(const PendingOrder &order, int current)
    : ChoiceDialog("漏单打印"), lines_(new LineTicks(order.lines, current))
{
    Page().addWidget(new ShownText("本餐台已点菜品", "title"));
    Page().addWidget(lines_, 1);

    auto *all = new QCheckBox("全选/全部取消选择");
    connect(all, &QCheckBox::toggled, lines_, [this](bool ticked) {
        lines_->TickAll(ticked);
        // The click has moved the focus to the check box; the list takes it back.
        lines_->setFocus();
    });
    Bar().addWidget(all);
    AddLastButtons([this] { Confirm(); });
    resize(820, 520);
    lines_->setFocus();
}

std::vector<int> tfprintlostbill::Run() { return exec() == Accepted ? lines_->Value() : std::vector<int>(); }

void tfprintlostbill::Confirm()
{
    if (!lines_->Value().empty()) return accept();
    ShowMessageBox("请选择要进行补打单据的菜品！");
    lines_->setFocus();
}
