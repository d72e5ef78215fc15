#pragma once

#include <QPointer>
#include <QTimer>
#include <QWidget>

// A finger that is held still opens what a right click opens, and on a shortened text shows all of it; anywhere in the
// program, while this object lives.
class LongPress : public QObject {
public:
    LongPress();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void OpenMenu();
    bool ShowWholeText() const;

    QTimer holding_;
    QPointer<QWidget> pressed_;
    QPoint place_;           // on the screen
    bool isOpening_ = false; // a menu, until the finger is lifted: it must choose nothing there
};
