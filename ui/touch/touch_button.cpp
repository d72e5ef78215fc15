#include "ui/touch/touch_button.h"

#include "ui/theme/palette.h"
#include "ui/theme/theme.h"

#include <QPainter>
#include <QStyleOptionToolButton>
#include <QStylePainter>

namespace {

constexpr QSize besideWord{26, 26}, aboveWord{30, 30};
constexpr int gap = 6, margin = 12;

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

QSize TouchButton::ContentSize() const
{
    const QSize word = fontMetrics().size(0, text()), picture = iconSize();
    if (toolButtonStyle() == Qt::ToolButtonTextUnderIcon)
        return {std::max(word.width(), picture.width()), picture.height() + word.height()};
    return {picture.width() + gap + word.width(), std::max(word.height(), picture.height())};
}

QSize TouchButton::sizeHint() const { return ContentSize().grownBy({margin, gap, margin, gap}); }

void TouchButton::paintEvent(QPaintEvent *)
{
    QStylePainter painter(this);
    QStyleOptionToolButton frame;
    initStyleOption(&frame);
    frame.text.clear();
    frame.icon = {};
    painter.drawComplexControl(QStyle::CC_ToolButton, frame);

    const QRect content = QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, ContentSize(), rect())
                              .translated(0, isDown() ? 1 : 0);
    const bool isAbove = toolButtonStyle() == Qt::ToolButtonTextUnderIcon;
    const Qt::Alignment picture = isAbove ? Qt::AlignTop | Qt::AlignHCenter : Qt::AlignLeft | Qt::AlignVCenter;
    if (!isEnabled()) painter.setOpacity(0.5);
    icon().paint(&painter, QStyle::alignedRect(Qt::LeftToRight, picture, iconSize(), content));
    painter.setPen(property("role") == "main" ? Colour::Surface : Colour::Text);
    painter.drawText(content, isAbove ? Qt::AlignBottom | Qt::AlignHCenter : Qt::AlignRight | Qt::AlignVCenter, text());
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
