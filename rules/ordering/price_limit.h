#pragma once

#include "core/money.h"

// A lower price is a discount wherever it is typed: an operator's limit holds for all reductions of a line together,
// against the price it was first saved with. Answers why it is too low; an empty text when it isn't. A limit of 0 is
// none.
QString WhyTooCheap(Money price, Money firstPrice, Rate lowestRate);
