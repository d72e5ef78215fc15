#pragma once

#include <QElapsedTimer>
#include <QPoint>
#include <QPointer>

// The first of two taps may open or close a window. The second wasn't meant for what is under the finger then: for half
// a second, what has come to light ignores taps on the same spot. And two slow taps stay two taps: on screens that
// number every finger 0, Qt takes them for a double click, whatever time lies between.
class TapGuard : public QObject {
public:
    TapGuard();

    static void SetPause(int milliseconds) { pause_ = milliseconds; } // 0: tests don't wait

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QPointer<QObject> window_; // of the latest tap that counted
    QPoint place_;
    quint64 time_ = 0;
    QElapsedTimer sinceTap_;
    quint64 quietUntil_ = 0; // on its spot, by the clock of the taps
    bool wasRepeated_ = false;
    static inline int pause_ = 500;
};
