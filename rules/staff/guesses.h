#pragma once

#include <QString>

#include <functional>

// Does what was typed fit: a password, or another secret? `what` calls it by its name, and `whose` tells it from all
// others. Whoever guesses has to wait, longer after each wrong try, 10 s at most: one that comes sooner throws, and
// tells how long.
bool IsRightGuess(const QString &whose, const std::function<bool()> &fits, const QString &what = "密码");
