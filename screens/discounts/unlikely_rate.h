#pragma once

#include "core/money.h"

// "0.1" may have been meant as 10 % off. Asks whether `what` costs so little; Enter says no.
bool IsRateMeant(Rate rate, const QString &what, const QString &field);
