/*
 * Asks for the data of a dish and answers with a TemporaryDish. The constructor sets up the whole
 * form: the fields, the helpers that fill them, the checks, and the function that gathers the
 * answer. The lambdas copy the pointers to the fields, because those local variables are gone when
 * the user acts; units_ and fee_ are reached through this.
 */
#include "screens/ordering/tftempfood.h"

#include "core/comma_text.h"
#include "core/tdm.h"
#include "rules/catalogue/dish_categories.h"
#include "screens/catalogue/category_edit.h"
#include "screens/catalogue/tfgoodsunit.h"
#include "screens/ordering/tfmakenote.h"
#include "ui/forms/offer_new.h"

tftempfood::tftempfood() : AnswerDialog("新增临时菜品", "临时菜品"), units_(DM().db)
{
    auto *name = AddField("菜品名称：", new TextEdit);
    auto *category = AddField("菜品类别：", new CategoryEdit(DishCategoryTree(DM().db), {}));
    auto *price = AddField("菜品单价：", new MoneyEdit);
    // A function and not a list, so that OfferNew can have the units read again after one was
    // added.
    const auto units = [this] { return OptionsOf(units_.ForDishes(), "dw_mc", "dw_mc"); };
    auto *unit = AddField("计价单位：", new ChoiceEdit(units()));
    auto *quantity = AddField("添加数量：", new QuantityEdit(Quantity::Whole(1)));
    auto *cost = AddField("成 本 价：", new MoneyEdit);
    auto *note = AddField("制作说明：", new TextEdit);

    connect(category, &QComboBox::currentTextChanged, this, [=](const QString &chosen) {
        // A name is proposed only while the field is empty. Choosing 凉菜 gives [凉菜]临时菜; choosing
        // another category afterwards leaves that name alone.
        if (name->Value().isEmpty() && !chosen.isEmpty()) name->setText("[" + chosen + "]临时菜");
    });
    AddButtonBeside(unit, "+", [=, this] {
        if (CheckRight(SetupRight::goods)) OfferNew(*unit, tfgoodsunit(units_).Run(), units);
    });
    AddButtonBeside(note, "…", [=, this] {
        const auto chosen = tfmakenote({}).Run();
        // Without a choice the note and its fee stay as they were.
        if (!chosen) return;
        note->SetValue(WriteCommaText(chosen->requests));
        fee_ = chosen->fee;
    });

    Required(name, "请输入临时菜品的名称！");
    Required(category, "菜品类别尚未选择！");
    Required(unit, "请为商品选择一个将要使用的计价单位！");
    Check(
        quantity, [=] { return quantity->Value() > Quantity{}; }, "添加数量只能是大于零的数值！");
    AskIfNotPrintable(name);
    AskIfNotPrintable(note);
    // The fee was picked together with the note, so it goes when the note is emptied: a fee of 5
    // becomes zero once the text is cleared, but stays while some text is left.
    OnAnswer([=, this] {
        return TemporaryDish{.name = name->Value(),
                             .unit = unit->Value(),
                             .category = category->currentText(),
                             .quantity = quantity->Value(),
                             .price = price->Value(),
                             .cost = cost->Value(),
                             .note = note->Value(),
                             .fee = note->Value().isEmpty() ? Money{} : fee_};
    });
}
