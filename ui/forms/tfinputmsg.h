#pragma once

#include "ui/forms/tfbaseform.h"

// Asks for one short text or amount, typed into the given field.
class TfInputMsg : public TFbaseform {
public:
    TfInputMsg(const QString &prompt, const QString &title, QWidget *field);
};
