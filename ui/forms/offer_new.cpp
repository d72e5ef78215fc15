#include "ui/forms/offer_new.h"

#include <algorithm>

void OfferNew(ChoiceEdit &field, const std::vector<Option> &options)
{
    const auto added = std::ranges::find_if(options,
                                            [&](const Option &option) { return field.findData(option.code) < 0; });
    const bool isWanted = field.currentIndex() < 0 && added != options.end();
    field.SetOptions(options);
    if (isWanted) field.SetValue(added->code);
}
