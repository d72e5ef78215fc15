/*
 * Refills the list after an addition, but first asks whether nothing was chosen, as new options
 * may change that.
 */
#include "ui/forms/offer_new.h"

void OfferNew(ChoiceEdit &field, const std::optional<QString> &added,
              const std::function<std::vector<Option>()> &options)
{
    if (!added) return;
    const bool isWanted = field.currentIndex() < 0;
    field.SetOptions(options());
    if (isWanted) field.SetValue(*added);
}
