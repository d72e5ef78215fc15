#pragma once

#include "ui/forms/entry_fields.h"

// What the pages of the station settings are made of.

const QStringList &PrintSizes(); // of marked texts

// Small numbers in the middle of a line.
NumberEdit *NarrowNumberEdit(const QString &name);
inline constexpr int mostOnALine = 999; // characters
inline constexpr int mostRepeats = 99;  // copies, empty lines
bool HoldsNumber(const NumberEdit *field, int most = mostOnALine);

QLabel *Remark(const QString &text); // beside a field

// For a field above a panel, in line with the fields there.
QLabel *CaptionAbovePanel(const QString &text, QWidget *field);
