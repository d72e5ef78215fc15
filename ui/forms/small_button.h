#pragma once

#include <QToolButton>

#include <functional>

// A picture without words that leaves the focus where it is; its hint says what it does.
QToolButton *SmallButton(const QString &name, const QString &icon, const QString &hint, std::function<void()> action);
