#pragma once

#include "core/database.h"

#include <QFrame>
#include <QPropertyAnimation>
#include <QTimer>

class Grid;

// The reminders that are due, in a corner of the screen. It takes no keys, and goes by itself unless somebody clicks
// it.
class TFremind : public QFrame {
public:
    TFremind();

    void Show(const Rows &due); // below those that it still shows
    Rows Withdraw();            // hides it at once; returns what it showed

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void FollowDialog();
    void FadeOut();

    Grid *list_;
    QTimer closing_;
    QPropertyAnimation fading_;
};
