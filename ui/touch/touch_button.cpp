/*
 * Paints two kinds of button: a tool button with picture and word centred as one block, and a page
 * button with an arrow over its word. Both let the style paint an empty frame first, then place
 * picture and text in a block of known size. ContentSize serves both sizeHint and paintEvent of
 * TouchButton, so what is asked for and what is painted agree. Show and SetMain redraw the icon
 * only when their value changes.
 */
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
    if (std::exchange(icon_, icon) != icon) DrawIcon();
}

// The icon depends on icon_ and isMain_, so whatever changes either has to call this.
void TouchButton::DrawIcon() { setIcon(isMain_ ? WhiteIcon(icon_, iconSize()) : ThemeIcon(icon_)); }

void TouchButton::SetMain(bool isMain)
{
    if (std::exchange(isMain_, isMain) == isMain) return;
    SetRole(*this, isMain ? "main" : "");
    DrawIcon();
}

TouchButton *TouchButton::MakeMain()
{
    SetMain(true);
    return this;
}

QSize TouchButton::ContentSize() const
{
    // A word of 80 × 18 beside its picture gives 26 + 6 + 80 = 112 by 26, and under a picture of
    // 30 × 30 it gives 80 by 48. sizeHint then adds 24 to the width and 12 to the height.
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
    // With text and icon emptied the style draws just the frame; otherwise both would appear
    // twice.
    frame.text.clear();
    frame.icon = {};
    painter.drawComplexControl(QStyle::CC_ToolButton, frame);

    const QRect content = QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, ContentSize(), rect())
                              .translated(0, isDown() ? 1 : 0);
    const bool isAbove = toolButtonStyle() == Qt::ToolButtonTextUnderIcon;
    const Qt::Alignment picture = isAbove ? Qt::AlignTop | Qt::AlignHCenter : Qt::AlignLeft | Qt::AlignVCenter;
    // Set after the frame is drawn, so that it fades only picture and word.
    if (!isEnabled()) painter.setOpacity(0.5);
    // Picture and word are pushed to opposite ends of the block, which leaves the gap between
    // them.
    icon().paint(&painter, QStyle::alignedRect(Qt::LeftToRight, picture, iconSize(), content));
    painter.setPen(isMain_ ? Colour::Surface : Colour::Text);
    painter.drawText(content, isAbove ? Qt::AlignBottom | Qt::AlignHCenter : Qt::AlignRight | Qt::AlignVCenter, text());
}

namespace {

QString IconOf(Arrow arrow)
{
    switch (arrow) {
    case Arrow::First: return "page-first";
    case Arrow::Back: return "page-back";
    case Arrow::On: return "page-on";
    // Arrow::Last ends here; Arrow::None doesn't come, since PageButton makes a plain button for
    // it.
    default: return "page-last";
    }
}

class ArrowButton : public QPushButton {
public:
    ArrowButton(const QString &caption, Arrow arrow) : QPushButton(caption), arrow_(ThemeIcon(IconOf(arrow))) {}

protected:
    void paintEvent(QPaintEvent *) override
    {
        constexpr int arrowSize = 18, wordHeight = 20;
        constexpr qreal smallWord = 10.5; // points
        QStylePainter painter(this);
        QStyleOptionButton frame;
        initStyleOption(&frame);
        frame.text.clear();
        painter.drawControl(QStyle::CE_PushButton, frame);
        // The block is 38 high over the full width: the arrow gets the upper 18, the word the
        // lower 20.
        const QRect content = QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, {width(), arrowSize + wordHeight},
                                                  rect());
        if (!isEnabled()) painter.setOpacity(0.4);
        arrow_.paint(&painter, content.adjusted(0, 0, 0, -wordHeight));
        QFont word = font();
        word.setPointSizeF(smallWord);
        painter.setFont(word);
        painter.setPen(Colour::Text);
        painter.drawText(content.adjusted(0, arrowSize, 0, 0), Qt::AlignCenter, text());
    }

private:
    const QIcon arrow_;
};

} // namespace

QPushButton *PageButton(const char *name, const QString &caption, std::function<void()> turn, Arrow arrow)
{
    auto *button = arrow == Arrow::None ? new QPushButton(caption) : new ArrowButton(caption, arrow);
    button->setObjectName(name);
    button->setProperty("role", "page");
    button->setFocusPolicy(Qt::NoFocus);
    button->setAutoDefault(false);
    // No receiver is given, so the connection lasts as long as the button, and what turn captures
    // must live as long.
    QObject::connect(button, &QPushButton::clicked, std::move(turn));
    return button;
}
