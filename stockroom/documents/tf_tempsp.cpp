/*
 * Lets the user gather goods from a browser at the top into a grid of lines at the bottom. The add
 * button and taking a row in the browser share one function, which hands the chosen goods to the
 * grid. Saving closes the dialog only when the grid has a line, and the caller then reads the
 * result through Picked().
 */
#include "stockroom/documents/tf_tempsp.h"

#include "ui/forms/commands.h"

#include <QRadioButton>
#include <QScreen>

namespace stockroom {

TF_tempsp::TF_tempsp(const std::optional<Named> &warehouse)
    : StockForm("选择商品信息"), goods_(new GoodsBrowser("所有商品", "商品类型：",
                                                         {Counted("物料编码", "spxx_bh"),
                                                          {"名称", "spxx_mc"},
                                                          {"物料类型", "splx_mc"},
                                                          {"单位", "spxx_dw"},
                                                          {"单价", "spxx_dj", Amount{}},
                                                          {"库存数量", "kcsl", Shortest{}}})),
      picked_(new LineGrid({Counted("物料编码", "bh"),
                            {"名称", "mc"},
                            {"基本单位", "dw"},
                            {"单价", "dj", Amount{}},
                            Summed("数量", "sl", threeDecimals),
                            Summed("总金额", "zje")}))
{
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(goods_, 4);
    layout->addWidget(MakePickedGroup(), 3);

    const auto add = [this] {
        // Chosen() may be empty, in which case there is nothing to enter.
        if (const auto goods = goods_->Chosen()) picked_->Enter(*goods);
    };
    AddCommand(goods_->filterRow, {"添加(F4)", "plus", add});
    goods_->OnTaken(add);
    AddViews(warehouse);
    // The same view as the button that AddViews checks, so the list and the buttons agree from the
    // start.
    goods_->Show(GoodsView::Usable);
    goods_->setFocus();
    // Keeps the dialog on small screens: with 1024 by 600 available it becomes 900 by 600.
    resize(QSize(900, 680).boundedTo(screen()->availableSize()));
}

void TF_tempsp::AddViews(const std::optional<Named> &warehouse)
{
    // Without a warehouse the name is only the caption of a button that is disabled below.
    const Named own = warehouse.value_or(Named{.name = "主仓库"});
    const auto add = [&](const QString &caption, GoodsView view) {
        auto *button = new QRadioButton(caption);
        goods_->optionRow->addWidget(button);
        // Copies view and own, because the button is clicked long after this method has returned.
        // The outer function may capture by reference, as it is used only here.
        OnClick(button, [=, this] { goods_->Show(view, own.code); });
        return button;
    };
    add("显示所有商品", GoodsView::Usable)->setChecked(true);
    add("显示0库存商品", GoodsView::OutOfStock);
    add("显示非0库存商品", GoodsView::InStock);
    // In a button's caption a single & marks a shortcut key. Doubling it shows the character
    // itself: a warehouse "A&B" is written "A&&B".
    add("显示\"" + QString(own.name).replace('&', "&&") + "\"商品", GoodsView::InWarehouse)
        ->setEnabled(warehouse.has_value());
    goods_->optionRow->addStretch();
}

QWidget *TF_tempsp::MakePickedGroup()
{
    auto *group = new QGroupBox("选择的商品");
    auto *layout = new QVBoxLayout(group);
    auto *buttons = new QHBoxLayout;
    layout->addWidget(picked_, 1);
    layout->addLayout(buttons);
    picked_->SetEmptyText("还没有选择商品，按 F4 添加。");
    picked_->OnDoubleClick([this] { picked_->ChangeCurrent(); });

    AddCommand(buttons, {"修改", "pencil", [this] { picked_->ChangeCurrent(); }});
    AddCommand(buttons, {"删除", "bin", [this] { picked_->DeleteCurrent(); }});
    buttons->addStretch();
    AddMainCommand(buttons, {.caption = "保存(F5)", .run = [this] {
                                 // RefuseAt throws, so accept() isn't reached with an empty grid.
                                 // The refusal points at the search field, where goods are found.
                                 if (picked_->IsEmpty()) RefuseAt(goods_->search, "请选择商品！");
                                 accept();
                             }});
    AddCancelButton(buttons, "退出(Esc)");
    return group;
}

} // namespace stockroom
