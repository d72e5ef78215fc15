/*
 * Builds a bar button, connects its click through OnClick and appends it to the layout, which puts
 * it under the layout's widget; callers needn't delete the pointer they get.
 */
#include "ui/forms/bar_button.h"

#include "ui/forms/commands.h"
#include "ui/theme/theme.h"

QToolButton *AddBarButton(QBoxLayout *bar, const QString &caption, const QString &icon, std::function<void()> action)
{
    auto *button = new QToolButton;
    button->setProperty("role", "bar");
    button->setText(caption);
    button->setIcon(ThemeIcon(icon));
    button->setIconSize({32, 32});
    button->setToolButtonStyle(Qt::ToolButtonTextUnderIcon);
    button->setFocusPolicy(Qt::NoFocus);
    OnClick(button, std::move(action));
    bar->addWidget(button);
    return button;
}
