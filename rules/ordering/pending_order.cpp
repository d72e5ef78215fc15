/*
 * Keeps the lines of an order and the parts of its set menus together. Append numbers the lines,
 * and a part finds its line by the saved id or, until there is one, by this number. AppendFrom and
 * Remove therefore treat a line and its parts as one unit. Totals are summed from the lines at
 * each call, so nothing has to be updated when a line changes.
 */
#include "rules/ordering/pending_order.h"

#include "core/moment_text.h"

#include <algorithm>

namespace {

// What tells dishes without a code apart: the line that they were first ordered on.
qint64 FirstLine(const OrderLine &line)
{
    return line.returnedLine ? line.returnedLine : line.id.value_or(-line.position);
}

} // namespace

bool SameDish(const OrderLine &a, const OrderLine &b)
{
    return a.dish.isEmpty() && b.dish.isEmpty() ? FirstLine(a) == FirstLine(b) : SameCode(a.dish, b.dish);
}

QString ContentsText(const std::vector<OrderLine> &lines)
{
    QStringList dishes;
    Money sum;
    for (const OrderLine &line : lines) {
        dishes << line.name + "×" + line.quantity.Shortest();
        sum += line.amount;
    }
    return "金额：" + sum.Text() + "元，菜品：" + dishes.join("、");
}

OrderLine *PendingOrder::Find(int position)
{
    const auto found = std::find_if(lines.begin(), lines.end(),
                                    [&](const OrderLine &line) { return line.position == position; });
    // Points into the vector: adding or removing lines may leave it dangling.
    return found == lines.end() ? nullptr : &*found;
}

std::vector<int> PendingOrder::AllLines() const
{
    std::vector<int> all;
    for (const OrderLine &line : lines) all.push_back(line.position);
    return all;
}

OrderLine &PendingOrder::Append(OrderLine line)
{
    // Counts from 1, because 0 in SetMenuPart::unsavedLine means no line. The number isn't the
    // index: after a removal the later lines keep theirs.
    line.position = ++lastPosition;
    return lines.emplace_back(std::move(line));
}

OrderLine &PendingOrder::AppendNew(OrderLine line, const LoginState &login)
{
    // The line may be a copy of a saved one. With its old id it would pass for that row of the
    // bill.
    line.id.reset();
    line.bill = bill;
    line.orderedAt = MinuteText();
    line.operatorName = login.OperatorName;
    changed = true;
    return Append(std::move(line));
}

void PendingOrder::AppendFrom(const PendingOrder &other, const OrderLine &line)
{
    // Append numbers a copy. `line` keeps its old position, by which BelongsTo finds its parts in
    // the other order; unsaved parts are then moved to the new position, saved ones still follow
    // the id.
    const int position = Append(line).position;
    for (SetMenuPart part : other.parts) {
        if (!part.BelongsTo(line)) continue;
        if (!line.id) part.unsavedLine = position;
        parts.push_back(part);
    }
}

void PendingOrder::Remove(int position)
{
    const auto line = std::find_if(lines.begin(), lines.end(),
                                   [&](const OrderLine &one) { return one.position == position; });
    if (line == lines.end()) return;
    // `line` points into `lines` and both conditions read it, so the line itself has to go last.
    std::erase_if(parts, [&](const SetMenuPart &part) { return part.BelongsTo(*line); });
    std::erase_if(loaded, [&](const OrderLine &before) { return before.id == line->id; });
    lines.erase(line);
}

Quantities PendingOrder::PortionsOf(const OrderLine &line) const
{
    // Part quantities are for the whole line already and aren't multiplied: two set menus with two
    // portions of rice each give 2 of the set menu and 4 of rice. A dish that is in it twice is
    // added up.
    Quantities portions{{line.dish, line.quantity}};
    for (const SetMenuPart &part : parts)
        if (part.BelongsTo(line)) portions[part.dish] += part.quantity;
    return portions;
}

Quantity PendingOrder::TotalQuantity() const
{
    Quantity sum;
    for (const OrderLine &line : lines) sum += line.quantity;
    return sum;
}

Money PendingOrder::Amount() const
{
    Money sum;
    for (const OrderLine &line : lines) sum += line.amount;
    return sum;
}

Quantity PendingOrder::SoldAt(const QString &dish, const DishPrice &special) const
{
    Quantity sum;
    // Returned lines have quantities below 0, so 3 sold and 1 returned give 2.
    for (const OrderLine &line : lines)
        if (line.IsSoldAt(special) && SameCode(line.dish, dish)) sum += line.quantity;
    return sum;
}

Quantity PendingOrder::OrderedQuantity(const OrderLine &dish) const
{
    Quantity sum;
    // Earlier returns lower the sum: of 3 ordered with 1 returned, 2 can still be returned.
    for (const OrderLine &line : lines)
        if (SameDish(line, dish) && !line.IsGift()) sum += line.quantity;
    return sum;
}

bool PendingOrder::HasReturnOf(const OrderLine &dish) const
{
    return std::ranges::any_of(
        lines, [&](const OrderLine &line) { return SameDish(line, dish) && line.quantity <= Quantity{}; });
}
