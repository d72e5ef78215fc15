#include "rules/ordering/item_returns.h"

#include "core/station_settings.h"
#include "rules/front_rights.h"
#include "rules/ordering/checked_reservation.h"

namespace {

// What the order has had of a dish since it was read; below 0 when more came back. A saved line only changes on the
// scale, and that takes nothing from anybody.
Money Unsaved(const PendingOrder &order, const QString &dish)
{
    Money sum;
    for (const OrderLine &line : order.lines)
        if (!line.IsSaved() && SameCode(line.cpbh, dish)) sum += line.cpsl;
    for (const SetMenuPart &part : order.parts)
        if (!part.id && SameCode(part.tccpbh, dish)) sum += part.tccpsl;
    return sum;
}

} // namespace

bool ItemReturns::Delete(const OrderLine &line, const QString &question)
{
    if (!dm_.prompts.Confirm(question)) return false;
    HeldPortions freed;
    freed.Add(line, -line.cpsl);
    for (const SetMenuPart &part : order_.parts)
        if (part.BelongsTo(line)) freed.all[part.tccpbh] -= part.tccpsl;
    if (!line.IsReturn()) ReserveUnchecked(dm_, order_, freed);
    else if (!TakeAgain(line, freed.all)) return false;

    if (line.IsReturn())
        for (OrderLine &returned : order_.lines)
            if (returned.id == line.tcmid) returned.cphcsl -= line.cpsl;
    order_.Remove(line.autoid);
    order_.changed = true;
    return true;
}

// What came back may be ordered again already: then this is one more.
bool ItemReturns::TakeAgain(const OrderLine &line, Quantities dishes)
{
    dishes.erase(QString());
    if (dishes.empty()) return true;
    QStringList codes;
    for (const auto &[dish, quantity] : dishes) codes << dish;
    const auto check = [&](const Availability &available, DishSupply &supply) {
        QString refusal;
        for (const auto &[dish, quantity] : dishes) {
            const Money more = std::min(quantity, Unsaved(order_, dish) + quantity);
            const bool isLine = SameCode(dish, line.cpbh);
            const SaleLimits limits = isLine ? supply.LimitsOf(line) : SaleLimits();
            if (refusal.isEmpty()) refusal = available.Refusal({dish, more}, limits);
            if (isLine && line.specialPrice) supply.SellSpecials(dish, quantity);
        }
        return refusal;
    };
    return ReserveChecked(dm_, order_, Recipes(dm_.db, dm_.login, codes), dishes, check);
}

bool ItemReturns::Return(const OrderLine &line)
{
    if (!CheckRight(FrontRight::returnDishes)) return false;
    if (const QString reason = WhyNot(line); !reason.isEmpty()) {
        dm_.prompts.Say("菜品[" + line.cpmc + "]" + reason);
        return false;
    }
    const Money returnable = line.sftc ? line.cpsl : line.cphcsl;
    const auto how = dialogs_.dishReturn({
        .line = line,
        .returnable = returnable,
        .preset = line.sftc ? returnable : std::min(returnable, Money::Whole(1)),
        .onlyWhole = line.sftc,
        .reasonIsOptional = PrinterIni::returnReasonIsOptional.In(dm_.printer),
    });
    if (!how) return false;
    const std::vector<Returned> items = how->wholeOrder ? WholeOrder()
                                                        : std::vector<Returned>{
                                                              {line.autoid, line.sftc ? line.cpsl : how->quantity}};
    TakeBack(items, *how);
    order_.changed = true;
    return true;
}

QString ItemReturns::WhyNot(const OrderLine &line) const
{
    if (line.IsGift()) return "已经赠送。可以先取消赠送，再进行退菜操作！";
    if (line.cpzt == ServingState::Returned) return "已经退菜！";
    const Money left = line.sftc ? line.cphcsl : order_.OrderedQuantity(line);
    return left > Money{} ? "" : "在本单上的可退数量已经为零！";
}

std::vector<ItemReturns::Returned> ItemReturns::WholeOrder() const
{
    std::vector<Returned> items;
    for (const OrderLine &line : order_.lines)
        if (line.IsSaved() && !line.IsGift() && line.cpzt != ServingState::Returned && line.cphcsl > Money{})
            items.push_back({line.autoid, line.sftc ? line.cpsl : line.cphcsl});
    return items;
}

void ItemReturns::TakeBack(const std::vector<Returned> &items, const DishReturn &how)
{
    HeldPortions freed;
    for (const Returned &item : items) {
        const OrderLine &line = *order_.Find(item.line);
        freed.Add(line, -item.quantity);
        for (const SetMenuPart &part : order_.parts)
            if (part.BelongsTo(line)) freed.all[part.tccpbh] -= part.tccpsl;
    }
    ReserveUnchecked(dm_, order_, freed);
    for (const Returned &item : items) AddReturnLine(*order_.Find(item.line), item.quantity, how);
}

void ItemReturns::AddReturnLine(OrderLine &line, Money quantity, const DishReturn &how)
{
    line.cphcsl = line.sftc ? Money{} : line.cphcsl - quantity;
    if (line.cphcsl <= Money{}) line.sfdyccd = false;
    const OrderLine saved = line; // the order grows below

    OrderLine back = saved;
    back.cpsl = -quantity;
    back.cpzt = ServingState::Returned;
    back.cpywzt = LineKind::Return;
    back.cpzje = saved.sftc ? -saved.cpzje : -quantity.Times(saved.cpdj, saved.cpdzl);
    back.yy = how.reason.trimmed();
    back.qtfy = back.cphcsl = {};
    back.tcmid = *saved.id;
    back.sfdytcd = how.printTicket;
    back.sfdyccd = false;
    const int autoid = order_.AppendNew(back, dm_.login).autoid;

    const size_t count = order_.parts.size();
    for (size_t i = 0; i < count; ++i) {
        SetMenuPart part = order_.parts[i];
        if (!part.BelongsTo(saved)) continue;
        part.id.reset();
        part.savedLine = 0;
        part.unsavedLine = autoid;
        part.tccpsl = -part.tccpsl;
        part.tccpzje = -part.tccpzje;
        part.tccphcsl = {};
        order_.parts.push_back(part);
    }
}
