/*
 * Compares the till with a second, much simpler calculation of the same bill. Eat and AddCharges
 * build a list of items next to the rows in the database; then each random step is done both to
 * the Settlement and to that list, and ToPay works out what the list asks for. The test parameter
 * seeds the random numbers and decides whether amounts are rounded to whole yuan, so a failing
 * bill can be repeated by its number.
 */
#include "rules/settlement/any_discount.h"
#include "tests/rules/settlement/settlement_test.h"

#include <random>

namespace {

// A line on the list of somebody with pencil and paper: a dish, or what the house adds.
struct Item {
    enum Kind { Normal, Return, Gift, MakeUp, Fee };
    Kind kind;
    qint64 id; // -1 on what the house adds
    bool isDrink;
    Quantity quantity;
    Money listed, forMembers;
    Money price = listed;
    // ownRate is what a plan or the cashier gave, rate what holds with the card. Keeping both lets
    // ReadCard take back a gold card's tenth when a plain card follows.
    Rate ownRate = Rate::Whole(1), rate = ownRate;

    Money Amount() const { return kind == Gift ? Money{} : price.Times(quantity, rate); }
};

// A cashier tries discounts, cards, waivers and charges in any order. Whatever he does, the till asks for what the list
// says.
class SettlementByHandTest : public SettlementTest, public testing::WithParamInterface<int> {
protected:
    SettlementByHandTest()
    {
        Plan("88", "0.88");
        Plan("DRINKS", "1.2"); // gives nothing on the rest
        Rule("DRINKS", 0, "03", "0.5");
        dm.printer.WriteFlag("five", "autoround", GetParam() % 3 == 0);
    }

    int Below(int count) { return int(random() % unsigned(count)); }
    template <class Value> Value AnyOf(std::initializer_list<Value> values)
    {
        return values.begin()[Below(int(values.size()))];
    }

    void Eat()
    {
        const QString dish = AnyOf({"啤酒", "红烧肉", "米饭", "香辣蟹"});
        const char *quantity = AnyOf({"1", "2", "1.5", "2.3333"});
        const bool isGift = Below(5) == 0;
        Order("1", dish, quantity, "", isGift ? 2 : 0);
        const Row menu = *dm.db.First("select c_cdmx.*, (select max(id) from c_bkkdmx) as line from c_cdmx "
                                      "where cdmx_cpbh = $1",
                                      Dish(dish));
        const Item eaten{.kind = isGift ? Item::Gift : Item::Normal,
                         .id = menu.Id("line"),
                         .isDrink = dish == "啤酒",
                         .quantity = Quantity(quantity),
                         .listed = menu.Amount("cdmx_cpbzdj"),
                         .forMembers = menu.Amount("cdmx_cphydj")};
        items.push_back(eaten);
        if (isGift || Below(4) > 0) return;
        Order("1", dish, "-1", "", 1);
        dm.db.Execute("update c_bkkdmx set bkkdmx_tcmid = $1 where id = (select max(id) from c_bkkdmx)", eaten.id);
        // The return has the same id as its dish and must stand behind it: ToPay takes the first
        // item with that id for the dish.
        items.push_back(eaten);
        items.back().kind = Item::Return;
        items.back().quantity = Quantity("-1");
    }
    // A private room costs 300 at least, and a tenth for the service, but no more than 100.
    void AddCharges()
    {
        // Summed at list prices, before any discount. For 120 eaten the room adds 180 and the
        // service 12; for 1200 the room adds nothing and the service stops at 100.
        Money eaten;
        for (const Item &item : items) eaten += item.Amount();
        const auto add = [this](Item::Kind kind, Money amount) {
            if (amount > Money{}) items.push_back({kind, -1, false, Quantity("1"), amount, amount});
        };
        add(Item::MakeUp, Money("300") - eaten);
        add(Item::Fee, std::min(eaten.Times(Rate("0.1")), Money("100")));
    }

    // A gold card takes a tenth off all but drinks. Of its rate and another one the lower holds.
    void UseCard()
    {
        for (Item &item : items)
            if (card == gold && !item.isDrink) item.rate = std::min(item.rate, Rate("0.9"));
    }
    void ChoosePlan(Settlement &settlement)
    {
        const bool isForDrinks = Below(2);
        settlement.ApplyDiscountPlan(isForDrinks ? "DRINKS" : "88");
        // The plan for drinks leaves other items at the rate they had, so an earlier 0.88 on a
        // dish survives it.
        for (Item &item : items)
            if (item.isDrink || !isForDrinks) item.ownRate = item.rate = Rate(isForDrinks ? "0.5" : "0.88");
        UseCard();
    }
    void TypeRate(Settlement &settlement)
    {
        AnyDiscount discount(settlement.Lines(), {});
        SettlementLine &line = discount.lines[size_t(Below(int(discount.lines.size())))];
        if (line.IsReturn()) return;
        const Rate rate(AnyOf({"0.755", "0.333", "0.95"}));
        line.isTicked = true;
        EXPECT_EQ(discount.SetRate(rate), "");
        settlement.Take(discount);
        // What the house adds shares the id -1, so the kind has to tell the make-up from the fee.
        // UseCard isn't called here: a typed 0.95 holds even against a gold card's 0.9, until a
        // plan or a card is chosen again.
        for (Item &item : items)
            if (item.id == line.id && (item.kind == Item::MakeUp) == (line.origin == SettlementLine::MakeUp) &&
                item.rate != rate)
                item.ownRate = item.rate = rate;
    }
    void ReadCard(Settlement &settlement)
    {
        const QString before = std::exchange(card, AnyOf({gold, plain}));
        settlement.SelectMember(SettlementLoader(dm).Member(card));
        if (card != before) charged = {}; // nobody pays for another member
        for (Item &item : items) {
            item.price = std::min(item.listed, item.forMembers);
            item.rate = item.ownRate;
        }
        UseCard();
    }
    void Try(Settlement &settlement)
    {
        // A third of what remains, cut to whole fen: 100 gives 33.33. Waive and Charge get the new
        // total, not the addition.
        const Money some = Money::FromUnits(settlement.Sums().remaining.Units() / 300 * 100);
        switch (Below(5)) {
        case 0: return ChoosePlan(settlement);
        case 1: return TypeRate(settlement);
        case 2: return ReadCard(settlement);
        case 3: return settlement.Waive({waived += some, "店庆"}, "0001");
        case 4:
            if (!card.isEmpty()) settlement.Charge({charged += some, ""});
        }
    }

    static std::string Amounts(const std::vector<Money> &amounts)
    {
        QStringList texts;
        for (const Money amount : amounts) texts << amount.Text();
        return texts.join(' ').toStdString();
    }
    Money ToPay()
    {
        Money sum;
        for (Item &item : items) {
            if (item.kind == Item::Return) {
                const Item &returned = *std::ranges::find(items, item.id, &Item::id);
                item.price = returned.price;
                item.rate = returned.rate;
            }
            sum += item.Amount();
        }
        const bool isRounded = GetParam() % 3 == 0;
        // What is cheaper by now isn't paid out: first less is charged, then less is waived.
        Money excess = charged + waived - sum.InFen();
        // Rounding up may leave as much as half a yuan too much: 99.50 becomes 100 and is then
        // waived whole. That is no reason to take anything back.
        if (excess > (isRounded ? Money("0.5") : Money{}))
            for (Money *given : {&charged, &waived}) {
                // With 30 charged, 20 waived and a sum of 45, the excess of 5 lowers the charge to
                // 25 and leaves the waiver alone.
                const Money less = std::clamp(excess, Money{}, *given);
                *given -= less;
                excess -= less;
            }
        const Money rest = sum - charged - waived;
        return isRounded ? rest.WholeYuan() : rest.InFen();
    }

    const QString gold = "0000000001", plain = "0000000003";
    std::mt19937 random{unsigned(GetParam())};
    std::vector<Item> items;
    QString card;
    Money charged, waived;
};

} // namespace

TEST_P(SettlementByHandTest, TheTillAsksForWhatTheListSays)
{
    Seat("1", "B1");
    for (int dishes = 1 + Below(8); dishes > 0; --dishes) Eat();
    AddCharges();
    Settlement settlement = Load("1");
    for (int step = 0; step < 12 && !HasFailure(); ++step) {
        // Has to come before the comparison, as it also lowers charged and waived when the bill
        // has become cheaper.
        const Money due = ToPay();
        const SettlementSums &sums = settlement.Sums();
        EXPECT_EQ(Amounts({sums.due, sums.charged, sums.waived}), Amounts({due, charged, waived})) << "step " << step;
        Try(settlement);
    }
}

// The end isn't included: bills 1 to 12, of which 3, 6, 9 and 12 are rounded.
INSTANTIATE_TEST_SUITE_P(Bills, SettlementByHandTest, testing::Range(1, 13));
