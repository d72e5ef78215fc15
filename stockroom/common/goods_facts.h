#pragma once

#include "ui/forms/facts_panel.h"

namespace stockroom {

// The code comes first and is shown whole.
inline FactsPanel *GoodsFacts(const FactsPanel::Fact &code, const std::vector<FactsPanel::Fact> &others)
{
    auto *facts = new FactsPanel(2);
    ShownText *shown = facts->Add(code);
    shown->setMinimumWidth(shown->sizeHint().width());
    for (const FactsPanel::Fact &other : others) facts->Add(other);
    return facts;
}

} // namespace stockroom
