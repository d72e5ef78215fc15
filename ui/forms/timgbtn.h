#pragma once

#include <QAbstractButton>
#include <QPixmap>

#include <functional>

// A button of pictures, which can stay pressed. Its icon and text, if any, are drawn over them.
// Without pictures it has the look of the theme.
class TImgBtn : public QAbstractButton {
public:
    explicit TImgBtn(const QString &text = {}, QWidget *parent = nullptr);

    QPixmap Pic;           // normal
    QPixmap PicUp;         // the mouse is over it
    QPixmap PicDown;       // held down, or pressed and fixed
    bool isfixed = false;  // stays down after a press until backoldstate
    bool Supported = true; // false: a plain picture
    std::function<void()> OnMouseEnter, OnMouseLeave, OnMouseDown, OnMouseUp;

    void StayDown();     // as after a press with isfixed
    void backoldstate(); // up again, and no longer fixed

    enum class Look { Normal, Up, Down };
    Look Shown() const { return look_; }

    QSize sizeHint() const override;

protected:
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    void Show(Look look);

    Look look_ = Look::Normal;
    bool over_ = false, held_ = false, pressed_ = false;
};
