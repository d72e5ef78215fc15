#pragma once

#include "ui/forms/entry_fields.h"

class Login;

// A login's choice of the operating point. It begins on the one that this station last worked at.
class OperatingPointEdit : public ChoiceEdit {
public:
    explicit OperatingPointEdit(const Login &login);

    void Remember() const; // after the login: a settings file that can't be written is reported, but keeps nobody out
};
