/*
 * Checks that money is conserved when stations work at once. Three threads, each with its own
 * connection, pay in and transfer among three members, while the main thread pays bills from the
 * same balances and reverses some of them. The threads share only the two counters, which are
 * compared with the payment rows after the threads have ended; the books are compared last.
 */
#include "rules/accounts/settled_bills.h"
#include "tests/rules/members/members_test.h"
#include "tests/support/books.h"
#include "tests/support/questions.h"

#include <atomic>
#include <random>
#include <thread>

// Three desks top up and transfer in both directions, all under one operator's numbers, while a till settles and
// reverses.
TEST_F(MemberRulesTest, NoYuanIsMadeOrLostWhileFourStationsWorkOnThreeMembers)
{
    const QStringList members = {zhang, li, zhao};
    dm.db.Execute("update c_hygl set m_knje = 0");
    Books books(dm.db);
    books.CarryForward();
    for (const QString &member : members)
        MemberPayments(dm.db, membersOfMemberhall).PayIn(member, {Money("60"), Money("60")});

    // topUps begins at 3 for the three opening payments above, which the row count at the end
    // includes.
    std::atomic<int> topUps = 3, transfers = 0;
    std::vector<std::jthread> desks;
    for (int desk = 0; desk < 3; ++desk)
        desks.emplace_back([&, desk](std::stop_token end) {
            const auto db = database.Connect();
            std::mt19937 random(desk);
            // A desk does at least 30 rounds even if the till is done first, and stops at 1000 at
            // the latest.
            for (int round = 0; round < 1000 && (round < 30 || !end.stop_requested()); ++round) {
                // The receiver is one or two places further on, modulo 3, so it is never the
                // giver: from 2 leads to 0 or 1.
                const int from = int(random() % 3), to = (from + 1 + int(random() % 2)) % 3;
                const QString refusal = RefusalOf([&] {
                    if (round % 3 == 0)
                        MemberPayments(*db, membersOfMemberhall).PayIn(members[from], {Money("10"), Money("11.11")});
                    else
                        CardActions(*db, membersOfMemberhall)
                            .Transfer(members[from], members[to], Money::Whole(1 + random() % 50), "");
                    // Reached only if the call above returned, so a refused payment or transfer is
                    // not counted.
                    ++(round % 3 == 0 ? topUps : transfers);
                });
                EXPECT_TRUE(refusal.isEmpty() || refusal.startsWith("要转入的金额大于")) << refusal.toStdString();
            }
        });

    int reversed = 0;
    Seat("0", "A1");
    Order("0", "米饭", "1", "3");
    for (int round = 0, bill = 0; round < 24; ++round) {
        Settlement settlement = Load(QString::number(bill));
        settlement.SelectMember(SettlementLoader(dm).Member(members[round % 3]), {});
        // The bill stays open and its number unchanged, so the next round offers it to the next
        // member.
        if (settlement.Member().balance < settlement.Sums().due) continue;
        settlement.Pay(Tender::StoredValue, {settlement.Sums().due, ""});
        if (const QString refusal = Commit(settlement); !refusal.isEmpty()) { // a desk was faster with his money
            EXPECT_TRUE(refusal.startsWith("支付金额不能大于会员储值卡可用余额")) << refusal.toStdString();
            continue;
        }
        // After a reversal the same bill number is loaded again; in odd rounds the bill stays
        // settled and a new one is opened at the same table.
        if (round % 2 == 0) {
            const QString number = Value("select max(bkjz_bh) from c_bkjz");
            prompts.Expect(ReversalQuestion(dm.db, number));
            reversed += SettledBills(dm).ReverseSettlement(number);
        } else {
            Seat(QString::number(++bill), "A1");
            Order(QString::number(bill), "米饭", "1", "3");
        }
    }
    // Destroying a jthread asks it to stop and joins it, so counters and tables are at rest before
    // they are compared.
    desks.clear();

    EXPECT_GT(reversed, 0);
    EXPECT_GT(transfers, 0);
    // A transfer writes two rows, one for the giver and one for the receiver; a payment writes
    // one.
    EXPECT_EQ(Value("select count(*) from c_hyczjl").toInt(), topUps + 2 * transfers);
    EXPECT_EQ(books.Disagreements(Books::Members | Books::Bills), "");
}
