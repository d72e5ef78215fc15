#include "screens/ordering/tfprintlostbill.h"

#include "screens/ordering/line_ticks.h"
#include "ui/forms/boxes.h"

#include <QCheckBox>
#include <QLabel>
#include <QVBoxLayout>

tfprintlostbill::tfprintlostbill(const PendingOrder &order, int current)
    : TFbaseform("漏单打印"), lines_(new LineTicks(order.lines, current))
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    auto *title = new QLabel("本餐台已点菜品");
    title->setProperty("role", "title");
    page->addWidget(title);
    page->addWidget(lines_, 1);

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    auto *all = new QCheckBox("全选/全部取消选择");
    connect(all, &QCheckBox::toggled, lines_, [this](bool ticked) {
        lines_->TickAll(ticked);
        lines_->setFocus();
    });
    bar->addWidget(all);
    bar->addStretch();
    AddMainButton(bar, "确定(F5)", [this] { Confirm(); });
    AddCancelButton(bar);
    page->addLayout(bar);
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
