/*
 * Builds a small past for the report tests by really ordering, settling, topping up and repaying,
 * and then moves the records to fixed days. Each episode runs Seat, Order and Settle in this
 * order, with Prepay and others in between; a test gets the finished history from the constructor.
 * Later episodes reuse tables and some updates touch more than their own rows, so the order of the
 * calls matters. The sums in the comments are what reports should show.
 */
#pragma once

#include "rules/accounts/repayments.h"
#include "rules/members/top_up.h"
#include "rules/ordering/order_commands.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/order_saver.h"
#include "rules/reports/report_terms.h"
#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_loader.h"
#include "rules/staff/commission_plans.h"
#include "rules/tables/open_bills.h"
#include "tests/support/questions.h"
#include "tests/support/test_database.h"

// Both ends are written to the minute, so 23:59 is the last one that belongs to March.
inline const TimeSpan march{"2024-03-01 00:00", "2024-03-31 23:59"}, ever{"2000-01-01 00:00", "2999-12-31 23:59"};

// These columns of all rows: "a 1.5 -; b 2 x". Numbers have two decimals at most; "-" is nothing.
inline std::string Shown(const Rows &rows, const QByteArray &columns)
{
    QStringList lines;
    for (const Row &row : rows) {
        QStringList cells;
        for (const QByteArray &column : columns.split(' ')) {
            const QString text = row.Text(column);
            // Only texts with a point are tried as numbers, so a code like 0301 keeps its zero. A
            // text with a point that isn't a number is shown as it is.
            const auto number = text.contains('.') ? Money::Parse(text) : std::nullopt;
            if (number) cells << number->Rounded(2).Shortest();
            else cells << (text.isEmpty() ? "-" : text);
        }
        lines << cells.join(' ');
    }
    return lines.join("; ").toStdString();
}

// A short history of the demonstration restaurant, ordered and settled as at the desk and then moved to its days.
class HistoryTest : public DataModuleTest {
protected:
    HistoryTest()
    {
        // The first two episodes share table A1, so the first must be settled before the second is
        // seated.
        LastYear();
        ChargedOnALeapDayAndRepaid();
        GroupAcrossMidnight();
        MemberInAPrivateRoom();
        Reversed();
        SettledAsAprilBegins();
        // This bill stays open and has no orders.
        Seat("empty", "A5", 1, "", "2024-03-31 21:30");
        NewMemberTopsUp();
        MakeCommissionPlan();
    }

    // Members are initialized before the constructor's body runs, so the episodes can already use
    // it.
    Database &db = dm.db;

private:
    void LastYear()
    {
        Seat("last year", "A1", 2, "1001", "2023-03-31 12:00");
        Order("last year", "宫保鸡丁", "1", "38");
        Settle("last year", "2023-03-31 13:00");
    }

    void ChargedOnALeapDayAndRepaid()
    {
        Seat("leap day", "A1", 2, "1001", "2024-02-29 18:00");
        // The dish costs 38, but selecting the member at the settlement brings it to 34, so 2 × 34
        // = 68 is charged and later repaid.
        Order("leap day", "宫保鸡丁", "2", "38");
        // At the member price of 34.
        const QString number = Settle("leap day", "2024-02-29 19:00", ChargedTo("0000000003"));
        Repayments repayments(dm);
        Repayment repayment = repayments.Begin(repayments.QueryChargedBills({ever.from, ever.to}));
        repayment.By(Tender::Cash).amount = Money("68");
        // The question has to be announced before the commit that asks it.
        prompts.Expect("会员[赵先生]欠款68.00元，本次回款68.00元。<br>确定对以下欠款账单:<br>" + number +
                       "<br>进行回款吗？");
        EXPECT_TRUE(repayments.CommitRepayment(repayment));
        // There is no condition, so this dates every repayment in the table. One made earlier for
        // another day would be moved too.
        db.Execute("update c_hyfk set hyfk_fkrq = '2024-03-31 10:00'");
        WasTaken(repayment.number, "2024-03-31 10:00");
    }

    // 218 consumed, 16 given free, 2 waived, 50 prepaid: 100 by bank card and 50 in cash.
    void GroupAcrossMidnight()
    {
        Seat("master", "A2", 4, "1001,1002", "2024-03-30 23:30");
        Seat("linked", "A3", 2, "1002", "2024-03-30 23:40");
        // Every bill with bkkd_sfzd = 1 is tied to the master, not just these two. Bills that
        // other episodes leave in that state must therefore come later. The next update then turns
        // the master from D into M.
        db.Execute("update c_bkkd set bkkd_zdbh = 'master', bkkd_sfbd = 'D' where bkkd_sfzd = 1");
        db.Execute("update c_bkkd set bkkd_sfbd = 'M', bkkd_yxygbh = '1001' where bkkd_bh = 'master'");
        Prepay("master", "50", "2024-03-30 23:30");
        Order("master", "宫保鸡丁", "3", "38",
              [](OrderCommands &commands, int line) { commands.SetOrderingEmployee(line); });
        // The dish has been saved and the order opened anew, so one of the three is taken back
        // with the answer of dishReturn. What is left is 2 × 38 + 2 × 8 + 68 + 58 = 218.
        Change("master", [](OrderCommands &commands, PendingOrder &order) {
            commands.DeleteOrReturnItem(order.lines.front().position);
        });
        Order("master", "啤酒", "2", "8", [](OrderCommands &commands, int line) { commands.GiftItem(line); });
        Order("linked", "双人套餐", "1", "68");
        Order("linked", "水煮鱼", "1", "58");
        // Settling the master takes in the linked table. 218 - 16 - 2 - 50 = 150, so after 100 by
        // card Settle pays the last 50 in cash.
        Settle("master", "2024-03-31 00:20", [](Settlement &settlement) {
            settlement.Waive({Money("2"), "店庆"}, "0001");
            settlement.Pay(Tender::BankCard, {Money("100"), "尾号1234"});
            settlement.invoice = {Money("200"), ""};
            settlement.vouchersHanded = {Money("20"), ""};
        });
    }

    // 104 at the member price, 184 up to the minimum and a fee of 11.60, all less a tenth.
    void MemberInAPrivateRoom()
    {
        Seat("room", "B1", 5, "1003", "2024-03-31 19:00");
        Order("room", "红烧肉", "2", "58");
        // 104 + 184 = 288, with the fee 299.60, and less a tenth 269.64. The member is charged all
        // of it, so nothing remains for cash.
        Settle("room", "2024-03-31 20:00", ChargedTo("0000000001"));
    }

    void Reversed()
    {
        Seat("reversed", "A4", 3, "1001", "2024-03-31 21:00");
        Order("reversed", "麻婆豆腐", "1", "24");
        // Unlike the others, this settlement keeps the present time. It is reversed at once, and
        // the bill then gets a prepayment and stays open.
        const QString number = Settle("reversed", QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm"));
        prompts.Expect(ReversalQuestion(db, number));
        EXPECT_TRUE(SettledBills(dm).ReverseSettlement(number));
        Prepay("reversed", "20", "2024-03-31 21:00");
    }

    void SettledAsAprilBegins()
    {
        Seat("no guests", "A6", 0, "", "2024-03-31 23:00");
        Order("no guests", "米饭", "1", "2");
        // One minute after the end of march: the bill was opened in the month but is settled
        // outside it. It also has no guests, which a report must not divide by.
        Settle("no guests", "2024-04-01 00:00");
    }

    void NewMemberTopsUp()
    {
        Transaction change(db);
        change.Execute("update c_hygl set m_jrrq = '2024-03-01' where m_bh = '0000000004'");
        const TopUp paid = SaveTopUp(change, {.member = "0000000004",
                                              .paid = Money("500"),
                                              .credited = Money("550"),
                                              .paymentMethod = "现金",
                                              .time = "2024-03-01 00:00"});
        // The top-up and the member's date of joining are committed together, and only then is the
        // receipt dated. Its time is the very first minute of march.
        change.Commit();
        WasTaken(paid.number, paid.time);
    }

    // Waiters earn 2 % of their bills and 5 for each order of one dish; or 3 a bill and a tenth of that dish.
    void MakeCommissionPlan()
    {
        const SeenRow waiters{Value("select yglx_bh from c_yglx")}, dish{"0301"};
        const auto make = [this](const QString &name, const CommissionRule &ofBills, const CommissionRule &ofDish) {
            // Each plan gets a fresh set of rules, so the second doesn't inherit those of the
            // first.
            CommissionRules rules(db);
            for (const CommissionRule &rule : {ofBills, ofDish}) rules.Save(rule, {});
            CommissionPlans(db).Save({.name = name}, {}, rules);
        };
        make("甲", {0, true, waiters, {}, CommissionRule::ByAmount, Money("0.02")},
             {0, false, waiters, {}, CommissionRule::ByCount, Money("5"), dish});
        make("乙", {0, true, waiters, {}, CommissionRule::ByCount, Money("3")},
             {0, false, waiters, {}, CommissionRule::ByAmount, Money("0.1"), dish});
    }

    void Seat(const QString &bill, const QString &table, int guests, const QString &waiters, const QString &time)
    {
        // The row is selected from the table's own record, so an unknown table code would insert
        // nothing and raise no error here.
        db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_ctqybh, bkkd_bkrs, bkkd_fwy, bkkd_jdsj, "
                   "bkkd_czy, bkkd_yyzdbh) select $1, ctxx_bh, ctxx_mc, ctxx_ctqybh, $3, $4, $5, $6, $7 from c_ctxx "
                   "where ctxx_bh = $2",
                   bill, table, guests, waiters, time, dm.login.OperatorName, dm.login.PointCode);
        db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh = $1", table);
    }

    void Change(const QString &bill, const std::function<void(OrderCommands &, PendingOrder &)> &act)
    {
        // These answers stand in for the dialogs: a set menu is accepted as offered, a return is
        // always one piece, and the ordering employee is number 1001.
        const OrderDialogs dialogs{
            .setMenu = [](SetMenuChoice &choice) { choice.Accept(); },
            .dishReturn =
                [](const ReturnTask &) {
                    return DishReturn{Quantity("1"), "点错了"};
                },
            .giftReason = [](const OrderLine &) { return QString("老顾客"); },
            .employee =
                [this](const OrderLine &) {
                    const qint64 id = Value("select id from c_ygxx where ygxx_bh = '1001'").toLongLong();
                    return OrderingEmployee{.name = "王小梅", .id = id};
                },
        };
        PendingOrder order = OpenOrder(dm, bill);
        OrderCommands commands(dm, order, dialogs);
        act(commands, order);
        // The order is saved after act has changed it and closed after that, so the next Change
        // starts from what the database holds.
        OrderSaver(dm, order).Save();
        CloseOrder(dm);
    }

    void Order(const QString &bill, const QString &dish, const char *quantity, const char *price,
               const std::function<void(OrderCommands &, int line)> &then = {})
    {
        const QString code = Value("select cpxx_bh from c_cpxx where cpxx_mc = $1", dish);
        Change(bill, [&](OrderCommands &commands, PendingOrder &order) {
            // A failed ASSERT leaves only this lambda: then is skipped, but Change still saves and
            // closes the order.
            ASSERT_TRUE(commands.AddDish({.dish = code, .price = Money(price), .quantity = Quantity(quantity)}));
            if (then) then(commands, order.lines.back().position);
        });
    }

    std::function<void(Settlement &)> ChargedTo(const QString &member)
    {
        // The member is captured by value because the function runs after ChargedTo has returned.
        // Selecting the member must come before charging, as the member's prices change what
        // remains.
        return [=, this](Settlement &settlement) {
            settlement.SelectMember(SettlementLoader(dm).Member(member));
            settlement.Charge({settlement.Sums().remaining, ""});
        };
    }

    // What remains is paid in cash. Gives the settlement's number.
    QString Settle(const QString &bill, const QString &time, const std::function<void(Settlement &)> &first = {})
    {
        Settlement settlement = *SettlementLoader(dm).Load(bill);
        // This runs before the cash is paid, so cash covers just what first has left open,
        // possibly nothing.
        if (first) first(settlement);
        settlement.Pay(Tender::Cash, {settlement.Sums().remaining, ""});
        SettlementCommit(dm).Commit(settlement);
        db.Execute("update c_bkjz set bkjz_jzrq = $2 where bkjz_bh = $1", settlement.number, time);
        // All bills of the settlement are found by its number, so linked tables are dated as well.
        db.Execute("update c_bkkd set bkkd_jzsj = $2, bkkd_ldsj = $2 where bkkd_jzdbh = $1", settlement.number, time);
        WasTaken(settlement.number, time);
        return settlement.number;
    }
    void Prepay(const QString &bill, const char *amount, const QString &time)
    {
        OpenBills(db).SetPrepayment({.number = bill}, Money(amount));
        // The receipt of a prepayment goes by the bill's number, that of a settlement by its own.
        WasTaken(bill, time);
    }
    void WasTaken(const QString &document, const QString &time)
    {
        db.Execute("update c_skjl set skjl_rq = $2 where skjl_djbh = $1", document, time);
    }
};
