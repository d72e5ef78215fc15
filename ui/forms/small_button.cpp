/*
 * Makes a small icon button that never takes the focus. It has no parent yet, so the caller must
 * place it in a layout or window.
 */
#include "ui/forms/small_button.h"

#include "ui/forms/commands.h"
#include "ui/theme/theme.h"

QToolButton *SmallButton(const QString &name, const QString &icon, const QString &hint, std::function<void()> action)
{
    auto *button = new QToolButton;
    button->setObjectName(name);
    button->setProperty("role", "small");
    button->setIcon(ThemeIcon(icon));
    button->setToolTip(hint);
    button->setFocusPolicy(Qt::NoFocus);
    OnClick(button, std::move(action));
    return button;
}
