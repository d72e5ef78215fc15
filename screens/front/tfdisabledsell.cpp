/*
 * Shows two dish lists side by side, on sale at the left and sold out at the right, and moves
 * dishes between them through list_. Put and TakeOff act on the current row of one grid, change
 * the list and go on to ShowMoved, which reloads both halves and finds the dish on its new side.
 * TakeAllOff hands over the rows of the right grid and then just reloads. The grids are not edited
 * in place: their rows come from Load.
 */
#include "screens/front/tfdisabledsell.h"

#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/popup_menu.h"
#include "ui/forms/shown_text.h"
#include "ui/lists/list_filters.h"
#include "ui/touch/floating_panel.h"
#include "ui/touch/touch_screen.h"

#include <QGroupBox>

namespace {

const std::vector<Column> columns = {
    {.caption = "菜品编码", .field = "cpxx_bh", .footer = Footer::Count},
    {"菜品名称", "cpxx_mc"},
    {"单位", "cpxx_dw"},
    {"菜品分类", "cpxl_mc"},
};

} // namespace

TFdisabledsell::TFdisabledsell(Database &db) : TFbaseform("沽清管理"), list_(db)
{
    auto *page = new QVBoxLayout(this);
    auto *halves = new QHBoxLayout;
    page->addLayout(halves, 1);
    // The bar must exist before the two halves are made, since both put their buttons into it when
    // it is there. Without touch it stays null and the buttons go beside the search boxes.
    if (IsTouchScreen()) page->addLayout(bar_ = new QHBoxLayout);
    halves->setSpacing(14);
    halves->addWidget(MakeOnSale(), 1);
    halves->addWidget(MakeSoldOut(), 1);
    onSale_.grid->OfferFirstAndLastPage();
    soldOut_.grid->OfferFirstAndLastPage();
    resize(1240, 660);
    Load();
    onSale_.filters->Text().setFocus();
}

QWidget *TFdisabledsell::MakeOnSale()
{
    auto *group = new QGroupBox("可售菜品 (双击菜品进行沽清)");
    onSale_.grid = new Grid(columns, "cpxx_bh");
    onSale_.grid->SetEmptyText("没有符合条件的菜品。");
    onSale_.filters = new ListFilters(*onSale_.grid,
                                      {{"菜品分类：", "所有分类", "cpxx_xlbh",
                                        [this] { return OptionsOf(list_.Categories(), "cpxl_bh", "cpxl_mc"); }}},
                                      ListSearch{"菜品查找：", {"cpxx_jm", "cpxx_mc", "cpxx_bh", "cpxx_txm"}});
    onSale_.grid->OnKey(Qt::Key_Return, [this] { Put(); });
    onSale_.grid->OnDoubleClick([this] { Put(); });

    auto *rows = new QVBoxLayout(group);
    auto *top = new QHBoxLayout;
    top->addWidget(onSale_.filters, 1);
    AddButton(bar_ ? bar_ : top, "增加", [this] { Put(); });
    rows->addLayout(top);
    rows->addWidget(onSale_.grid);
    return group;
}

QWidget *TFdisabledsell::MakeSoldOut()
{
    auto *group = new QGroupBox("沽清菜品 (双击菜品取消沽清)");
    std::vector<Column> withPortions = columns;
    // Only this copy gets the portions column; the shared columns stay as the left grid uses them.
    withPortions.push_back({"可销售数量", "cpxx_gqsl", Shortest{}});
    soldOut_.grid = new Grid(withPortions, "cpxx_bh");
    soldOut_.grid->SetEmptyText("没有沽清的菜品。");
    soldOut_.filters = new ListFilters(
        *soldOut_.grid, {}, ListSearch{"沽清菜品查找：", {"cpxx_jm", "cpxx_mc", "cpxx_bh", "cpxx_txm", "cpxl_mc"}});
    soldOut_.grid->OnKey(Qt::Key_Return, [this] { TakeOff(); });
    soldOut_.grid->OnDoubleClick([this] { TakeOff(); });

    OfferMenu(*soldOut_.grid, [this](PopupMenu &menu) {
        menu.Add("恢复供应", [this] { TakeOff(); });
        menu.Add("全部恢复", [this] { TakeAllOff(); });
    });

    auto *rows = new QVBoxLayout(group);
    auto *top = new QHBoxLayout;
    top->addWidget(soldOut_.filters, 1);
    // Called after the left half's button and before the right half's, so the bar reads 增加, a
    // stretch, 说明, then the restoring buttons and 退出.
    if (bar_) OfferHelp(*group);
    QHBoxLayout *buttons = bar_ ? bar_ : top;
    AddButton(buttons, "恢复供应", [this] { TakeOff(); });
    AddButton(buttons, "全部恢复", [this] { TakeAllOff(); });
    AddCancelButton(buttons, "退出");
    rows->addLayout(top);
    rows->addWidget(soldOut_.grid);
    return group;
}

void TFdisabledsell::OfferHelp(const QWidget &over)
{
    auto *texts = new QVBoxLayout;
    texts->addWidget(new ShownText("沽清功能说明：", "header"));
    for (const char *line :
         {"可销售数量是该菜品还能卖出的份数，卖完即沽清。", "数量为0的菜品一直沽清，直到重新设置或恢复供应。",
          "左边选中菜品后按“增加”，右边选中后按“恢复供应”。"})
        texts->addWidget(new QLabel(line));
    auto *help = new FloatingPanel("RzPanel1", *this, texts);
    bar_->addStretch();
    // The lambda holds `over` by reference, so that widget must live as long as the button does;
    // here it is the right-hand group box.
    help->DismissOnTap(*AddButton(bar_, "说明", [help, &over] { help->Toggle(over); }));
}

void TFdisabledsell::Load()
{
    onSale_.filters->Load();
    onSale_.grid->SetRows(list_.OnSale());
    soldOut_.filters->Load();
    soldOut_.grid->SetRows(list_.List());
}

void TFdisabledsell::Put()
{
    const auto dish = onSale_.grid->Current();
    if (!dish) return;
    const auto portions = BoxPrompts().AskQuantity("菜品[" + dish->Trimmed("cpxx_mc") + "]的可销售数量为：",
                                                   "添加沽清菜品", {});
    // Tests whether there was an answer, not its number: a quantity of 0 would go on to the list.
    if (!portions) return;
    try {
        list_.Put(SeenRow::From(*dish, "cpxx_bh"), *portions);
    } catch (const Error &) {
        // Both lists are read afresh before the error goes on to the caller, so the operator does
        // not continue from the rows that the failed call was based on.
        Load();
        throw;
    }
    ShowMoved(onSale_, soldOut_, dish->Text("cpxx_bh"));
}

void TFdisabledsell::TakeOff()
{
    const auto dish = soldOut_.grid->Current();
    if (!dish) return;
    list_.TakeOff({SeenRow::From(*dish, "cpxx_bh")});
    ShowMoved(soldOut_, onSale_, dish->Text("cpxx_bh"));
}

void TFdisabledsell::TakeAllOff()
{
    std::vector<SeenRow> shown;
    // The rows come from the grid, not from a new query, so dishes added elsewhere since the last
    // Load are not among them.
    for (const Row &dish : soldOut_.grid->GetRows()) shown.push_back(SeenRow::From(dish, "cpxx_bh"));
    // The test for emptiness comes first, so an empty list brings up no question.
    if (shown.empty() || ShowConfirmBox("确定要恢复全部沽清菜品为可销售菜品吗？") != BoxAnswer::Confirmed) return;
    list_.TakeOff(shown);
    Load();
}

// The next one is looked for: with the focus on the dish, one Enter too many would bring it back.
void TFdisabledsell::ShowMoved(Half &from, Half &to, const QString &dish)
{
    // Has to come first: until the reload the target grid lacks the dish, and GoTo would have
    // nothing to find.
    Load();
    to.grid->GoTo(dish);
    from.filters->Text().setFocus();
    from.filters->Text().selectAll();
}
