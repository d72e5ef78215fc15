#pragma once

#include <QFrame>

// Keys or buttons that lie over a part of their window while they are needed.
class FloatingPanel : public QFrame {
public:
    FloatingPanel(const char *name, QWidget &window, QLayout *content);

    void Toggle(const QWidget &over, Qt::Alignment corner = Qt::AlignLeft); // at the foot of that part; or hides it
    bool Dismiss();                                                         // false when it wasn't shown
    void DismissOnTap(const QWidget &ownButton); // any press hides it, but that on a button in it

    std::function<void(bool isShown)> onToggled;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void SetShown(bool isShown);

    const QWidget *ownButton_ = nullptr;
};
