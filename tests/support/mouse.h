#pragma once

#include <QWidget>

// The operator's mouse. Its events come as from the screen: what is hidden, covered or blocked can't be clicked.

// A button, a tick box, a tab, an entry of the open pop-up menu or of the menu bar; by its caption or object name.
void Click(QWidget &form, const QString &caption);
void DoubleClick(QWidget &form, const QString &button); // the first click has done its work when the second comes
void ClickAt(QWidget &widget, const QPoint &point, Qt::MouseButton button = Qt::LeftButton);
void DoubleClickAt(QWidget &widget, const QPoint &point);

// `list` is a list or tree, or whatever contains it. The row is the first with a cell of this text; the column is named
// by its caption, and without one it is that cell.
void ClickCell(QWidget &list, const QString &row, const QString &column = {}, Qt::MouseButton button = Qt::LeftButton);
void DoubleClickCell(QWidget &list, const QString &row, const QString &column = {});
// Clicks the cell, types (or chooses from its drop-down list), and presses Enter.
void TypeInCell(QWidget &list, const QString &row, const QString &column, const QString &text);

// Opens the widget's pop-up menu: in a list on the chosen row, else in the middle. Click chooses from it.
void RightClick(QWidget &widget);
void ClickInMenu(QWidget &widget, const QString &entry); // both
QStringList CloseMenu();                                 // the open one; gives what could be chosen in it
