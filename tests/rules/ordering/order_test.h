/*
 * Gives the ordering tests a seated bill, an open order and the commands that work on it, with
 * functions in place of the dialogs. A test puts its answers into the members, changes the order
 * through commands, and calls Save to write it and load it afresh. The text helpers turn the order
 * in memory and the reservations in the database into one line each, so that a test can compare
 * them before and after a step.
 */
#pragma once

#include "rules/ordering/order_commands.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/order_saver.h"
#include "tests/support/test_database.h"

// An ordering screen on a bill at A1, without the screen. Each dialog answers what the test has put there; nothing
// cancels it.
class OrderTest : public DataModuleTest {
protected:
    explicit OrderTest(Prompts *boxes = nullptr) : DataModuleTest(TestDatabase::Demonstration, boxes)
    {
        Seat(bill, "A1");
        order = OpenOrder(dm, bill);
        // The functions read the members when they are called, so a test can change an answer
        // between two commands.
        dialogs = {
            .marketPrice = [this](const QString &, const MarketPrice &) { return marketPrice; },
            .setMenu = [this](SetMenuChoice &choice) { setMenu(choice); },
            .dishReturn =
                [this](const ReturnTask &task) {
                    // Keeps what the return dialog was offered, so that a test can check it even
                    // if it cancels.
                    returnable = task.returnable.Shortest() + " " + task.preset.Shortest();
                    return dishReturn;
                },
            .giftReason = [](const OrderLine &) { return QString("老顾客"); },
            .cookingNote = [this](const CookingNoteTask &task) { return cookingNote(task); },
            .employee = [this](const OrderLine &) { return employee; },
            .temporaryDish = [this] { return temporaryDish; },
        };
    }

    void Seat(const QString &number, const QString &table)
    {
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_bkrs, bkkd_zctmc) values ($1, $2, 4, $2)", number,
                      table);
    }
    // Takes the usual price from the catalogue. The dish must exist, as the row is used without a
    // check.
    DishPick Pick(const char *dish, const char *quantity = "1")
    {
        const auto row = dm.db.First("select cpxx_bh, cpxx_bzdj from c_cpxx where cpxx_mc = $1", dish);
        return {.dish = {row->Text("cpxx_bh")}, .price = row->Amount("cpxx_bzdj"), .quantity = Quantity(quantity)};
    }
    int Add(const char *dish, const char *quantity = "1") // its position; 0 when it was refused
    {
        return commands.AddDish(Pick(dish, quantity)) ? order.lines.back().position : 0;
    }
    // Replaces the whole order, so references to its lines from before are no longer valid.
    void Save() // and open the screen again
    {
        OrderSaver(dm, order).Save();
        CloseOrder(dm);
        order = OpenOrder(dm, bill);
    }
    // The position must be on the order; the result of Find is not checked.
    OrderLine &Line(int position) { return *order.Find(position); }

    QString Order() // "name quantity amount, …"
    {
        QStringList lines;
        for (const OrderLine &line : order.lines)
            lines << line.name + " " + line.quantity.Shortest() + " " + line.amount.Shortest();
        return lines.join(", ");
    }
    // Covers the reservations of all bills. Rows with 0 are left out, so " | " means that nothing
    // is reserved.
    QString Reserved() // dishes | goods
    {
        return Value(
            "select concat((select string_agg(concat(cpxx_mc, ' ', trim_scale(cpsl)), ', ' order by cpbh) from c_tempa "
            "join c_cpxx on cpxx_bh = cpbh where cpsl <> 0), ' | ', "
            "(select string_agg(concat(spxx_mc, ' ', trim_scale(wlsl)), ', ' order by wlbh) from c_tempb "
            "join s_spxx on spxx_bh = wlbh where wlsl <> 0))");
    }
    Quantity Left(const char *dish) { return Quantity(Value("select cpxx_gqsl from c_cpxx where cpxx_mc = $1", dish)); }

    const QString bill = "KD26122600010001";
    PendingOrder order;
    OrderDialogs dialogs;
    // Built before the constructor's body runs, when the order is still empty and the dialogs have
    // no functions. Both must be declared above it.
    OrderCommands commands{dm, order, dialogs};

    std::optional<MarketPrice> marketPrice;
    std::function<void(SetMenuChoice &)> setMenu = [](SetMenuChoice &choice) { EXPECT_TRUE(choice.Accept()); };
    std::optional<DishReturn> dishReturn;
    QString returnable; // and the quantity that the dialog proposed
    // Empty at first, and calling an empty std::function throws, so a test that opens this dialog
    // has to set it.
    std::function<std::optional<CookingNote>(const CookingNoteTask &)> cookingNote;
    std::optional<OrderingEmployee> employee;
    std::optional<TemporaryDish> temporaryDish;
};
