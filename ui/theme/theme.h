#pragma once

#include <QIcon>
#include <QString>

class QAbstractScrollArea;
class QApplication;
class QWidget;

// Fusion style, our sheet, fonts and icons for the whole program.
void ApplyTheme(QApplication &application);
void ApplyTouchLook(bool on); // everything large enough for a finger

// While one types in the field, the keys act on the list, which shows it.
void ShareKeys(QWidget &field, QAbstractScrollArea &list);
void SetRole(QWidget &widget, const char *role); // another look while it is shown
void ShowGrey(QWidget &widget, bool on);         // what no longer holds, with all that is in it

// A line icon by its name in the icon theme, or one of our own drawings of that name.
QIcon ThemeIcon(const QString &name);
QIcon WhiteIcon(const QString &name, QSize size); // the same for a blue button
