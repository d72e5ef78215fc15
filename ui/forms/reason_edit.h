#pragma once

#include "core/database.h"
#include "ui/forms/typed_choice.h"

// A reason: one from the list, or any other text. Down and Up step through the list.
class ReasonEdit : public TypedChoice {
public:
    explicit ReasonEdit(const Rows &reasons);

protected:
    void showEvent(QShowEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;
};
