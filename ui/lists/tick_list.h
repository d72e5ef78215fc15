#pragma once

#include "ui/forms/entry_fields.h"
#include "ui/lists/grid.h"

// A list from which several entries are ticked, by a click or the space bar; a right click ticks all or none.
class TickList : public Grid {
public:
    TickList(const QString &caption, const std::vector<Option> &options, const QStringList &ticked);

    QStringList Value() const; // codes of what is ticked, in the order of the list
    std::vector<SeenRow> Chosen() const;

private:
    void TickCurrent(bool ticked);
};
