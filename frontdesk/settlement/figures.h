#pragma once

#include <QString>

class QBoxLayout;
class QGridLayout;
class QWidget;
class ShownText;

// A caption and what it names, one after the other in a row.
ShownText *AddFact(QBoxLayout &row, const QString &caption, const char *role = "");
// An amount at the right end of its cell; its size in points, or 0 for the usual one.
ShownText *AddAmount(QGridLayout &rows, int row, int column, const QString &caption, const char *role = "", int size = 0);
void SetTextSize(QWidget &widget, int points);
