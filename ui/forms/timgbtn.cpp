/*
 * Paints a button from its pictures, or as a plain rounded shape without them, and reports the
 * pointer through callbacks. The mouse events keep held_, pressed_ and over_ up to date and choose
 * the look from them; paintEvent only reads that look. Without Supported these reactions are left
 * out, but QAbstractButton still handles presses and clicks.
 */
#include "ui/forms/timgbtn.h"

#include "ui/theme/palette.h"

#include <QMouseEvent>
#include <QPainter>

namespace {

constexpr int margin = 12, gap = 10;

void Call(const std::function<void()> &event)
{
    // Calling an empty std::function would throw, so callbacks may stay unset.
    if (event) event();
}

} // namespace

TImgBtn::TImgBtn(const QString &text, QWidget *parent) : QAbstractButton(parent)
{
    setText(text);
    setIconSize({24, 24});
    setFocusPolicy(Qt::NoFocus); // what one types into keeps the focus
}

void TImgBtn::Show(Look look)
{
    look_ = look;
    update();
}

void TImgBtn::StayDown()
{
    // leaveEvent keeps the button down only while both flags are set.
    isfixed = pressed_ = true;
    Show(Look::Down);
}

void TImgBtn::backoldstate()
{
    isfixed = pressed_ = false;
    Show(Look::Normal);
}

void TImgBtn::enterEvent(QEnterEvent *)
{
    if (!Supported) return;
    over_ = true;
    // If the pointer comes back while the left button is still held, the button looks pressed
    // again.
    Show(held_ ? Look::Down : Look::Up);
    Call(OnMouseEnter);
}

void TImgBtn::leaveEvent(QEvent *)
{
    if (!Supported) return;
    over_ = false;
    // A press alone leaves pressed_ set, so isfixed decides whether the button stays down.
    Show(isfixed && pressed_ ? Look::Down : Look::Normal);
    Call(OnMouseLeave);
}

void TImgBtn::mousePressEvent(QMouseEvent *event)
{
    QAbstractButton::mousePressEvent(event);
    if (!Supported || event->button() != Qt::LeftButton) return;
    held_ = pressed_ = over_ = true; // a finger comes without entering first
    Show(Look::Down);
    Call(OnMouseDown);
}

void TImgBtn::mouseReleaseEvent(QMouseEvent *event)
{
    if (Supported && event->button() == Qt::LeftButton) {
        held_ = false;
        // After a release outside, the look chosen by leaveEvent stays.
        if (over_) Show(Look::Up);
        Call(OnMouseUp);
    }
    QAbstractButton::mouseReleaseEvent(event); // the click, which may fix the button or end its window
}

QSize TImgBtn::sizeHint() const
{
    // In logical pixels: a picture 200 wide with a pixel ratio of 2 asks for 100.
    if (!Pic.isNull()) return Pic.deviceIndependentSize().toSize();
    const int icon = this->icon().isNull() ? 0 : iconSize().width() + gap;
    // A text 40 wide with an icon takes 40 + 34 + 24 = 98. The height allows for the icon even
    // where there is none.
    return {fontMetrics().horizontalAdvance(text()) + icon + 2 * margin,
            std::max(fontMetrics().height(), iconSize().height()) + margin};
}

void TImgBtn::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    if (!isEnabled()) painter.setOpacity(0.4);
    QPixmap picture = Pic;
    // A look without a picture of its own falls back to Pic.
    if (look_ == Look::Down && !PicDown.isNull()) picture = PicDown;
    if (look_ == Look::Up && !PicUp.isNull()) picture = PicUp;
    if (!picture.isNull()) {
        painter.drawPixmap(rect(), picture);
    } else if (look_ != Look::Normal) {
        painter.setPen(look_ == Look::Down ? Colour::Title : Colour::Edge);
        painter.setBrush(look_ == Look::Down ? Colour::Pressed : Colour::Surface);
        // Half a pixel inwards, so that the thin outline isn't cut off at the edge.
        painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 4, 4);
    }

    QRect space = rect().adjusted(margin, 0, -margin, 0);
    if (!icon().isNull()) {
        icon().paint(&painter, QRect({space.left(), (height() - iconSize().height()) / 2}, iconSize()));
        // With an icon 24 wide the text starts at 12 + 24 + 10 = 46.
        space.setLeft(space.left() + iconSize().width() + gap);
    }
    painter.setPen(look_ == Look::Down ? Colour::Title : Colour::Text);
    painter.drawText(space, Qt::AlignVCenter | (icon().isNull() ? Qt::AlignHCenter : Qt::AlignLeft), text());
}
