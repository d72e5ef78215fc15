#pragma once

#include <QIcon>
#include <QString>

class QApplication;

// Fusion style, our sheet, fonts and icons for the whole program.
void ApplyTheme(QApplication &application);
void ApplyTouchLook(bool on); // everything large enough for a finger

// A line icon by its name in the icon theme, or one of our own drawings of that name.
QIcon ThemeIcon(const QString &name);
