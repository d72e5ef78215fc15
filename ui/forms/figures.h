#pragma once

#include <QString>

class QBoxLayout;
class QGridLayout;
class QWidget;
class ShownText;

// A caption with what it names right behind it: one of several in a row, or a row of its own.
ShownText *AddFact(QBoxLayout &row, const QString &caption, const char *role = "");
ShownText *AddFact(QGridLayout &rows, int row, const QString &caption);
// An amount stands at the right end of its cell; its size in points, or 0 for the usual one.
ShownText *AddAmount(QGridLayout &rows, int row, int column, const QString &caption, const char *role = "", int size = 0);
void SetTextSize(QWidget &widget, int points);
