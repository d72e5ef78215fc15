/*
 * Asks for one dish and its quantity and returns them as a row for the dish list of a table type.
 * FindDish keeps the dish found in dish_ and shows its details, and saving combines it with the
 * quantity into item_.
 */
#include "screens/tables/tfdesktype_addfood.h"

#include "core/made_row.h"
#include "core/tdm.h"
#include "rules/catalogue/dish_search.h"
#include "screens/catalogue/tfsearchfood.h"

tfdesktype_addfood::tfdesktype_addfood(const Rows &listed) : EditDialog("新增自动加单菜品", "菜品")
{
    auto *dish = AddField("菜品名称：", new PickEdit({}, [this] { return FindDish(); }));
    code_ = AddField("菜品编码：", new ShownText);
    unit_ = AddField("计量单位：", new ShownText);
    smallCategory_ = AddField("菜品小类：", new ShownText);
    bigCategory_ = AddField("菜品大类：", new ShownText);
    auto *quantity = AddField("菜品数量：", new QuantityEdit(Quantity::Whole(1)));

    Required(dish, "请选择要自动添加的菜品！");
    Check(
        dish,
        [=] {
            // The value of dish is the dish code, which FindDish returns as the first part of its
            // Option.
            return std::ranges::none_of(listed,
                                        [&](const Row &item) { return item.Text("zdjd_cpbh") == dish->Value(); });
        },
        "该菜品已经添加过了！");
    Check(
        quantity, [=] { return quantity->Value() > Quantity{}; }, "菜品数量必须大于零！");
    OnSave([=, this] {
        // dish_ is set by now, since the required field gets its value from FindDish.
        item_ = MakeRow({{"zdjd_cpbh", dish->Value()},
                         {"dish", dish_->Id()},
                         {"cpxx_mc", dish_->Text("cpxx_mc")},
                         {"cpxx_dw", dish_->Text("cpxx_dw")},
                         {"zdjd_cpsl", quantity->Value()}});
        return dish->Value();
    });
}

std::optional<Row> tfdesktype_addfood::Pick()
{
    // The result isn't needed: item_ is filled only on saving, so cancelling returns nothing.
    Run();
    return item_;
}

std::optional<Option> tfdesktype_addfood::FindDish()
{
    const auto found = tfsearchfood([](const QString &text) { return DishSearch(DM().db).All(text); }).Run();
    // Leaving the search without a dish keeps the one found before.
    if (!found) return {};
    dish_ = found;
    code_->setText(found->Text("cpxx_bh"));
    unit_->setText(found->Text("cpxx_dw"));
    smallCategory_->setText(found->Text("cpxl_mc"));
    bigCategory_->setText(found->Text("cpdl_mc"));
    return Option{found->Text("cpxx_bh"), found->Text("cpxx_mc")};
}
