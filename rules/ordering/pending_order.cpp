#include "rules/ordering/pending_order.h"

#include "core/moment_text.h"

#include <algorithm>

namespace {

// What tells dishes without a code apart: the line that they were first ordered on.
qint64 FirstLine(const OrderLine &line) { return line.tcmid ? line.tcmid : line.id.value_or(-line.autoid); }

} // namespace

bool SameDish(const OrderLine &a, const OrderLine &b)
{
    return a.cpbh.isEmpty() && b.cpbh.isEmpty() ? FirstLine(a) == FirstLine(b) : SameCode(a.cpbh, b.cpbh);
}

OrderLine *PendingOrder::Find(int autoid)
{
    const auto found = std::find_if(lines.begin(), lines.end(),
                                    [&](const OrderLine &line) { return line.autoid == autoid; });
    return found == lines.end() ? nullptr : &*found;
}

std::vector<int> PendingOrder::AllLines() const
{
    std::vector<int> all;
    for (const OrderLine &line : lines) all.push_back(line.autoid);
    return all;
}

OrderLine &PendingOrder::Append(OrderLine line)
{
    line.autoid = ++lastAutoid;
    return lines.emplace_back(std::move(line));
}

OrderLine &PendingOrder::AppendNew(OrderLine line, const LoginState &login)
{
    line.id.reset();
    line.bh = bill;
    line.kssj = MinuteText();
    line.czy = login.OperatorName;
    changed = true;
    return Append(std::move(line));
}

void PendingOrder::Remove(int autoid)
{
    const auto line = std::find_if(lines.begin(), lines.end(),
                                   [&](const OrderLine &one) { return one.autoid == autoid; });
    if (line == lines.end()) return;
    std::erase_if(parts, [&](const SetMenuPart &part) { return part.BelongsTo(*line); });
    std::erase_if(loaded, [&](const OrderLine &before) { return before.id == line->id; });
    lines.erase(line);
}

Money PendingOrder::Quantity() const
{
    Money sum;
    for (const OrderLine &line : lines) sum += line.cpsl;
    return sum;
}

Money PendingOrder::Amount() const
{
    Money sum;
    for (const OrderLine &line : lines) sum += line.cpzje;
    return sum;
}

Money PendingOrder::SpecialsOf(const QString &dish) const
{
    Money sum;
    for (const OrderLine &line : lines)
        if (line.specialPrice && SameCode(line.cpbh, dish)) sum += line.cpsl;
    return sum;
}

Money PendingOrder::OrderedQuantity(const OrderLine &dish) const
{
    Money sum;
    for (const OrderLine &line : lines)
        if (SameDish(line, dish) && !line.IsGift()) sum += line.cpsl;
    return sum;
}

bool PendingOrder::HasReturnOf(const OrderLine &dish) const
{
    return std::ranges::any_of(lines,
                               [&](const OrderLine &line) { return SameDish(line, dish) && line.cpsl <= Money{}; });
}
