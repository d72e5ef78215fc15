#pragma once

#include "ui/forms/commands.h"

#include <QPushButton>

// A button that leaves Enter to the main button of its window.
inline QPushButton *PlainButton(const QString &caption, std::function<void()> action)
{
    auto *button = new QPushButton(caption);
    button->setAutoDefault(false);
    OnClick(button, std::move(action));
    return button;
}
