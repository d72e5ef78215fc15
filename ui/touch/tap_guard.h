#pragma once

#include <QPoint>
#include <QPointer>

// The first of two quick taps may open or close a window. The second wasn't meant for what is under the finger then, and is dropped.
class TapGuard : public QObject {
public:
    TapGuard();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QPointer<QObject> window_; // of the latest tap that counted
    QPoint place_;
    quint64 time_ = 0;
};
