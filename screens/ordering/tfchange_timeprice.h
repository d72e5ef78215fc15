#pragma once

#include "rules/ordering/order_dialogs.h"
#include "ui/forms/answer_dialog.h"

// Today's price of a dish that has no fixed one, and how much of it is ordered.
class TFchange_timeprice : public AnswerDialog<MarketPrice> {
public:
    TFchange_timeprice(const QString &dish, const MarketPrice &preset);

    static std::optional<Money> AskNewPrice(const OrderLine &line); // of one that is on the order already

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    MoneyEdit *price_;
    QuantityEdit *quantity_;
    TickEdit *remember_;
};
