#pragma once

#include "ui/forms/entry_fields.h"

// After a "+" behind a list: an entry that was added is chosen, unless another one was chosen before.
void OfferNew(ChoiceEdit &field, const std::vector<Option> &options);
