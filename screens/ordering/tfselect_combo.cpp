/*
 * Shows the parts of a set menu in a grid and lets the user remove or exchange them. The edits go
 * straight into the caller's SetMenuChoice, which is held by reference and must outlive the
 * dialog. After an edit ShowParts reads the parts back from it, so the grid is a view and the
 * choice is what counts.
 */
#include "screens/ordering/tfselect_combo.h"

#include "rules/catalogue/dish_search.h"
#include "screens/catalogue/tfsearchfood.h"
#include "ui/forms/commands.h"
#include "ui/forms/facts_panel.h"
#include "ui/lists/grid.h"

#include <QGridLayout>
#include <QPushButton>

tfselect_combo::tfselect_combo(SetMenuChoice &choice) : ChoiceDialog("添加套餐项目"), choice_(choice)
{
    Page().addWidget(new FactsPanel(2, {
                                           {"套餐名称：", choice.Name(), "title"},
                                           {"套餐编号：", choice.Code()},
                                           {"套餐单价：", choice.Sold().price.price.Text(), "footer"},
                                           {"套餐数量：", choice.Sold().quantity.Shortest()},
                                       }));

    parts_ = new Grid(
        {
            {"编码", "cpxx_bh", PlainText{}, Footer::Count},
            {"菜品名称", "cpxx_mc"},
            {"单位", "cpxx_dw"},
            {"数量", "cpsl", Shortest{}},
            {"单价", "cpdj", Amount{}},
            {.caption = "沽清数量", .field = "gqsl", .holdsNumbers = true},
        },
        "nr");
    parts_->SetEmptyText("这个套餐没有菜品");
    Page().addWidget(parts_, 1);

    PressWith(Qt::Key_Minus, AddButton(&Bar(), "删菜(-)", [this] { Remove(); }));
    PressWith(Qt::Key_Asterisk, AddButton(&Bar(), "换菜(*)", [this] { Swap(); }));
    AddLastButtons([this] {
        // The choice has the last word: while its Accept returns false, the dialog stays open.
        if (choice_.Accept()) accept();
    });

    ShowParts();
    resize(680, 480);
    parts_->setFocus();
}

void tfselect_combo::Remove()
{
    // Without a current row nothing is removed, and the grid is filled with the same parts again.
    if (const auto part = parts_->Current()) choice_.Remove(*part);
    ShowParts();
}

void tfselect_combo::Swap()
{
    const auto part = parts_->Current();
    if (!part) return;
    // The code of the part is fixed here, by copy; the search dialog supplies the text.
    const auto others = [code = part->Text("cpxx_bh")](const QString &text) {
        return DishSearch(DM().db).InPlaceOf(code, text);
    };
    const auto dish = tfsearchfood(others, "对套餐菜品[" + part->Trimmed("cpxx_mc") + "]进行换菜").Run();
    // Left without a dish, the part stays as it was.
    if (!dish) return;
    choice_.Swap(*part, dish->Text("cpxx_bh"));
    ShowParts();
}

void tfselect_combo::ShowParts()
{
    parts_->GoOnAfter([this] { parts_->SetRows(choice_.Parts()); });
}
