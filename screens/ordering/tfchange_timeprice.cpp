/*
 * Asks for the price and quantity of a dish priced by the day, and serves a second time to change
 * the price of a line already ordered. A remembered price comes before the listed one as the
 * proposal, and the entered price is stored only if the user ticks the box.
 */
#include "screens/ordering/tfchange_timeprice.h"

#include "rules/catalogue/market_prices.h"
#include "ui/forms/boxes.h"
#include "ui/forms/enter_key.h"

#include <QKeyEvent>

TFchange_timeprice::TFchange_timeprice(const QString &dish, const MarketPrice &preset)
    : AnswerDialog("增加可时价菜品", "时价菜品")
{
    AddField("菜品名称：", new ShownText(dish));
    const Money listed = preset.price;
    const Money proposed = MarketPrices(DM()).Remembered(dish, listed).value_or(listed);
    // A negative price can be typed, so that the check below can refuse it with its message.
    price_ = AddField("菜品单价：", (new MoneyEdit(proposed))->AllowNegative());
    quantity_ = AddField("菜品数量：", new QuantityEdit(preset.quantity));
    remember_ = AddField({}, new TickEdit("自动记忆此菜品价格(当天有效)", false));
    remember_->setToolTip("选择自动记忆后，当天再次消费该菜品时，会自动显示当前设置的价格。");

    MustBeNumber(price_, "单价输入不正确。请重新输入！");
    MustBeNumber(quantity_, "数量输入不正确。请重新输入！");
    Check(
        price_, [this] { return price_->Value() >= Money{}; }, "菜品单价设置不正确。不允许为负数！");
    Check(
        quantity_, [this] { return quantity_->Value() > Quantity{}; },
        "菜品的消费数量设置不正确。它只能是大于零的数值！");
    Check(price_, [=, this] {
        // An unchanged proposal raises no question. Another price does so only if FarBelowList()
        // returns a text, and then the user has to confirm it.
        const QString slip = price_->Value() == proposed ? QString() : FarBelowList(dish, listed, price_->Value());
        return slip.isEmpty() || ShowUnlikelyBox(slip + "。<br>确定吗？") == BoxAnswer::Confirmed;
    });
    OnAnswer([=, this] {
        if (remember_->Value()) MarketPrices(DM()).Remember(dish, price_->Value(), listed);
        return MarketPrice{price_->Value(), quantity_->Value()};
    });
}

std::optional<Money> TFchange_timeprice::AskNewPrice(const OrderLine &line)
{
    TFchange_timeprice form(line.name, {line.price, line.quantity});
    form.setWindowTitle("更改项目单价");
    // The checks still compare with the figures from the constructor, where the line's own price
    // counts as listed. With a line at 30 and 28 remembered, the box shows 30 and 28 is the
    // proposal.
    form.price_->SetValue(line.price); // not the one that is remembered
    form.quantity_->setEnabled(false);
    // The hidden box stays unticked, so a price changed here isn't remembered.
    form.SetShown(form.remember_, false);
    const auto entered = form.Run();
    return entered ? std::optional(entered->price) : std::nullopt;
}

// Enter goes on from the price only; after that it confirms.
bool TFchange_timeprice::eventFilter(QObject *watched, QEvent *event)
{
    // False hands Enter straight to the widget, past the base class's handling; other events still
    // go there.
    if (watched != price_ && IsEnterPress(*event)) return false;
    return EditDialog::eventFilter(watched, event);
}
