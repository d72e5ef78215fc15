#pragma once

#include "ui/forms/entry_fields.h"

// A text that nobody can read on the screen.
class PasswordEdit : public TextEdit {
public:
    explicit PasswordEdit(const QString &value = {}) : TextEdit(value) { setEchoMode(Password); }
};
