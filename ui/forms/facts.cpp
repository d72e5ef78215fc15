/*
 * Builds a grid of captions and read-only values, two facts to a row, and leaves it to the caller
 * to install. The value columns 1 and 3 share the spare width.
 */
#include "ui/forms/facts.h"

#include "ui/forms/entry_fields.h"

#include <QGridLayout>

QGridLayout *FactsLayout(const std::vector<Fact> &facts)
{
    auto *rows = new QGridLayout;
    rows->setHorizontalSpacing(8);
    rows->setColumnStretch(1, 1);
    rows->setColumnStretch(3, 1);
    for (int place = 0; place < int(facts.size()); ++place) {
        const Fact &fact = facts[size_t(place)];
        auto *caption = new QLabel(fact.caption);
        caption->setProperty("role", "caption");
        auto *value = new ShownText(fact.value);
        value->setProperty("role", fact.role);
        caption->setBuddy(value);
        // Even places go to columns 0 and 1, odd ones to 2 and 3: place 5 lands in row 2, with its
        // caption in column 2 and its value in column 3.
        rows->addWidget(caption, place / 2, place % 2 * 2);
        rows->addWidget(value, place / 2, place % 2 * 2 + 1);
    }
    return rows;
}
