/*
 * Plays the work that a station does at its tables: each function picks a random place, bill, dish
 * or settlement, runs the program's own rules on it and tells how that ended. Most go through
 * OnAnyPlace, which gives a command as the map does while lambdas stand in for the screens. What a
 * deed is to leave is told to the station through AboutToSave before the call that saves it.
 * TableWork lists the functions under the names of their kinds of work.
 */
#include "rules/accounts/settled_bills.h"
#include "rules/ordering/dish_transfer.h"
#include "rules/ordering/order_commands.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/order_saver.h"
#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_loader.h"
#include "rules/table_service/bill_merging.h"
#include "rules/table_service/cancel_opening.h"
#include "rules/table_service/guest_opening.h"
#include "rules/table_service/order_then_settle.h"
#include "rules/table_service/table_change.h"
#include "rules/tables/tables.h"
#include "screens/front/pos_commands.h"
#include "tests/storm/house.h"
#include "tests/storm/station.h"
#include "tests/storm/witness.h"
#include "tests/support/refusal.h"

#include <QScopeGuard>

namespace {

// Traces hold Money whatever they count, so one bill, one gift or one moved line is a whole unit
// of it. It has to equal the amount 1 that the triggers note.
const Money one = Money::Whole(1);

// As the map shows it. Nothing when there is no such place.
std::optional<TableChoice> AnyPlace(Station &station, TableState wanted, const QString &except = {})
{
    // Open bills by the name of their table. The lookup by [] below adds an empty number for a
    // table without a bill, and that is what makes the place count as free.
    std::map<QString, QString> bills;
    for (const Row &bill : station.dm.db.Query("select bkkd_zctmc, bkkd_bh from c_bkkd where bkkd_sfzd = 1"))
        bills[bill.Text("bkkd_zctmc")] = bill.Text("bkkd_bh");
    std::vector<TableChoice> places;
    // For Free the number must be empty, for any other state it must not be. A name in except is
    // passed over, so that a dish never gets its own table as target.
    for (const auto &[table, name] : House::places)
        if (bills[name].isEmpty() == (wanted == TableState::Free) && name != except)
            places.push_back({table, name, bills[name], wanted});
    return places.empty() ? std::nullopt : std::optional(station.dice.AnyOf(places));
}

// Gives the command as the map does. Its screens are played by functions.
bool OnAnyPlace(Station &station, TableCommand command, const FrontScreens &screens = {})
{
    // Only opening needs a table without a bill. The other commands work on one that has a bill.
    const auto place = AnyPlace(station,
                                command == TableCommand::OpenForGuests ? TableState::Free : TableState::Occupied);
    if (place) PosCommands(station.dm, screens, [] {}).Run(command, *place);
    // Tells only that there was a place to try, not that the command went through. The callers
    // keep the outcome in a variable of their own.
    return place.has_value();
}

// Opens the order of a random occupied table, lets work change it, and passes on what work
// returns. When the command ends without reaching the ordering screen, the end stays Refused.
Deed::End OnAnyOrder(Station &station, const std::function<Deed::End(PendingOrder &)> &work)
{
    Deed::End end = Deed::Refused;
    const FrontScreens screens{.ordering = [&](const OpenBill &bill, const QStringList &) {
        PendingOrder order = OpenOrder(station.dm, bill.number);
        // Closes the order on each way out of the lambda, also when work throws or returns early.
        const auto close = qScopeGuard([&] { CloseOrder(station.dm); });
        end = work(order);
        return OrderingEnd::Closed;
    }};
    return OnAnyPlace(station, TableCommand::Order, screens) ? end : Deed::NothingToDo;
}

// After a refusal the operator presses the button once more.
void PressTwice(const std::function<void()> &action)
{
    // The first refusal is swallowed. The second try runs outside RefusalOf, so an error in it
    // goes on to the caller, which then doesn't get as far as returning Saved.
    if (!RefusalOf(action).isEmpty()) action();
}

// Works out the portions to announce from the lines that aren't saved yet: new lines of 2 and 3
// make a trace of 5. Order and Return both end here.
Deed::End Save(Station &station, PendingOrder &order)
{
    Quantity portions;
    for (const OrderLine &line : order.lines)
        if (!line.IsSaved()) portions += line.quantity;
    // Without unsaved lines, or when they cancel out, there is nothing to announce and the order
    // isn't saved.
    if (portions == Quantity{}) return Deed::Refused;
    station.AboutToSave({{Trace::Portions, portions.As<Money>()}});
    OrderSaver saver(station.dm, order);
    PressTwice([&] { saver.Save(); });
    return Deed::Saved;
}

// The lambda registers two guests in place of the screen. The end turns to Saved only once accept
// has returned.
Deed::End Open(Station &station)
{
    Deed::End end = Deed::Refused;
    const FrontScreens screens{.registration = [&](const RegistrationTask &task) {
        station.AboutToSave({{Trace::Opened, one}});
        task.accept({.guests = 2});
        end = Deed::Saved;
        return RegistrationEnd::Accepted;
    }};
    return OnAnyPlace(station, TableCommand::OpenForGuests, screens) ? end : Deed::NothingToDo;
}

// No screen comes between the command and the change, so the trace is announced before a place is
// even looked for. Without a place the end is NothingToDo, and then the verdict asks only that no
// transaction was left, whatever was announced.
Deed::End Cancel(Station &station)
{
    station.AboutToSave({{Trace::Cancelled, one}});
    bool hasPlace = false;
    const Deed::End end = station.SavedUnlessToldOtherwise(
        [&] { hasPlace = OnAnyPlace(station, TableCommand::CancelOpening); });
    return hasPlace ? end : Deed::NothingToDo;
}

// Draws one to three dishes of one to three portions each, so at most 9 portions are picked. The
// same dish may come up twice.
Deed::End Order(Station &station)
{
    return OnAnyOrder(station, [&](PendingOrder &order) {
        const OrderDialogs dialogs{.setMenu = [](SetMenuChoice &choice) { choice.Accept(); }};
        for (int dishes = station.dice.Between(1, 3); dishes > 0; --dishes) {
            // Each name in House::dishes must be in c_cpxx, since value() throws when there is no
            // row.
            const Row dish = station.dm.db
                                 .First("select * from c_cpxx where cpxx_mc = $1", station.dice.AnyOf(House::dishes))
                                 .value();
            const Quantity quantity = Quantity::Whole(station.dice.Between(1, 3));
            const DishPick pick{.dish = dish.Text("cpxx_bh"), .price = dish.Amount("cpxx_bzdj"), .quantity = quantity};
            // A refused dish is left out and the rest goes on. If all are refused and nothing else
            // is unsaved, Save ends as Refused.
            RefusalOf([&] { OrderCommands(station.dm, order, dialogs).AddDish(pick); }); // then without it
        }
        return Save(station, order);
    });
}

// Takes a random line back by way of the return dialog. Save then reads the trace from the unsaved
// lines, so nothing about the return has to be worked out here.
Deed::End Return(Station &station)
{
    return OnAnyOrder(station, [&](PendingOrder &order) {
        if (order.lines.empty()) return Deed::NothingToDo;
        // Accepts the quantity that the dialog presets, and backs out when that is zero.
        const OrderDialogs dialogs{.dishReturn = [&](const ReturnTask &task) {
            const bool wholeOrder = station.dice.OneIn(3);
            return task.preset > Quantity{} ? std::optional(DishReturn{task.preset, "点错了", wholeOrder, true})
                                            : std::nullopt;
        }};
        OrderCommands(station.dm, order, dialogs).DeleteOrReturnItem(station.dice.AnyOf(order.lines).position);
        return Save(station, order);
    });
}

Deed::End Gift(Station &station)
{
    return OnAnyOrder(station, [&](PendingOrder &order) {
        if (order.lines.empty()) return Deed::NothingToDo;
        const OrderDialogs dialogs{.giftReason = [](const OrderLine &) { return QString("老顾客"); }};
        // Asked before the announcement: when GiftItem declines, the order isn't saved.
        if (!OrderCommands(station.dm, order, dialogs).GiftItem(station.dice.AnyOf(order.lines).position))
            return Deed::Refused;
        // The witness notes 1 for a line whose bkkdmx_cpywzt changes, in either direction and
        // whatever its quantity.
        station.AboutToSave({{Trace::Gifts, one}});
        OrderSaver(station.dm, order).Save();
        return Deed::Saved;
    });
}

// With the other table held too.
Deed::End OnAnyDish(Station &station,
                    const std::function<Deed::End(DishTransfer &, const OrderLine &, const TransferTarget &)> &work)
{
    return OnAnyOrder(station, [&](PendingOrder &order) {
        DishTransfer transfer(station.dm, order);
        const std::vector<OrderLine> offered = transfer.Offered();
        // The order's own table is left out. Without a second occupied table there is nothing to
        // do.
        const auto target = AnyPlace(station, TableState::Occupied, order.tableName);
        if (offered.empty() || !target) return Deed::NothingToDo;
        // Lives until work has returned, so the target stays locked throughout the transfer.
        const TableLock lock = TableLock::Take(target->displayName);
        return work(transfer, station.dice.AnyOf(offered), {target->code, target->displayName});
    });
}

Deed::End MoveDish(Station &station)
{
    return OnAnyDish(station, [&](DishTransfer &transfer, const OrderLine &line, const TransferTarget &target) {
        // The line itself goes to the other bill and the witness counts lines here, so a line of 3
        // portions leaves 1. Copying it leaves 3 portions instead.
        station.AboutToSave({{Trace::LinesMoved, one}});
        PressTwice([&] { transfer.Move({line.position}, target, true); });
        return Deed::Saved;
    });
}

Deed::End CopyDish(Station &station)
{
    return OnAnyDish(station, [&](DishTransfer &transfer, const OrderLine &line, const TransferTarget &target) {
        // Comes before the announcement, so a dish that isn't available ends the deed before its
        // trace is told.
        transfer.MustBeAvailable({line.position}, true);
        station.AboutToSave({{Trace::Portions, line.quantity.As<Money>()}});
        return station.SavedUnlessToldOtherwise([&] { transfer.Copy({line.position}, {target}); });
    });
}

Deed::End ChangeTable(Station &station)
{
    Deed::End end = Deed::Refused;
    const FrontScreens screens{.changeTable = [&](const TableChoice &from, const TableLock &) {
        // The free table is looked for only when the screen opens. Without one the lambda returns
        // early and the end stays Refused.
        const auto to = AnyPlace(station, TableState::Free);
        if (!to) return;
        station.AboutToSave({{Trace::Moved, one}});
        MoveBillToTable(station.dm, from, *to, true);
        end = Deed::Saved;
    }};
    return OnAnyPlace(station, TableCommand::ChangeTable, screens) ? end : Deed::NothingToDo;
}

// Draws a bill that stands alone and a host that either stands alone too or is already linked. The
// linked ones are added only after the first draw, so the bill itself is never one of them.
Deed::End Merge(Station &station)
{
    BillMerging merging(station.dm);
    std::vector<TTableInfo> hosts = merging.Standalone();
    if (hosts.empty()) return Deed::NothingToDo;
    const TTableInfo bill = station.dice.AnyOf(hosts);
    for (const TTableInfo &linked : merging.Linked()) hosts.push_back(linked);
    const TTableInfo host = station.dice.AnyOf(hosts);
    // Both draws can hit the same bill, and do so for certain when it is the only one.
    if (host.bill == bill.bill) return Deed::NothingToDo;
    station.AboutToSave({{Trace::Linked, one}});
    return station.SavedUnlessToldOtherwise([&] {
        // A host without a master bill forms a new group with the bill. Otherwise the bill joins
        // the group that the host belongs to.
        if (host.masterBill.isEmpty()) merging.Combine(bill, host);
        else merging.Join(bill, host.masterBill);
    });
}

Deed::End Split(Station &station)
{
    BillMerging merging(station.dm);
    const std::vector<TTableInfo> linked = merging.Linked();
    if (linked.empty()) return Deed::NothingToDo;
    const TTableInfo bill = station.dice.AnyOf(linked);
    // With no amounts due, the verdict still wants exactly one transaction for a saved split. The
    // zero notes on the watched tables supply it.
    station.AboutToSave({}); // what becomes of the other bills depends on the group; the books look at that
    return station.SavedUnlessToldOtherwise([&] { merging.Split(bill); });
}

// A member pays with what is on his card or charges it to his account. The rest is cash.
void Pay(Station &station, Settlement &settlement)
{
    if (!station.dice.OneIn(4)) {
        const QString member = station.dice.AnyOf(House::members);
        std::vector<CardItem> cards = CardItems(Packages(station.dm.db).Usable(member), settlement.Lines());
        // Only a card without an objection from WhyNot may be ticked, and of those about one in
        // three is.
        for (CardItem &card : cards) card.isTicked = station.dice.OneIn(3) && card.WhyNot().isEmpty();
        settlement.SelectMember(SettlementLoader(station.dm).Member(member), cards);
        // Read after the cards are chosen, so that it is what they leave to pay.
        const Money due = settlement.Sums().remaining;
        if (station.dice.OneIn(2)) settlement.Charge({due, "月底"});
        else settlement.Pay(Tender::StoredValue, {std::min(due, settlement.Member().balance), ""});
    }
    // The remainder is read anew, after the member's share. Up to 20 yuan more than needed is
    // handed over, so 20 due brings between 20 and 40.
    settlement.Pay(Tender::Cash, {settlement.Sums().remaining + Money::Whole(station.dice.Between(0, 20)), ""});
}

Deed::End Settle(Station &station)
{
    Deed::End end = Deed::Refused;
    const FrontScreens screens{.settlement = [&](const OpenBill &bill) -> std::function<void()> {
        std::optional<Settlement> settlement = SettlementLoader(station.dm).Load(bill.number);
        if (!settlement) return {};
        // Has to come before the announcement, whose sums depend on how the bill is paid.
        Pay(station, *settlement);
        // The same sum that the witness takes from bkjz_ssje and bkjz_gzje: 70 due and 30 charged
        // make 100 yuan settled.
        station.AboutToSave(
            {{Trace::Settlements, one}, {Trace::Settled, settlement->Sums().due + settlement->Sums().charged}});
        PressTwice([&] { SettlementCommit(station.dm).Commit(*settlement); });
        end = Deed::Saved;
        return {};
    }};
    return OnAnyPlace(station, TableCommand::Settle, screens) ? end : Deed::NothingToDo;
}

Deed::End Reverse(Station &station)
{
    // Settlements aren't on the map, so this deed goes to the three newest directly. Several
    // stations may well draw the same one.
    const Rows latest = station.dm.db.Query("select id, bkjz_bh from c_bkjz order by id desc limit 3");
    if (latest.empty()) return Deed::NothingToDo;
    const Row settlement = station.dice.AnyOf(latest);
    // Deleting a settlement is noted as -1. Its yuan are noted only on insertion, so no sum is due
    // here.
    station.AboutToSave({{Trace::Settlements, -one}});
    return SavedIf(SettledBills(station.dm).ReverseSettlement(settlement.Text("bkjz_bh"), settlement.Id()));
}

} // namespace

std::vector<Work> TableWork()
{
    return {
        {"open a table", 5, Open},
        {"cancel an opening", 3, Cancel},
        {"order", 7, Order},
        {"return", 4, Return},
        {"give free", 2, Gift},
        {"move a dish", 4, MoveDish},
        {"copy a dish", 2, CopyDish},
        {"change tables", 3, ChangeTable},
        {"merge", 4, Merge},
        {"split", 3, Split},
        {"settle", 8, Settle},
        {"reverse", 4, Reverse},
        Handover(),
    };
}
