#pragma once

#include "ui/forms/entry_fields.h"

// After a "+" behind a list: `added` is what its dialog gave. It is chosen, unless another entry was chosen before.
void OfferNew(ChoiceEdit &field, const std::optional<QString> &added,
              const std::function<std::vector<Option>()> &options);
