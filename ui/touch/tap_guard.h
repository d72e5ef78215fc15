#pragma once

#include <QPoint>
#include <QPointer>

// The first of two quick taps may open or close a window. The second wasn't meant for what is under the finger then,
// and is dropped. And two slow taps stay two taps: on screens that number every finger 0, Qt takes them for a double
// click, whatever time lies between.
class TapGuard : public QObject {
public:
    TapGuard();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QPointer<QObject> window_; // of the latest tap that counted
    QPoint place_;
    quint64 time_ = 0;
    bool wasRepeated_ = false;
};
