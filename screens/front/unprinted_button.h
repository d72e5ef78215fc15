#pragma once

#include "core/database.h"

#include <QToolButton>

struct LoginState;

// "3张小票未打印": below the map while the kitchen lacks tickets. A press names their printers and sets the count back.
class UnprintedButton : public QToolButton {
public:
    UnprintedButton(Database &polling, const LoginState &login);

    void ShowCount(int count);
    qint64 Known() const { return known_; }

private:
    Database &polling_;
    const LoginState &login_;
    qint64 known_ = 0; // the newest ticket that the operator knows of
};
