#include "screens/ordering/dish_ticks.h"

#include "core/made_row.h"
#include "ui/forms/popup_menu.h"

DishTicks::DishTicks(const std::vector<CookingNoteTask::Dish> &dishes)
    : Grid({{"选择", "ticked", CheckBox{}}, {"菜品名称", "name"}}, "autoid")
{
    LetTick();
    Rows rows;
    for (const auto &dish : dishes)
        rows.push_back(MakeRow({{"autoid", dish.position}, {"name", dish.name}, {"ticked", dish.ticked}}));
    SetRows(std::move(rows));
    if (const Rows ticked = Ticked(); !ticked.empty()) GoTo(ticked.back().Text("autoid"));

    OfferMenu(*this, [this](PopupMenu &menu) {
        menu.Add("选择全部", [this] { TickAll(true); });
        menu.Add("反向选择", [this] { InvertTicks(); });
    });
}

std::vector<int> DishTicks::Value() const
{
    std::vector<int> dishes;
    for (const Row &dish : Ticked()) dishes.push_back(dish.Int("autoid"));
    return dishes;
}
