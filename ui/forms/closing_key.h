#pragma once

#include <QElapsedTimer>
#include <QObject>

// The key that closed a window does nothing in the window below it for half a second, nor while it is still held down.
// The key that brought a question doesn't answer it as long.
class ClosingKey : public QObject {
public:
    static ClosingKey &Watch(); // from the first call on

    void IgnoreLastKey();                                      // from now on
    void SetPause(int milliseconds) { pause_ = milliseconds; } // tests don't wait

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    ClosingKey();

    int lastKey_ = 0, ignoredKey_ = 0;
    QElapsedTimer sinceThen_;
    int pause_ = 500;
};
