/*
 * Takes dishes off the order on the screen. Delete removes a line or undoes a return; Return
 * leaves the saved line standing and appends one with a negative quantity that names it in
 * returnedLine. Specials that come free go to later portions at the usual price through
 * PassOnSpecials and Reprice, and TakeAgain does the reverse where the limits are exceeded.
 * Reservations are changed before the lines they are for, so one that throws leaves those lines
 * alone. Lines are remembered by position, since the order grows and shrinks meanwhile.
 */
#include "rules/ordering/item_returns.h"

#include "core/station_settings.h"
#include "rules/front_rights.h"
#include "rules/ordering/checked_reservation.h"

namespace {

// What the order has had of a dish since it was read; below 0 when more came back. A saved line only changes on the
// scale, and that takes nothing from anybody.
Quantity Unsaved(const PendingOrder &order, const QString &dish)
{
    // Returns are unsaved lines below 0: 2 new portions and a return of 3 give -1.
    Quantity sum;
    for (const OrderLine &line : order.lines)
        if (!line.IsSaved() && SameCode(line.dish, dish)) sum += line.quantity;
    for (const SetMenuPart &part : order.parts)
        if (!part.id && SameCode(part.dish, dish)) sum += part.quantity;
    return sum;
}

// Another portion of a dish that has special ones, at the usual price.
bool IsDearerThan(const OrderLine &special, const OrderLine &line)
{
    return special.specialPrice && !line.specialPrice && !line.priceWasAgreed && line.price > special.price &&
           !line.needsWeighing && SameCode(line.dish, special.dish);
}

// The specials were sold by then.
bool CameAfter(const OrderLine &special, const OrderLine &line)
{
    return IsDearerThan(special, line) && line.position > special.position && line.kind == LineKind::Normal;
}

} // namespace

bool ItemReturns::Delete(const OrderLine &line, const QString &question)
{
    if (!dm_.prompts.Confirm(question)) return false;
    if (line.IsReturn()) {
        TakeAgain(line);
        return order_.changed = true;
    }
    HeldPortions freed(line, -line.quantity);
    for (const SetMenuPart &part : order_.parts)
        if (part.BelongsTo(line)) freed.all[part.dish] -= part.quantity;
    ReserveUnchecked(dm_, order_, freed);
    // A copy, since `line` may be an element of the order that Remove takes out.
    const OrderLine gone = line;
    order_.Remove(line.position);
    order_.changed = true;
    PassOnSpecials(gone, gone.quantity);
    return true;
}

void ItemReturns::PassOnSpecials(OrderLine special, Quantity freed)
{
    // Positions, because Reprice may append lines while this list is worked off. Saved lines keep
    // their price.
    std::vector<int> next;
    for (const OrderLine &line : order_.lines)
        if (!line.IsSaved() && CameAfter(special, line)) next.push_back(line.position);
    if (next.empty()) return;
    DishPrices now;
    // Reserves nothing and refuses nothing: it serves to read the price and the limits under the
    // locks. The freed portions must be off the order by now, or SpecialsLeft would still count
    // them.
    ReserveUnless(dm_, order_, Recipes(dm_.db, dm_.login, {special.dish}), {},
                  [&](const Availability &, const DishSupply &supply) {
                      now = supply.PricesOf(special.dish);
                      freed = std::min(freed, supply.SpecialsLeft(special.dish).value_or(freed));
                      return QString();
                  });
    if (!now.special || !special.IsSoldAt(*now.special)) return; // it has ended
    // With 3 freed and later lines of 2 and 2, the first takes 2 and the second is split into 1
    // special and 1 usual portion.
    for (const int position : next) freed -= Reprice(position, freed, *now.special);
}

// So many portions of a new line get another price; its others stand on a line of their own. A set menu has one price.
Quantity ItemReturns::Reprice(int position, Quantity most, const DishPrice &price)
{
    OrderLine line = *order_.Find(position), others = line;
    const Quantity some = std::min(most, line.quantity);
    if (some <= Quantity{} || (line.isSetMenu && some < line.quantity)) return {};
    // The same portions are given up at the old price and held at the new one, so TakePrice has to
    // stand between the two Add calls.
    HeldPortions held(line, -some);
    line.quantity = line.remaining = some;
    line.TakePrice(price);
    held.Add(line, some);
    ReserveUnchecked(dm_, order_, held);
    *order_.Find(position) = line;
    others.quantity = others.remaining = others.quantity - some;
    others.amount = others.price.Times(others.quantity);
    // Appending can move the lines in memory, so no reference into them may be used after it.
    if (others.quantity > Quantity{}) order_.AppendNew(others, dm_.login);
    return some;
}

// What came back may be ordered again already: then this is one more. The guests keep the specials of this dish that
// they had; beyond the limits those that were ordered last cost what they usually do.
void ItemReturns::TakeAgain(OrderLine back)
{
    const std::vector<Returned> items = SpecialsFirst(back);
    Quantities dishes;
    // A return's portions are below 0, so the sign is turned. Temporary dishes have no code and
    // need no reservation.
    for (const auto &[dish, quantity] : order_.PortionsOf(back))
        if (!dish.isEmpty()) dishes[dish] = -quantity;
    DishPrices now;
    Quantity beyond;
    const auto check = [&](const Availability &available, DishSupply &supply) {
        QString refusal;
        for (const auto &[dish, quantity] : dishes) {
            // Only what goes beyond the order as it was read needs checking: after a return of 2,
            // taking 2 back gives min(2, -2 + 2) = 0, but with 1 ordered anew since then it gives
            // 1.
            const Quantity more = std::min(quantity, Unsaved(order_, dish) + quantity);
            if (refusal.isEmpty()) refusal = available.Refusal({dish, more});
        }
        // Counted first, so that SpecialsLeft sees the portions that come back. 1 too many gives
        // -1 and so `beyond` is 1; when some are left it is negative, and Reprice then does
        // nothing.
        for (const Returned &item : items) supply.SellAt(order_.Find(item.line)->OrderedAt(), item.quantity);
        now = supply.PricesOf(back.dish);
        beyond = -supply.SpecialsLeft(back.dish).value_or(Quantity{});
        return refusal;
    };
    QStringList codes;
    for (const auto &[dish, quantity] : dishes) codes << dish;
    if (!codes.isEmpty()) ReserveChecked(dm_, order_, Recipes(dm_.db, dm_.login, codes), dishes, check);

    for (const Returned &item : items) {
        OrderLine &line = *order_.Find(item.line);
        // The saved line can be returned again by as much.
        for (OrderLine &returned : order_.lines)
            if (returned.id == line.returnedLine) returned.remaining += item.quantity;
        line.quantity += item.quantity;
        line.amount = line.price.Times(line.quantity, line.rate);
        // A return that is undone in part stays with the rest; at 0 it goes.
        if (line.quantity == Quantity{}) order_.Remove(item.line);
    }
    // Latest lines first, because those lose the special price first.
    std::vector<int> last;
    for (const OrderLine &line : order_.lines)
        if (now.special && !line.IsSaved() && line.kind == LineKind::Normal && line.IsSoldAt(*now.special) &&
            SameCode(line.dish, back.dish))
            last.insert(last.begin(), line.position);
    for (const int position : last) beyond -= Reprice(position, beyond, now.usual);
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
        .ofWholeOrder = int(WholeOrder().size()),
    });
    if (!how) return false;
    if (how->wholeOrder) TakeBack(WholeOrder(), *how);
    else if (exactly) TakeBack({{EqualAtUsualPrice(line), *exactly, line.requests}}, *how);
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
    // Take a special line of 2 and a later one of 1 at the usual price: giving back 2 takes the 1
    // first, then 1 of the specials. `add` lowers `quantity`; what the lines can't cover is
    // dropped.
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

// Of two set menus with the same dishes, too. Otherwise the kitchen has to know which one it is.
int ItemReturns::EqualAtUsualPrice(const OrderLine &line) const
{
    const auto isEqual = [&](const OrderLine &other) {
        // Only an untouched set menu will do, as it goes back whole.
        return line.isSetMenu && other.IsSaved() && CameAfter(line, other) && other.remaining == other.quantity &&
               order_.PortionsOf(other) == order_.PortionsOf(line);
    };
    const auto other = std::ranges::find_if(order_.lines, isEqual);
    return other == order_.lines.end() ? line.position : other->position;
}

// Of what came back and isn't saved yet.
std::vector<ItemReturns::Returned> ItemReturns::SpecialsFirst(const OrderLine &back) const
{
    std::vector<Returned> items;
    // Turned above 0, as are the lines' quantities below. With returns of -1 special and -2 usual,
    // undoing the usual one restores the special portion first, then 1 of the usual ones.
    Quantity left = -back.quantity;
    const auto add = [&](const OrderLine &from) {
        const Quantity some = std::min(left, -from.quantity);
        if (some > Quantity{}) items.push_back({from.position, some, {}});
        left -= some;
    };
    for (const OrderLine &other : order_.lines)
        if (!other.IsSaved() && other.IsReturn() && !back.isSetMenu && IsDearerThan(other, back)) add(other);
    add(back);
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
        // Set menus come back whole, so their parts are freed in full.
        for (const SetMenuPart &part : order_.parts)
            if (part.BelongsTo(line)) freed.all[part.dish] -= part.quantity;
    }
    ReserveUnchecked(dm_, order_, freed);
    for (const Returned &item : items) AddReturnLine(item, how);
    // Only after the last return line is on the order, so the limits are counted without the
    // portions that go back.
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
    // A set menu goes back whole, so its amount is simply negated; for other dishes it is worked
    // out from the quantity returned.
    back.amount = saved.isSetMenu ? -saved.amount : -saved.price.Times(quantity, saved.rate);
    back.reason = how.reason.trimmed();
    back.requests = item.requests;
    back.otherFee = {};
    back.remaining = {};
    // Needs a line with an id, which means a saved one.
    back.returnedLine = *saved.id;
    back.printsReturn = how.printTicket;
    back.printsHurry = false;
    const int position = order_.AppendNew(back, dm_.login).position;

    // The count is taken before the loop and each part is copied, because push_back lengthens the
    // vector and may move it.
    const size_t count = order_.parts.size();
    for (size_t i = 0; i < count; ++i) {
        SetMenuPart part = order_.parts[i];
        if (!part.BelongsTo(saved)) continue;
        // Without an id the copy counts as new, so Unsaved adds its negative quantity; it hangs on
        // the return line by position.
        part.id.reset();
        part.savedLine = 0;
        part.unsavedLine = position;
        part.quantity = -part.quantity;
        part.amount = -part.amount;
        part.remaining = {};
        order_.parts.push_back(part);
    }
}
