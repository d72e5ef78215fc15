#pragma once

#include <QPointer>
#include <QWidget>

// A tap on a field that has no keys in its own window brings a keyboard to the edge of the screen; anywhere in the
// program, while this object lives. It goes with the focus, with a tap beside it, and with a key of a real keyboard.
// A field with a list shows that first: who finds nothing in it taps once more to type.
class ScreenKeyboard : public QObject {
public:
    ScreenKeyboard();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void Offer(QWidget &field, int fingerY);
    bool ShowList(const QWidget &field);
    void PutAway();

    QPointer<QWidget> keys_, field_, listed_;
};
