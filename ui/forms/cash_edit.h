#pragma once

#include "ui/forms/money_edit.h"

// A click selects the amount, as if one had come with the keys.
class CashEdit : public MoneyEdit {
public:
    using MoneyEdit::MoneyEdit;

protected:
    void mouseReleaseEvent(QMouseEvent *) override { selectAll(); }
};
