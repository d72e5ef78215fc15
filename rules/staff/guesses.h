#pragma once

#include <QString>

#include <functional>

// Does a typed password fit? `whose` tells it from all others. Whoever guesses has to wait, longer after each wrong
// password, 10 s at most: a try that comes sooner throws, and tells how long.
bool IsRightGuess(const QString &whose, const std::function<bool()> &fits, const QString &what = "密码");
