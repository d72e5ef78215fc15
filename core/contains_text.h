#pragma once

#include "core/database.h"

// A typed text as the pattern that finds it anywhere.
inline QString ContainsText(const QString &typed) { return '%' + LikeText(typed.trimmed()) + '%'; }
