#include "ui/touch/touch_button.h"

#include "ui/theme/palette.h"
#include "ui/theme/theme.h"

#include <QPainter>

namespace {

constexpr QSize besideWord{26, 26}, aboveWord{30, 30};

} // namespace

TouchButton::TouchButton(const char *name, const QString &caption, const QString &icon, Qt::ToolButtonStyle shape)
{
    setObjectName(name);
    setToolButtonStyle(shape);
    setIconSize(shape == Qt::ToolButtonTextBesideIcon ? besideWord : aboveWord);
    setFocusPolicy(Qt::NoFocus);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
    Show(caption, icon);
}

void TouchButton::Show(const QString &caption, const QString &icon)
{
    setText(caption);
    if (std::exchange(icon_, icon) != icon) setIcon(ThemeIcon(icon));
}

TouchButton *TouchButton::MakeMain()
{
    setProperty("role", "main");
    QPixmap picture = icon().pixmap(iconSize());
    QPainter painter(&picture);
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(picture.rect(), Colour::Surface);
    painter.end();
    setIcon(picture);
    return this;
}

QPushButton *PageButton(const char *name, const QString &caption, std::function<void()> turn)
{
    auto *button = new QPushButton(caption);
    button->setObjectName(name);
    button->setProperty("role", "page");
    button->setFocusPolicy(Qt::NoFocus);
    button->setAutoDefault(false);
    QObject::connect(button, &QPushButton::clicked, std::move(turn));
    return button;
}
