#pragma once

#include "ui/forms/entry_fields.h"

// Lists of which the settings keep the place of the chosen entry.
std::vector<Option> Numbered(const QStringList &words);
std::vector<Option> Named(const QStringList &names); // those that keep its name
const QStringList &PrintSizes();                     // of marked texts

// Small numbers in the middle of a line.
NumberEdit *NarrowNumberEdit(const QString &name);
inline constexpr int mostOnALine = 999; // characters
inline constexpr int mostRepeats = 99;  // copies, empty lines
bool HoldsNumber(const NumberEdit *field, int most = mostOnALine);

QLabel *Remark(const QString &text); // beside a field
