#pragma once

#include "ui/forms/entry_fields.h"

// Lists of which the settings keep the place of the chosen entry.
std::vector<Option> Numbered(const QStringList &words);
std::vector<Option> Named(const QStringList &names); // those that keep its name
const QStringList &PrintSizes();                     // of marked texts

// Small numbers in the middle of a line.
NumberEdit *NarrowNumberEdit(const QString &name);
bool HoldsNumber(const NumberEdit *field);

QLabel *Remark(const QString &text); // beside a field
