#include "rules/ordering/item_returns.h"

#include "core/station_settings.h"
#include "rules/front_rights.h"
#include "rules/ordering/checked_reservation.h"

namespace {

// What the order has had of a dish since it was read; below 0 when more came back. A saved line only changes on the
// scale, and that takes nothing from anybody.
Quantity Unsaved(const PendingOrder &order, const QString &dish)
{
    Quantity sum;
    for (const OrderLine &line : order.lines)
        if (!line.IsSaved() && SameCode(line.dish, dish)) sum += line.quantity;
    for (const SetMenuPart &part : order.parts)
        if (!part.id && SameCode(part.dish, dish)) sum += part.quantity;
    return sum;
}

// Another portion of a dish whose specials were sold by then, so that it has the usual price.
bool CameAfter(const OrderLine &special, const OrderLine &line)
{
    return special.specialPrice && !line.specialPrice && !line.priceWasAgreed && line.price > special.price &&
           line.position > special.position && line.kind == LineKind::Normal && !line.needsWeighing &&
           SameCode(line.dish, special.dish);
}

} // namespace

bool ItemReturns::Delete(const OrderLine &line, const QString &question)
{
    if (!dm_.prompts.Confirm(question)) return false;
    HeldPortions freed(line, -line.quantity);
    for (const SetMenuPart &part : order_.parts)
        if (part.BelongsTo(line)) freed.all[part.dish] -= part.quantity;
    if (line.IsReturn()) TakeAgain(line, freed.all);
    else ReserveUnchecked(dm_, order_, freed);

    if (line.IsReturn())
        for (OrderLine &returned : order_.lines)
            if (returned.id == line.returnedLine) returned.remaining -= line.quantity;
    const OrderLine gone = line;
    order_.Remove(line.position);
    order_.changed = true;
    PassOnSpecials(gone, gone.quantity);
    return true;
}

void ItemReturns::PassOnSpecials(OrderLine special, Quantity freed)
{
    std::vector<int> next;
    for (const OrderLine &line : order_.lines)
        if (!line.IsSaved() && CameAfter(special, line)) next.push_back(line.position);
    for (const int position : next) {
        OrderLine &line = *order_.Find(position);
        const Quantity some = std::min(freed, line.quantity);
        if (some <= Quantity{} || (line.isSetMenu && some < line.quantity)) continue;
        HeldPortions held;
        held.all[line.dish] = {};
        held.specials[line.dish] = some;
        ReserveUnchecked(dm_, order_, held);
        freed -= some;
        OrderLine others = line;
        others.quantity = others.remaining = line.quantity - some;
        others.amount = others.price.Times(others.quantity);
        line.quantity = line.remaining = some;
        line.TakePrice({*special.specialPrice, special.memberPrice, true});
        if (others.quantity > Quantity{}) order_.AppendNew(others, dm_.login);
    }
}

// What came back may be ordered again already: then this is one more.
void ItemReturns::TakeAgain(const OrderLine &line, Quantities dishes)
{
    dishes.erase(QString());
    if (dishes.empty()) return;
    QStringList codes;
    for (const auto &[dish, quantity] : dishes) codes << dish;
    const auto check = [&](const Availability &available, DishSupply &supply) {
        QString refusal;
        for (const auto &[dish, quantity] : dishes) {
            const Quantity more = std::min(quantity, Unsaved(order_, dish) + quantity);
            const bool isLine = SameCode(dish, line.dish);
            const SaleLimits limits = isLine ? supply.LimitsOf(line) : SaleLimits();
            if (refusal.isEmpty()) refusal = available.Refusal({dish, more}, limits);
            if (isLine && line.specialPrice) supply.SellSpecials(dish, quantity);
        }
        return refusal;
    };
    ReserveChecked(dm_, order_, Recipes(dm_.db, dm_.login, codes), dishes, check);
}

bool ItemReturns::Return(const OrderLine &line, std::optional<Quantity> exactly)
{
    RequireRight(FrontRight::returnDishes);
    if (const QString reason = WhyNot(line); !reason.isEmpty()) throw Error("菜品[" + line.name + "]" + reason);
    if (line.isSetMenu) exactly = line.quantity;
    const Quantity returnable = exactly.value_or(line.remaining);
    const auto how = dialogs_.dishReturn({
        .line = line,
        .returnable = returnable,
        .preset = exactly.value_or(std::min(returnable, Quantity::Whole(1))),
        .onlyWhole = exactly.has_value(),
        .reasonIsOptional = PrinterIni::returnReasonIsOptional.In(dm_.printer),
    });
    if (!how) return false;
    if (how->wholeOrder) TakeBack(WholeOrder(), *how);
    else if (exactly) TakeBack({{line.position, *exactly, line.requests}}, *how);
    else TakeBack(SpecialsLast(line, how->quantity), *how);
    order_.changed = true;
    return true;
}

QString ItemReturns::WhyNot(const OrderLine &line) const
{
    if (line.IsGift()) return "已经赠送。可以先取消赠送，再进行退菜操作！";
    if (line.serving == ServingState::Returned) return "已经退菜！";
    const Quantity left = line.isSetMenu ? line.remaining : order_.OrderedQuantity(line);
    return left > Quantity{} ? "" : "在本单上的可退数量已经为零！";
}

// Guests who give back one of several portions keep those that were promised at the special price.
std::vector<ItemReturns::Returned> ItemReturns::SpecialsLast(const OrderLine &line, Quantity quantity) const
{
    std::vector<Returned> items;
    const auto add = [&](const OrderLine &from) {
        const Quantity some = std::min(quantity, from.remaining);
        if (some > Quantity{}) items.push_back({from.position, some, line.requests});
        quantity -= some;
    };
    for (const OrderLine &other : order_.lines)
        if (other.IsSaved() && CameAfter(line, other)) add(other);
    add(line);
    return items;
}

std::vector<ItemReturns::Returned> ItemReturns::WholeOrder() const
{
    std::vector<Returned> items;
    for (const OrderLine &line : order_.lines)
        if (line.IsSaved() && !line.IsGift() && line.serving != ServingState::Returned && line.remaining > Quantity{})
            items.push_back({line.position, line.isSetMenu ? line.quantity : line.remaining, line.requests});
    return items;
}

void ItemReturns::TakeBack(const std::vector<Returned> &items, const DishReturn &how)
{
    HeldPortions freed;
    for (const Returned &item : items) {
        const OrderLine &line = *order_.Find(item.line);
        freed.Add(line, -item.quantity);
        for (const SetMenuPart &part : order_.parts)
            if (part.BelongsTo(line)) freed.all[part.dish] -= part.quantity;
    }
    ReserveUnchecked(dm_, order_, freed);
    for (const Returned &item : items) AddReturnLine(item, how);
    for (const Returned &item : items) PassOnSpecials(*order_.Find(item.line), item.quantity);
}

void ItemReturns::AddReturnLine(const Returned &item, const DishReturn &how)
{
    OrderLine &line = *order_.Find(item.line);
    const Quantity quantity = item.quantity;
    line.remaining = line.isSetMenu ? Quantity{} : line.remaining - quantity;
    if (line.remaining <= Quantity{}) line.printsHurry = false;
    const OrderLine saved = line; // the order grows below

    OrderLine back = saved;
    back.quantity = -quantity;
    back.serving = ServingState::Returned;
    back.kind = LineKind::Return;
    back.amount = saved.isSetMenu ? -saved.amount : -saved.price.Times(quantity, saved.rate);
    back.reason = how.reason.trimmed();
    back.requests = item.requests;
    back.otherFee = {};
    back.remaining = {};
    back.returnedLine = *saved.id;
    back.printsReturn = how.printTicket;
    back.printsHurry = false;
    const int position = order_.AppendNew(back, dm_.login).position;

    const size_t count = order_.parts.size();
    for (size_t i = 0; i < count; ++i) {
        SetMenuPart part = order_.parts[i];
        if (!part.BelongsTo(saved)) continue;
        part.id.reset();
        part.savedLine = 0;
        part.unsavedLine = position;
        part.quantity = -part.quantity;
        part.amount = -part.amount;
        part.remaining = {};
        order_.parts.push_back(part);
    }
}
