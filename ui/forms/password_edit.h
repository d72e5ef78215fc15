#pragma once

#include "ui/forms/click_selects.h"
#include "ui/forms/entry_fields.h"

// A text that nobody can read on the screen. What is typed after a click replaces it.
class PasswordEdit : public TextEdit {
public:
    explicit PasswordEdit(const QString &value = {}) : TextEdit(value)
    {
        setEchoMode(Password);
        SelectTextOnClick(*this);
    }
    bool TakesCodes() const override { return true; } // somebody may have his password on a card
};
