/*
 * Carries out what the operator does to the lines of a pending order, from adding dishes to gifts,
 * prices and notes. A command finds its line by position, asks what it must know, then changes the
 * order in memory and flags it as changed. It answers false when the operator cancels or nothing
 * fits, and throws Error with a text when a rule forbids it. Extra portions of a dish go through
 * Sell, which checks and reserves them first, except on the scale; fewer portions go through
 * TakeOff or ItemReturns.
 */
#include "rules/ordering/order_commands.h"

#include "core/comma_text.h"
#include "core/pinyin.h"
#include "rules/catalogue/dish.h"
#include "rules/front_rights.h"
#include "rules/ordering/checked_reservation.h"
#include "rules/ordering/item_returns.h"
#include "rules/ordering/price_limit.h"
#include "rules/stock/checked_product.h"

#include <algorithm>

bool OrderCommands::AddDish(DishPick pick)
{
    if (pick.quantity <= Quantity{}) pick.quantity = Quantity::Whole(1);
    const QString &code = pick.dish.code;
    const Recipes::Asked recipes = Recipes::Ask(dm_.db, dm_.login, {code});
    // An id of 0 accepts the code as it is; another id must belong to the same row, so a code that
    // was given to a new dish isn't mistaken for the old one.
    const auto found = dm_.db.First("select *, (select cpxl_mc from c_cpxl where cpxl_bh = cpxx_xlbh) from c_cpxx "
                                    "where cpxx_bh = $1 and $2::bigint in (id, 0)",
                                    code, pick.dish.id);
    if (!found) throw Error("菜品[" + code + "]已经不存在！");
    const Row &dish = *found;
    if (const QString refusal = Availability::NotOnSale(dish); !refusal.isEmpty()) throw Error(refusal);
    // Kept before the dialog overwrites pick.price; a line with a market price stores it as
    // listedPrice.
    const Money listed = pick.price;
    if (!AskQuantityAndPrice(dish, pick)) return false;
    CheckedProduct(pick.price, pick.quantity);

    const bool isSetMenu = dish.Flag("cpxx_sftcxm");
    const std::vector<Sale> sales = Sell({code, pick.quantity}, pick.price, Recipes(dm_.login, {code}, recipes),
                                         isSetMenu);
    if (sales.empty()) return false;
    // Sell was asked to hold no portions for a set menu; the choice gets its first Sale and
    // decides whether the dish is added.
    if (isSetMenu) {
        SetMenuChoice choice(dm_, order_, code, sales.front());
        dialogs_.setMenu(choice);
        return choice.IsAccepted();
    }
    // Sell may split the quantity over several prices, and each Sale becomes a line of its own: of
    // 3 portions, 2 may still get the special price and 1 the usual one.
    for (const Sale &sale : sales) {
        OrderLine line = OrderLine::Of(dish, sale.quantity, sale.price);
        if (line.hasMarketPrice) line.listedPrice = listed;
        order_.AppendNew(line, dm_.login);
    }
    return true;
}

// Beyond the limits of a special its guests are asked once whether they want the dish all the same.
std::vector<Sale> OrderCommands::Sell(const Portion &portion, std::optional<Money> shown, const Recipes &recipes,
                                      bool isSetMenu)
{
    // The check below answers either a refusal or the question about the limits. Both come back
    // from ReserveUnless as text, and question tells them apart afterwards.
    std::vector<Sale> sales;
    QString question;
    const auto check = [&](const Availability &available, DishSupply &supply) {
        sales = supply.Sell(portion, shown);
        const QString refusal = available.Refusal(portion), beyond = supply.BeyondLimits(portion.dish, sales);
        if (!refusal.isEmpty() || beyond.isEmpty() || order_.atUsualPrice.contains(portion.dish)) return refusal;
        return question = beyond + "<br>确定继续点菜吗？";
    };
    const QString refusal = ReserveUnless(
        dm_, order_, recipes, isSetMenu ? Quantities() : Quantities{{portion.dish, portion.quantity}}, check);
    if (refusal.isEmpty()) return sales;
    if (refusal != question) throw Error(refusal);
    if (!dm_.prompts.Confirm(question)) return {};
    // The second run finds the dish in atUsualPrice and no longer asks, but it checks and reserves
    // anew, since supplies may have changed while the question was open.
    order_.atUsualPrice.insert(portion.dish);
    return Sell(portion, shown, recipes, isSetMenu);
}

bool OrderCommands::AskQuantityAndPrice(const Row &dish, DishPick &pick) const
{
    const QString name = dish.Trimmed("cpxx_mc");
    // The market price dialog also settles the quantity, so asksQuantity doesn't matter for it.
    if (Dish::AsksPrice(dish)) {
        const auto market = dialogs_.marketPrice(name, {pick.price, pick.quantity});
        if (market) {
            pick.price = market->price;
            pick.quantity = market->quantity;
        }
        return market.has_value();
    }
    if (!pick.asksQuantity) return true;
    const auto typed = dm_.prompts.AskQuantity("菜品[" + name + "]的消费数量为：", "添加消费项目", pick.quantity);
    pick.quantity = typed.value_or(Quantity{});
    return pick.quantity > Quantity{};
}

bool OrderCommands::AddTemporaryDish()
{
    RequireRight(FrontRight::temporaryDishes);
    const auto dish = dialogs_.temporaryDish();
    if (!dish) return false;
    // The line has no dish code, so nothing is reserved for it, and ChangeQuantity recognises such
    // lines by that. If several categories bear the name, the one with the lowest code is taken.
    order_.AppendNew(
        {
            .mnemonic = MakeMnemonicCode(dish->name),
            .name = dish->name.trimmed(),
            .category = dm_.db.Value("select cpxl_bh from c_cpxl where cpxl_mc = $1 order by cpxl_bh limit 1",
                                     dish->category.trimmed()),
            .unit = dish->unit.trimmed(),
            .quantity = dish->quantity,
            .price = dish->price,
            .finalPrice = dish->price,
            .amount = CheckedProduct(dish->price, dish->quantity),
            .cost = dish->cost,
            .isTemporary = true,
            .requests = dish->note.trimmed(),
            .otherFee = dish->fee,
            .remaining = dish->quantity,
            .categoryName = dish->category.trimmed(),
        },
        dm_.login);
    return true;
}

bool OrderCommands::ChangeQuantity(int position, QuantityChange change)
{
    OrderLine *line = order_.Find(position);
    if (!line || !line->CanChangeQuantity()) return false;
    const Quantity one = Quantity::Whole(1);
    if (change == QuantityChange::OneLess) {
        // The last portion, or a fraction such as 0.5, can't lose a whole one: the line is deleted
        // after a question.
        if (line->quantity <= one)
            return ItemReturns(dm_, order_, dialogs_).Delete(*line, "确定要删除菜品[" + line->name + "]吗？");
        return TakeOff(*line, one);
    }
    Quantity more = one;
    if (change == QuantityChange::Typed) {
        const auto typed = AskNewQuantity(*line, "修改项目的消费数量", "消费数量", "菜品");
        if (!typed) return false;
        // A typed number is a new total: on a line of 3, 5 gives 2 more and 1 gives -2, which goes
        // to TakeOff as 2.
        more = *typed - line->quantity;
    }
    if (line->dish.isEmpty()) return AddQuantity(*line, more);
    return more > Quantity{} ? AddPortions(*line, more) : TakeOff(*line, -more);
}

bool OrderCommands::TakeOff(OrderLine &line, Quantity less)
{
    // A negative quantity gives held portions back. PassOnSpecials comes last and gets a copy of
    // the lowered line, together with the quantity that became free.
    ReserveUnchecked(dm_, order_, HeldPortions(line, -less));
    AddQuantity(line, -less);
    ItemReturns(dm_, order_, dialogs_).PassOnSpecials(line, less);
    return true;
}

// They cost what the dish costs now. At another price than the line's they stand on one of their own.
bool OrderCommands::AddPortions(const OrderLine &line, Quantity more)
{
    const OrderLine ordered = line; // the order grows below
    const auto shown = ordered.specialPrice ? std::nullopt : std::optional(ordered.price);
    const std::vector<Sale> sales = Sell({ordered.dish, more}, shown, Recipes(dm_.db, dm_.login, {ordered.dish}),
                                         false);
    for (const Sale &sale : sales) {
        // A sale at the line's own price and special joins the line, which is found again by
        // position since AppendNew may have moved it. With 2 portions at 8.00 and a third at
        // 10.00, the third starts a new line that keeps the other details, such as the requests.
        if (sale.price.price == ordered.price && sale.price.special == ordered.special) {
            AddQuantity(*order_.Find(ordered.position), sale.quantity);
            continue;
        }
        OrderLine others = ordered;
        others.quantity = others.remaining = sale.quantity;
        others.TakePrice(sale.price);
        order_.AppendNew(others, dm_.login);
    }
    return !sales.empty();
}

bool OrderCommands::ConfirmWeight(int position)
{
    OrderLine *line = order_.Find(position);
    if (!line || !line->CanBeWeighed()) return false;
    const auto weight = AskNewQuantity(*line, "对需要称重的菜品进行称重确认", "称重数量", "项目");
    if (!weight) return false;
    // First what counts as a return, then the rest as a plain change. Saved as 2.5 and now 2: 0.5
    // is returned and more is 0. Ordered as 2, never weighed and now 2.343: SoldWeight is 0,
    // nothing is returned and more is 0.343.
    if (const Quantity less = SoldWeight(*line) - *weight; less > Quantity{}) {
        if (!ItemReturns(dm_, order_, dialogs_).Return(*line, less)) return false;
        line = order_.Find(position);                        // the order has grown
        if (line->remaining == Quantity{}) return Changed(); // all of it went back
    }
    const Quantity more = *weight - line->remaining;
    ReserveUnchecked(dm_, order_, HeldPortions(*line, more)); // it lies on the scale, whether sold out by now or not
    line->isWeighed = true;
    return AddQuantity(*line, more);
}

// What was weighed and saved is sold, unless it was returned: less is a return.
Quantity OrderCommands::SoldWeight(const OrderLine &line) const
{
    // A line that was saved unweighed gives 0, so any weight counts as its first.
    const auto saved = std::ranges::find(order_.loaded, line.id, &OrderLine::id);
    return saved != order_.loaded.end() && saved->isWeighed ? saved->quantity - line.ReturnedQuantity() : Quantity{};
}

std::optional<Quantity> OrderCommands::AskNewQuantity(const OrderLine &line, const QString &title, const QString &what,
                                                      const QString &noun) const
{
    const auto typed = dm_.prompts.AskQuantity("修改菜品[" + line.name + "]的" + what + "为：", title, line.remaining);
    if (!typed) return {};
    CheckedProduct(line.price, *typed);
    if (*typed <= Quantity{}) throw Error(noun + "[" + line.name + "]的消费数量只能是大于零的数！");
    return typed;
}

// Books the difference only: 1 less at 30.00 and a rate of 90% lowers the amount by 27.00. A gift
// keeps its amount of 0. Nothing is reserved here, so for a dish the caller does that first.
bool OrderCommands::AddQuantity(OrderLine &line, Quantity more)
{
    line.quantity += more;
    line.remaining += more;
    if (!line.IsGift()) line.amount += line.price.Times(more, line.rate);
    return Changed();
}

bool OrderCommands::DeleteOrReturnItem(int position)
{
    const OrderLine *line = order_.Find(position);
    if (!line) return false;
    ItemReturns returns(dm_, order_, dialogs_);
    return line->IsSaved() ? returns.Return(*line) : returns.Delete(*line, "确定要删除[" + line->name + "]吗？");
}

bool OrderCommands::GiftItem(int position)
{
    OrderLine *line = order_.Find(position);
    if (!line) return false;
    RequireRight(FrontRight::giveDishes);
    // Returns stand as lines below 0 and lower the sum: a line of 2 with a return of 1 leaves 1,
    // and 2 > 1 refuses. The test also runs before a gift is undone.
    Quantity ordered;
    for (const OrderLine &other : order_.lines)
        if (SameDish(other, *line)) ordered += other.quantity;
    if (line->serving == ServingState::Returned || line->ReturnedQuantity() > Quantity{} || line->quantity > ordered)
        throw Error("菜品[" + line->name + "]已经退菜。不能进行赠送！");

    if (line->IsGift()) {
        if (!dm_.prompts.Confirm("确定要取消菜品[" + line->name + "]的赠送吗？")) return false;
        line->kind = LineKind::Normal;
        line->givenBy.clear();
        line->amount = line->price.Times(line->quantity, line->rate);
        return Changed();
    }
    const auto reason = dialogs_.giftReason(*line);
    if (!reason) return false;
    line->kind = LineKind::Gift;
    line->givenBy = dm_.login.OperatorName;
    line->amount = {};
    line->reason = reason->trimmed();
    return Changed();
}

bool OrderCommands::ChangeMarketPrice(int position,
                                      const std::function<std::optional<Money>(const OrderLine &)> &askPrice)
{
    const OrderLine *line = order_.Find(position);
    if (!line) return false;
    if (!line->hasMarketPrice) throw Error("项目[" + line->name + "]不是时价项目，不允许修改单价！");
    if (line->IsReturn()) throw Error("项目[" + line->name + "]已经退菜，不允许修改单价！");
    const auto price = askPrice(*line);
    if (!price) return false;
    // Checked before the loop, so that a refused price leaves no line changed.
    MustNotBeTooCheap(*line, *price);
    CheckedProduct(*price, line->quantity);
    const bool isDiscount = *price < SavedPrice(*line);
    for (OrderLine &one : order_.lines) {
        // Returns of this line follow its price, or the guests would get back another price than
        // they pay: at 80.00 without a discount, a line of 2 has 160.00 and its return of 1 has
        // -80.00.
        if (&one != line && !(line->id && one.returnedLine == *line->id)) continue;
        if (isDiscount) one.lowestRate = dm_.login.DiscountRateLimit;
        one.price = *price;
        one.finalPrice = price->Times(one.rate);
        if (!line->IsGift()) one.amount = price->Times(one.quantity, one.rate);
    }
    return Changed();
}

// 0 on a new line: its price is still being agreed.
Money OrderCommands::SavedPrice(const OrderLine &line) const
{
    // Taken from the loaded lines, so an unsaved change doesn't move the mark: saved at 88, raised
    // to 100 and then set to 90 is no discount.
    const auto saved = std::ranges::find(order_.loaded, line.id, &OrderLine::id);
    return line.IsSaved() && saved != order_.loaded.end() ? saved->price : Money{};
}

// Guests and kitchen know the price of a saved line: less is a discount.
void OrderCommands::MustNotBeTooCheap(const OrderLine &line, Money price) const
{
    const Money saved = SavedPrice(line);
    if (price >= saved) return;
    RequireRight(FrontRight::anyDiscount);
    // The rate of the line counts too: 80.00 at 90% is judged as 72.00, against the first price if
    // the line has one.
    const QString refusal = WhyTooCheap(price.Times(line.rate), line.firstPrice.value_or(saved),
                                        dm_.login.DiscountRateLimit);
    if (!refusal.isEmpty()) throw Error(refusal);
}

bool OrderCommands::HurryItem(const Lines &lines, bool printTicket)
{
    if (lines.empty()) return false;
    RequireRight(FrontRight::hurryDishes);
    QStringList refusals;
    bool hurried = false;
    for (const int position : lines) {
        OrderLine *line = order_.Find(position);
        if (!line) continue;
        if (const QString reason = WhyNotHurry(*line); !reason.isEmpty()) {
            refusals << "菜品[" + line->name + "]" + reason;
            continue;
        }
        ++line->hurries;
        if (printTicket) line->printsHurry = true;
        hurried = Changed();
    }
    // Thrown after the loop: the other lines stay hurried and the order stays changed even when
    // this reports refusals.
    if (!refusals.isEmpty()) throw Error(refusals.join("<br>"));
    return hurried;
}

QString OrderCommands::WhyNotHurry(const OrderLine &line) const
{
    if (line.serving == ServingState::Missing) return "现在无法制作。不能进行催菜！";
    if (line.serving == ServingState::Served) return "已经上菜。不能再进行催菜！";
    const bool returned = line.serving == ServingState::Returned ||
                          (line.IsSaved() && line.isSetMenu && line.remaining <= Quantity{});
    return returned || order_.OrderedQuantity(line) <= Quantity{} ? "已经退菜。不能进行催菜！" : "";
}

bool OrderCommands::EditCookingNote(int position)
{
    const OrderLine *line = order_.Find(position);
    if (!line) return false;
    RequireRight(FrontRight::cookingRequests);
    CookingNoteTask task{.requests = ReadCommaText(line->requests)};
    for (const OrderLine &dish : order_.lines)
        if (!dish.IsReturn() && (!dish.IsSaved() || !order_.HasReturnOf(dish)))
            task.dishes.push_back({dish.position, dish.name, dish.position == position});
    const auto note = dialogs_.cookingNote(task);
    if (!note) return false;
    for (const int chosen : note->dishes)
        if (OrderLine *dish = order_.Find(chosen)) {
            // The note replaces the requests and the fee of each chosen dish; the line it was
            // opened from changes only if it is chosen too.
            dish->requests = WriteCommaText(note->requests).trimmed();
            dish->otherFee = note->fee;
        }
    return !note->dishes.empty() && Changed();
}

bool OrderCommands::SetOrderingEmployee(int position)
{
    OrderLine *line = order_.Find(position);
    const auto employee = line ? dialogs_.employee(*line) : std::nullopt;
    if (!employee) return false;
    for (OrderLine &one : order_.lines) {
        // With forAllLines the whole order is taken in, also saved lines and returns.
        if (&one != line && !employee->forAllLines) continue;
        one.takenBy = employee->name.trimmed();
        one.takenById = employee->id;
    }
    return Changed();
}

bool OrderCommands::SetItemState(const Lines &lines, ServingState state)
{
    bool changed = false;
    for (const int position : lines) {
        OrderLine *line = order_.Find(position);
        if (!line || line->IsReturn()) continue;
        line->serving = state;
        changed = Changed();
    }
    return changed;
}

bool OrderCommands::Changed()
{
    // Answers true so that a command can end with this call.
    order_.changed = true;
    return true;
}
