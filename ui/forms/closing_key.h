#pragma once

#include <QElapsedTimer>
#include <QObject>

// The key that closed a window does nothing in the window below it for half a second, nor while it is still held down.
class ClosingKey : public QObject {
public:
    static ClosingKey &Watch(); // from the first call on

    void WindowClosed();
    void SetPause(int milliseconds) { pause_ = milliseconds; } // tests don't wait

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    ClosingKey();

    int lastKey_ = 0, closingKey_ = 0;
    QElapsedTimer sinceClosed_;
    int pause_ = 500;
};
