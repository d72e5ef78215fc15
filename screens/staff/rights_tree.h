#pragma once

#include "core/rights.h"

#include <QTreeWidget>

// All rights of a module, to be ticked. A heading ticks what stands below it.
class RightsTree : public QTreeWidget {
public:
    RightsTree(Module module, const QString &rights); // what the text doesn't reach isn't granted

    void TickAll(bool on);
    QString Rights() const; // "1" or "0" for each, in their order

private:
    std::vector<QTreeWidgetItem *> leaves_;
};
