#pragma once

#include "ui/lists/grid.h"

// What guests may ask of the kitchen. A click on its box, a double click, Space or Enter ticks a row or unticks it.
class RequestCatalogue : public Grid {
public:
    static constexpr const char *allCategories = "-1";

    explicit RequestCatalogue(const Rows &requests);

    void Filter(const QString &text, const QString &category); // by code, request or its mnemonic
    void Untick(const QString &request);                       // it was taken off the list of chosen ones
    Money Fee() const;                                         // of the ticked rows that the filter shows

    std::function<void(const QString &request, bool ticked)> onToggled;
};
