/*
 * Plays random evenings with special prices and compares the program with a simple second model of
 * the same rules. Each step visits a bill, moves or copies its dishes, or changes its table, and
 * the test enters the same step in its own book, portion by portion. After each step the amounts
 * in the database must match the book for all bills, and at the end so must the settlements for a
 * member and the report on special prices. The book depends on the order of its portions, because
 * specials are given, passed on and returned by age.
 */
#include "rules/ordering/dish_transfer.h"
#include "rules/reports/marked_lines.h"
#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_loader.h"
#include "rules/table_service/table_change.h"
#include "rules/tables/open_bills.h"
#include "rules/tables/table_choice.h"
#include "tests/rules/ordering/order_test.h"

#include <QMap>

#include <random>

namespace {

// Says yes to everything and accepts the proposed amounts, so that no question stops a random
// step.
class AgreeableOperator : public Prompts {
public:
    void Say(const QString &text) override // only of the tea money, when guests move to the room
    {
        EXPECT_TRUE(text.startsWith("换台后，")) << text.toStdString();
    }
    bool Confirm(const QString &) override { return true; }
    Answer AskYesNoCancel(const QString &) override { return Answer::Yes; }
    std::optional<Money> AskMoney(const QString &, const QString &, Money value) override { return value; }
    bool ShowReport(const ReportData &, ReportOutput) override { return true; }
} agreeable;

// The book refers to a special by its place in the list; the id is needed to find it on the
// program's lines.
struct Special {
    qint64 id;
    QString menu, dish, period;
    int price, memberPrice; // 0: none
    bool isToday;
    int perDay, perTable; // 0: any number
};

// One portion, as its guests remember it.
struct Eaten {
    QString dish;
    int special, price, memberPrice; // `special` is its place in the list; -1: none
    int number;                      // as the first, the second … one of the evening
    bool isSent = false;
    int isBack = 0; // since it was sent: likewise
};

const QString hall = "00000000000001", rooms = "2";
const QStringList dishes = {"0301", "0402"};

// Repeats the prices that the constructor writes into the menus, so both must be changed together.
// The same goes for the member prices in Price.
int UsualPrice(const QString &menu) { return menu == hall ? 78 : 90; }

// Two dishes have several specials on two menus, for some hours, days and portions, and some of them cost the same.
// The test keeps its own book of who pays what.
class SpecialPricesTest : public OrderTest, public testing::WithParamInterface<int> {
protected:
    SpecialPricesTest() : OrderTest(&agreeable)
    {
        // The order matters: the second menu is copied from the first, then all rows get 78 and
        // 70, and the last price update changes those of the second menu to 90 and 80. The large
        // stock keeps shortages out of the test, and the specials that are already there would
        // upset the book.
        dm.db.ExecuteScript("insert into c_cd (cd_bh, cd_mc) values ('2', '包厢');"
                            "insert into c_cdmx (cdmx_cdbh, cdmx_cpbh) select '2', cdmx_cpbh from c_cdmx;"
                            "update c_cdmx set cdmx_cpbzdj = 78, cdmx_cphydj = 70;"
                            "update c_cdmx set cdmx_cpbzdj = 90, cdmx_cphydj = 80 where cdmx_cdbh = '2';"
                            "update c_ctlx set ctlx_cdbh = '2' where ctlx_bh = (select ctxx_ctlxbh from c_ctxx "
                            "where ctxx_bh = 'B1');"
                            "update s_kc set kc_sl = 1000; delete from c_tjcp");
        for (int i = 0; i < 8; ++i) AddSpecial();
        // The bill at A1 from the base class is not entered here and takes no part in the evening.
        for (const char *table : {"A2", "A3", "B1"}) {
            Transaction change(dm.db);
            tables[OpenBills(dm.db).Insert(change, {.table = table, .tableName = table}, dm.login).number] = table;
            change.Commit();
        }
        // One portion at a time, since the book marks a single portion for each return.
        dialogs.dishReturn = [](const ReturnTask &) { return DishReturn{.quantity = Quantity("1")}; };
    }

    // The count must not be 0, so lists passed to AnyOf must have something in them.
    int Below(size_t count) { return int(random() % count); }
    template <class List> auto AnyOf(const List &list) { return list[Below(size_t(list.size()))]; }

    void AddSpecial()
    {
        // Braces evaluate their values from left to right, so one seed gives the same specials
        // each time.
        Special one{0,
                    AnyOf(QStringList{hall, rooms}),
                    AnyOf(dishes),
                    AnyOf(QStringList{"*", "lunch", "dinner"}),
                    AnyOf(QList{20, 30}),
                    AnyOf(QList{0, 12}),
                    Below(5) > 0,
                    AnyOf(QList{0, 2, 5}),
                    AnyOf(QList{0, 1, 3})};
        // A special that is not for today gets the next weekday; the remainder turns Sunday, 7,
        // into Monday, 1.
        const int today = Today().dayOfWeek();
        one.id = Value("insert into c_tjcp (tjcp_cdbh, tjcp_cpbh, tjcp_sdbh, tjcp_bzdj, tjcp_hydj, tjcp_txgsl, "
                       "tjcp_zxgsl, tjcp_xq) values ($1, $2, $3, $4, $5, $6, $7, $8) returning id",
                       one.menu, one.dish, one.period, one.price, one.memberPrice, one.perDay, one.perTable,
                       QString::number(one.isToday ? today : today % 7 + 1))
                     .toLongLong();
        specials.push_back(one);
    }

    // ----- The test's own book -----

    QString MenuOf(const QString &number) { return tables[number].startsWith('A') ? hall : rooms; }
    int SpecialNow(const QString &number, const QString &dish) // the oldest one; -1: none
    {
        // The oldest special that applies is taken even if it is used up. A younger one does not
        // step in for it.
        for (int i = 0; i < int(specials.size()); ++i) {
            const Special &one = specials[i];
            if (one.menu == MenuOf(number) && one.dish == dish && one.isToday &&
                (one.period == "*" || one.period == dm.login.DiningSlotCode))
                return i;
        }
        return -1;
    }
    static int Count(const std::vector<Eaten> &portions, int special)
    {
        return int(
            std::ranges::count_if(portions, [=](const Eaten &one) { return !one.isBack && one.special == special; }));
    }
    int RoomFor(const QString &number, int special) // below 0: too many
    {
        // The day's limit counts the portions of all bills, the other one just those of this bill.
        // With 5 a day, 4 of them eaten, and 3 per table, 1 of them here, there is room for min(1,
        // 2) = 1. The 100 stands for no daily limit.
        int today = 0;
        for (const auto &portions : eaten) today += Count(portions, special);
        const Special &one = specials[special];
        const int left = one.perDay ? one.perDay - today : 100;
        return one.perTable ? std::min(left, one.perTable - Count(eaten[number], special)) : left;
    }
    void Price(const QString &number, Eaten &portion, int special)
    {
        portion.special = special;
        portion.price = special < 0 ? UsualPrice(MenuOf(number)) : specials[special].price;
        portion.memberPrice = special < 0 ? (MenuOf(number) == hall ? 70 : 80) : specials[special].memberPrice;
    }
    void Eat(const QString &number, const QString &dish)
    {
        // Portions are entered one by one, so an order of 3 can get 2 at the special price and the
        // last at the usual one.
        Eaten portion{.dish = dish, .number = ++count};
        const int special = SpecialNow(number, dish);
        Price(number, portion, special >= 0 && RoomFor(number, special) > 0 ? special : -1);
        eaten[number].push_back(portion);
    }
    // The next new portion that costs more gets a special that came free.
    void PassOn(const QString &number, size_t gone)
    {
        const Eaten before = eaten[number][gone];
        // A special is passed on just while it is the one that applies now; one from another meal
        // is not.
        if (before.special < 0 || before.special != SpecialNow(number, before.dish)) return;
        for (size_t i = gone + 1; i < eaten[number].size(); ++i) {
            Eaten &next = eaten[number][i];
            // The portion that gave up the special must already be marked as back, or it would
            // still take up the room that is checked below.
            if (next.dish != before.dish || next.isSent || next.isBack || next.special >= 0) continue;
            if (RoomFor(number, before.special) > 0) Price(number, next, before.special);
            // Ends at the first candidate, even if there was no room for it, as there is none for
            // those behind it either.
            return;
        }
    }
    // Guests keep their specials to the last.
    void GiveBack(const QString &number, size_t pointedAt)
    {
        std::vector<Eaten> &portions = eaten[number];
        size_t gone = pointedAt;
        // If the portion has a special, a later one that was sent at the usual price goes back in
        // its place. With 20 and then 78 on the bill, a return at the first takes off 78.
        for (size_t i = pointedAt + 1; i < portions.size() && portions[pointedAt].special >= 0; ++i)
            if (portions[i].dish == portions[pointedAt].dish && portions[i].isSent && !portions[i].isBack &&
                portions[i].special < 0) {
                gone = i;
                break;
            }
        portions[gone].isBack = ++returns;
        PassOn(number, gone);
    }
    // Finds the portion that was returned earliest among those wanted, or gives the size of the
    // list if there is none.
    template <class Condition> static size_t FirstBack(const std::vector<Eaten> &portions, Condition wanted)
    {
        size_t first = portions.size();
        for (size_t i = 0; i < portions.size(); ++i)
            if (portions[i].isBack && wanted(portions[i]) &&
                (first == portions.size() || portions[i].isBack < portions[first].isBack))
                first = i;
        return first;
    }
    void TakeBack(const QString &number, size_t pointedAt)
    {
        std::vector<Eaten> &portions = eaten[number];
        const QString dish = portions[pointedAt].dish;
        const size_t special = FirstBack(portions,
                                         [&](const Eaten &one) { return one.dish == dish && one.special >= 0; });
        // Undoing a return at the usual price brings back a special first, if one of the same dish
        // was returned too.
        portions[portions[pointedAt].special < 0 && special < portions.size() ? special : pointedAt].isBack = 0;
        const int now = SpecialNow(number, dish);
        // The special may have been passed on in the meantime. With 1 per table there are now 2,
        // so the room is -1, and the newest unsent portion goes back to the usual price. Portions
        // that were sent keep theirs.
        for (size_t i = portions.size(); i-- > 0 && now >= 0 && RoomFor(number, now) < 0;)
            if (portions[i].special == now && !portions[i].isSent) Price(number, portions[i], -1);
    }

    // ----- The evening -----

    int LineOf(const std::function<bool(const OrderLine &)> &isIt)
    {
        // Gives 0 when no line fits, which the caller takes as a failure.
        const auto line = std::ranges::find_if(order.lines, isIt);
        return line == order.lines.end() ? 0 : line->position;
    }
    static bool Is(const OrderLine &line, const Special *special)
    {
        return line.special == (special ? special->id : 0);
    }
    void PressAnything(const QString &number)
    {
        std::vector<Eaten> &portions = eaten[number];
        if (portions.empty() || Below(3) == 0) {
            const QString dish = AnyOf(dishes);
            // The usual price is passed in; it is up to the program to find the special.
            ASSERT_TRUE(commands.AddDish({.dish = {dish}, .price = Money::Whole(UsualPrice(MenuOf(number)))}));
            return Eat(number, dish);
        }
        const size_t any = size_t(Below(portions.size()));
        // A copy, because the steps below change and erase portions.
        const Eaten chosen = portions[any];
        // Portions that agree in all this look the same on the screen. The book must therefore
        // settle on the same one as the program: the first in the list, or among returns the
        // earliest.
        const auto same = [&](const Eaten &one) {
            return one.dish == chosen.dish && one.special == chosen.special && one.isSent == chosen.isSent &&
                   !one.isBack == !chosen.isBack && one.price == chosen.price;
        };
        const size_t first = chosen.isBack ? FirstBack(portions, same)
                                           : size_t(std::ranges::find_if(portions, same) - portions.begin());
        // A return that was not sent yet counts as unsaved here, though its portion was sent.
        // Lines that have been returned in full are skipped, as nothing can be taken from them.
        const int line = LineOf([&](const OrderLine &one) {
            return one.dish == chosen.dish && one.price == Money::Whole(chosen.price) &&
                   Is(one, chosen.special < 0 ? nullptr : &specials[chosen.special]) &&
                   one.IsSaved() == (chosen.isSent && !chosen.isBack) && one.IsReturn() == (chosen.isBack > 0) &&
                   (one.IsReturn() || one.remaining > Quantity{});
        });
        ASSERT_NE(line, 0) << Order().toStdString();
        ASSERT_TRUE(commands.DeleteOrReturnItem(line));
        // The same command means three things: on a return it undoes it, on a sent line it makes a
        // return, and on a new line it removes a portion for good.
        if (chosen.isBack) return TakeBack(number, first);
        if (chosen.isSent) return GiveBack(number, first);
        // Marked first, so that PassOn sees the room that came free, and erased afterwards, when
        // its index is no longer needed.
        portions[first].isBack = ++returns;
        PassOn(number, first);
        portions.erase(portions.begin() + int(first));
    }
    void Visit(const QString &number)
    {
        // Set before the order is opened, so that a bill can hold portions from both meals at
        // their different specials.
        dm.login.DiningSlotCode = AnyOf(QStringList{"lunch", "dinner"});
        order = OpenOrder(dm, number);
        if (Below(3) == 0) { // several at once
            const QString dish = AnyOf(dishes);
            const int quantity = 2 + Below(2);
            EXPECT_TRUE(commands.AddDish({.dish = {dish},
                                          .price = Money::Whole(UsualPrice(MenuOf(number))),
                                          .quantity = Quantity::Whole(quantity)}));
            for (int i = 0; i < quantity; ++i) Eat(number, dish);
        } else {
            for (int presses = Below(8); presses > 0 && !HasFailure(); --presses) {
                PressAnything(number);
                EXPECT_EQ(order.Amount(), Money::Whole(Due(number))) << Order().toStdString();
            }
        }
        OrderSaver(dm, order).Save();
        CloseOrder(dm);
        // Once saved, returns can't be undone any more, so they leave the book. What is left
        // counts as sent.
        std::erase_if(eaten[number], &Eaten::isBack);
        for (Eaten &portion : eaten[number]) portion.isSent = true;
    }
    void MoveAll(const QString &from, const QString &to, bool copies)
    {
        order = OpenOrder(dm, from);
        DishTransfer transfer(dm, order);
        std::vector<int> lines;
        for (const OrderLine &line : transfer.Offered()) lines.push_back(line.position);
        // The book knows just whole bills, so nothing happens unless every line of the order is
        // offered.
        if (from == to || lines.size() != order.lines.size() || lines.empty()) return;
        if (copies) transfer.Copy(lines, {{tables[to], tables[to]}});
        else transfer.Move(lines, {tables[to], tables[to]}, false);
        // The portions take their prices along, even to a table with another menu, and the limits
        // are not checked again. Copies get new numbers and so count as the newest.
        for (Eaten portion : eaten[from]) {
            if (copies) portion.number = ++count;
            eaten[to].push_back(portion);
        }
        // The portions of both bills are put in order of age, on which the rules for returns and
        // specials depend.
        std::ranges::sort(eaten[to], {}, &Eaten::number);
        if (!copies) eaten[from].clear();
    }
    void ChangeTable(const QString &number)
    {
        const QString from = tables[number], to = AnyOf(QStringList{"A4", "A5", "B1"});
        if (tables.values().contains(to)) return;
        MoveBillToTable(dm, {from, from, number}, {to, to, {}}, false);
        // From now on MenuOf gives the menu of the new table for further dishes, while the
        // portions already eaten stay as they were priced.
        tables[number] = to;
    }

    int Due(const QString &number)
    {
        int sum = 0;
        for (const Eaten &portion : eaten[number])
            if (!portion.isBack) sum += portion.price;
        return sum;
    }
    // A member pays his price where there is one.
    void Settle(const QString &number)
    {
        std::optional<Settlement> settlement = SettlementLoader(dm).Load(number);
        settlement->SelectMember(SettlementLoader(dm).Member("0000000003"));
        Money sum;
        for (const SettlementLine &line : settlement->Lines())
            if (line.origin == SettlementLine::Ordered) sum += line.Gross();
        int expected = 0;
        // A special without a member price costs a member the same as anyone: 20 stays 20, but
        // with a member price of 12 he pays 12. Returns need no check, since Visit has erased
        // them.
        for (const Eaten &one : eaten[number]) expected += one.memberPrice ? one.memberPrice : one.price;
        EXPECT_EQ(sum, Money::Whole(expected));
        settlement->Pay(Tender::Cash, {settlement->Sums().remaining, ""});
        SettlementCommit(dm).Commit(*settlement);
    }

    // The parameter is the seed, so an evening that failed can be played again with the same
    // draws.
    std::mt19937 random{unsigned(GetParam())};
    int count = 0, returns = 0;
    std::vector<Special> specials;
    QMap<QString, QString> tables; // of each bill
    QMap<QString, std::vector<Eaten>> eaten;
};

} // namespace

TEST_P(SpecialPricesTest, EachPortionCostsWhatItsOwnSpecialSays)
{
    for (int step = 0; step < 40 && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        // Both may be the same bill; MoveAll then does nothing.
        const QString number = AnyOf(tables.keys()), other = AnyOf(tables.keys());
        // Five draws in eight are visits, so that bills fill up faster than they are moved.
        switch (Below(8)) {
        case 0: MoveAll(number, other, false); break;
        case 1: MoveAll(number, other, true); break;
        case 2: ChangeTable(number); break;
        default: Visit(number);
        }
        // All bills are compared, not just the one that was touched, as a step must not change the
        // prices of others.
        for (const QString &bill : tables.keys())
            EXPECT_EQ(
                Value("select coalesce(trim_scale(sum(bkkdmx_cpzje)), 0) from c_bkkdmx where bkkdmx_bh = $1", bill),
                QString::number(Due(bill)));
    }
    // Once the book and the program disagree, settling would just add further failures.
    if (HasFailure()) return;
    int sold = 0;
    for (const QString &bill : tables.keys()) {
        // Counted before settling; bills without portions are left out of the settlement.
        sold += int(std::ranges::count_if(eaten[bill], [](const Eaten &one) { return one.special >= 0; }));
        if (!eaten[bill].empty()) Settle(bill);
    }
    Money listed;
    for (const Row &row : MarkedLinesSummary(dm.db, {"2000-01-01 00:00", "2999-12-31 23:59"},
                                             MarkedLines::SpecialPrices, MarkedBy::Point, ""))
        listed += row.Amount("sl");
    // The report has to list one unit for each portion at a special price, with copies counted
    // too.
    EXPECT_EQ(listed, Money::Whole(sold));
}

// The upper end is not included, so the seeds are 1 to 5.
INSTANTIATE_TEST_SUITE_P(Evenings, SpecialPricesTest, testing::Range(1, 6));
