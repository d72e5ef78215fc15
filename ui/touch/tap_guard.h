#pragma once

#include <QElapsedTimer>
#include <QEvent>
#include <QPoint>
#include <QPointer>

#include <optional>

class QWidget;
class QWindow;

// The first of two taps may open or close a window. The second wasn't meant for what is under the finger then: for half
// a second, what has come to light ignores taps on the same spot. And two slow taps stay two taps: on screens that
// number every finger 0, Qt takes them for a double click, whatever time lies between. The second of two quick ones
// turns no tick back, nor a button that stays pressed.
class TapGuard : public QObject {
public:
    TapGuard();

    static void SetPause(int milliseconds) { pause_ = milliseconds; } // 0: tests don't wait

    // While a tap is at work after which others follow quickly, as on dishes: the buttons of a dialog that it opens
    // ignore all taps for half a second. Digits count at once, since whoever knows the dialog types a price blindly.
    class TapInARow {
    public:
        TapInARow() { isInARow_ = true; }
        ~TapInARow() { isInARow_ = false; }
        TapInARow(const TapInARow &) = delete;
        TapInARow &operator=(const TapInARow &) = delete;
    };

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void NoticeDialog(const QWindow &window, QEvent::Type type);
    bool IsInSurprise(const QObject &window, quint64 time) const;
    quint64 Now() const { return time_ + sinceTap_.elapsed(); } // by the clock of the taps

    QPointer<QObject> window_; // of the latest tap that counted
    QPoint place_;
    quint64 time_ = 0;
    QElapsedTimer sinceTap_;
    quint64 quietUntil_ = 0;               // on its spot
    QPointer<const QObject> surprise_;     // the dialog that came between taps in a row
    std::optional<quint64> surpriseUntil_; // from when it is on the screen
    bool wasRepeated_ = false;
    static inline int pause_ = 500;
    static inline bool isInARow_ = false;
};

// Two quick taps on it are one: the second would take back what the first has done, or more than that.
void TakeDoubleTapAsOne(QWidget &widget);
