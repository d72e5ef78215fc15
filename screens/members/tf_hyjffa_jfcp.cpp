/*
 * Lets the user pick one dish and returns it as a row for the exclusion list of TF_hyjffa_add. The
 * browser hands the dish to Take, which fills taken_ and closes the dialog, and Ask then returns
 * it.
 */
#include "screens/members/tf_hyjffa_jfcp.h"

#include "core/made_row.h"
#include "rules/catalogue/dish_search.h"
#include "screens/catalogue/dish_browser.h"
#include "ui/forms/commands.h"

#include <QGroupBox>

TF_hyjffa_jfcp::TF_hyjffa_jfcp(Database &db) : TFbaseform("添加不积分菜品")
{
    auto *dishes = new DishBrowser({
        .caption = "输入编号、名称、简码：",
        .button = "选中(F5)",
        .columns = {{"菜品编号", "cpxx_bh"},
                    {"菜品名称", "cpxx_mc"},
                    {"菜类", "cpxl_mc"},
                    {"单位", "cpxx_dw"},
                    {"单价", "cpxx_bzdj", Amount{}}},
        .take = [this](const Row &dish) { Take(dish); },
    });
    dishes->SetRows(DishSearch(db).Enabled());
    OnKey(this, Qt::Key_F5, [dishes] { dishes->Take(); });

    auto *group = new QGroupBox("菜品信息");
    (new QVBoxLayout(group))->addWidget(dishes);
    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(24, 18, 24, 20);
    all->addWidget(group);
    resize(680, 520);
}

Rows TF_hyjffa_jfcp::Ask()
{
    // The result of exec isn't needed: only Take fills taken_, so closing the dialog any other way
    // returns no rows.
    exec();
    return taken_;
}

void TF_hyjffa_jfcp::Take(const Row &dish)
{
    // The keys are those of the caller's list, and id is the dish's own, by which that list
    // removes rows.
    taken_ = {MakeRow({{"id", dish.Id()},
                       {"bh", dish.Text("cpxx_bh")},
                       {"mc", dish.Text("cpxx_mc")},
                       {"dj", dish.Amount("cpxx_bzdj")}})};
    accept();
}
