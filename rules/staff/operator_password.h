#pragma once

#include "core/database.h"

// Is it his? `who` is his row of c_czy. Whoever guesses has to wait, longer after each wrong password, 10 s at most: a
// try that comes sooner throws, and tells how long.
bool IsPasswordOf(const Row &who, const QString &typed);
