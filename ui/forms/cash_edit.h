#pragma once

#include "ui/forms/money_edit.h"

// A click selects the number, as if one had come with the keys.
template <class Kind> class TillEdit : public DecimalEdit<Kind> {
public:
    using DecimalEdit<Kind>::DecimalEdit;

protected:
    void mouseReleaseEvent(QMouseEvent *) override { this->selectAll(); }
};
using CashEdit = TillEdit<Money>;
