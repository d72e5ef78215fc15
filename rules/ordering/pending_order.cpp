#include "rules/ordering/pending_order.h"

#include "rules/stock/quantities.h"

Money PendingOrder::TakenQuantity(const QString &dish) const
{
    Money sum;
    for (const OrderLine &line : lines)
        if (SameCode(line.cpbh, dish)) sum += line.cpsl;
    for (const SetMenuPart &part : parts)
        if (SameCode(part.tccpbh, dish)) sum += part.tccpsl;
    return sum;
}

Money PendingOrder::OrderedQuantity(const QString &dish) const
{
    Money sum;
    for (const OrderLine &line : lines)
        if (SameCode(line.cpbh, dish) && line.cpywzt != LineKind::Gift) sum += line.cpsl;
    return sum;
}
