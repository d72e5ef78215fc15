#pragma once

#include "core/login_state.h"

#include <QFrame>
#include <QTimer>

// A lock screen locks its operator, not one window: while it stands, the other programs that he has opened on this
// station take no key and no click. Their timers go on.
class LockWatch : public QObject {
public:
    explicit LockWatch(const LoginState &login);

    // The lock screen holds a SingleInstance of this name.
    static QString LockOf(const LoginState &login);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    const LoginState &login_;
    QFrame notice_;
    QTimer hide_;
};
