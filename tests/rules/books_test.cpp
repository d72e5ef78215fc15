/*
 * Proves that the consistency check of the books reports a wide range of damage. The fixture plays
 * a short business day through the real rules, so that settlements, repayments, stock, cards,
 * kitchen slips and a shift all have matching records. The test first makes sure that these books
 * agree, then spoils them with one SQL statement at a time and looks for the fitting sentence in
 * the result of Disagreements. The amounts in the expected sentences come from the fixture, so a
 * change to its steps or prices changes them too.
 */
#include "tests/support/books.h"

#include "rules/accounts/repayment_record.h"
#include "rules/accounts/repayments.h"
#include "rules/accounts/shift_handover.h"
#include "rules/members/card_actions.h"
#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_loader.h"
#include "tests/rules/table_service/seated_test.h"

namespace {

// A little of everything: a bill that was charged and repaid, an open one with a set menu and a return, a transfer, a
// shift.
class BooksTest : public SeatedTest {
protected:
    BooksTest()
    {
        // These 5 portions stay on the card throughout; the cases that set them to 4 or delete
        // them expect the bills to say 5.
        dm.db.Execute("insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_xcxssl) values ($1, '0801', 5)", member);
        books.CarryForward();

        const QString charged = Open("A2");
        order = OpenOrder(dm, charged);
        Add("红烧肉");
        Save();
        // The repayment has to come before the handover below, because the shift is expected to
        // count its 30 in cash.
        ChargeAndRepay(charged);

        Add("双人套餐");
        Add("啤酒", "2");
        Save();
        // The details of the return have to be in place before the command runs. It takes back one
        // of the two beers, the line added last, which is why the bills hold 1 once the slip for
        // the return is deleted.
        dishReturn = DishReturn{.quantity = Quantity("1"), .reason = "点错了", .printTicket = true};
        EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines.back().position));
        Save();

        // Card 0000000001 gives 20 to the member. His movements therefore say 980 when a case sets
        // his balance to 1000.
        CardActions(dm.db, membersOfMemberhall).Transfer("0000000001", member, Money("20"), "");
        Shift shift = ShiftHandover(dm).ComputeShiftTakings(QDateTime::currentDateTime());
        // The question has to be announced before HandOver asks it.
        prompts.Expect("确定要进行交班操作吗？");
        ShiftHandover(dm).HandOver(shift, [](const QString &) { return true; });
        dm.login.LastHandover = Value("select max(id) from c_jbgl").toLongLong(); // he begins the next one
    }

    // Puts the member on the bill, charges the whole remaining sum to an account and pays it back
    // in cash. The wide range of years finds the charged bill whatever today's date is. The bill
    // comes to 30, so the cash settles it exactly, and one more unit in another tender makes the
    // "31" of the cases below.
    void ChargeAndRepay(const QString &number)
    {
        Settlement settlement = *SettlementLoader(dm).Load(number);
        settlement.SelectMember(SettlementLoader(dm).Member(member));
        settlement.Charge({settlement.Sums().remaining, ""});
        SettlementCommit(dm).Commit(settlement);
        Repayment repayment = Repayments(dm).Begin(Repayments(dm).QueryChargedBills({"2000", "3000"}));
        repayment.By(Tender::Cash).amount = Money("30");
        StoreRepayment(dm, repayment);
    }

    const QString member = "0000000003";
    // The base class is built first, so dm.db is ready here, and both fields are set before the
    // constructor's body uses them.
    Books books{dm.db};
};

TEST_F(BooksTest, EachRuleNoticesWhatSpoilsIt)
{
    // The untouched books must agree, or a sentence found below might have been there before the
    // spoiling. Without this there is no point in going on, hence ASSERT.
    ASSERT_EQ(books.Disagreements(Books::All | Books::Reports), "");
    // Pairs of a spoiling statement and a part of the sentence it must bring about. One statement
    // can upset several rules, so the same one may stand here twice: with jbgl_qbjy = 1 a shift
    // begins with 1 instead of 0, and its end of 30 no longer fits 1 + 30 = 31.
    const std::pair<const char *, const char *> cases[] = {
        {"update s_kc set kc_sl = 28 where kc_spbh = '102'",
         "The stock of 00000000000001/102 is 28, but its documents and the open bills say 29."},
        {"delete from s_djxx where djxx_lx = 0", "lines without a head"},
        {"update s_djxx set djxx_yfje = 1 where djxx_lx = 9", "is over 1, but its lines are over 18."},
        {"update s_djxx set djxx_jzdbh = '' where djxx_lx = 9", "hold 0, but the settled bills used 1."},
        {"delete from c_bkkdwl where bkkdwl_wlbh = '107'", "0 are used, but the recipes say 1."},
        {"update c_hygl set m_knje = 1000 where m_bh = '0000000001'", "is 1000, but his movements say 980."},
        {"update c_hygl set m_xfje = 0", "has spent 0, but his settlements say 30."},
        {"update c_hygl set m_jf = 45", "Member 0000000001 has 45 points, but his movements say 1200."},
        {"update c_hygl set m_knje = -1", "is overdrawn"},
        {"delete from c_hyzz", "Transfers have moved 20"},
        {"update c_hyjcjl set hyjcjl_xcxssl = 4", "4 are left on the cards, but the bills say 5."},
        {"delete from c_hyjcjl", "0 are left on the cards, but the bills say 5."},
        {"delete from c_bkjz", "its bills have no settlement"},
        {"update c_bkkdmx set bkkdmx_cpdzl = 0.5", "but price, quantity and rate give 26."},
        {"update c_bkjz set bkjz_xfzje = 1", "is over 1 at full prices"},
        {"update c_bkkdmx set bkkdmx_cpzje = 1", "after discounts, but its bills are over 1."},
        {"update c_bkjz set bkjz_fwfzje = 1", "has a service fee of 1"},
        {"update c_bkjz set bkjz_zdxfbzje = 1", "makes up 1"},
        {"update c_bkkd set bkkd_yjje = 1", "uses deposits of 0, but its bills hold 1."},
        {"update c_bkkdmx set bkkdmx_hykkcje = 1", "Cards cover 0"},
        {"update c_bkjz set bkjz_mlyhje = 1", "The discounts of"},
        {"update c_bkjz set bkjz_ysje = 1", "asks for 1"},
        {"update c_bkjz set bkjz_gzje = 0", "but debt and cards leave"},
        {"update c_bkjz set bkjz_yhkfk = 1", "has received 30, but its tenders add up to 31."},
        {"update c_bkjz set bkjz_zlje = -1", "pays out what never came in"},
        {"update c_hyfkmx set hyfkmx_jzdbh = ''", "count as repaid, but the repayments say 0."},
        {"update c_hyfk set hyfk_qtfk2 = 1", "is over 30, but its tenders add up to 31."},
        {"delete from c_hyfkmx", "its shares add up to 0."},
        {"update c_hyfk set hyfk_mdje = 1", "waives 1"},
        {"update c_hyfkmx set hyfkmx_hybcjf = 0", "earns 30 points"},
        {"update c_ctxx set ctxx_ctzt = 0", "Table A1 is"},
        {"update c_bkkd set bkkd_zctmc = 'A1', bkkd_sfzd = 1", "2 bills are open under the name A1."},
        {"update c_bkkd set bkkd_sfzd = 1", "is open and names a settlement"},
        {"delete from c_bkkd where bkkd_sfzd = 1", "is gone, but has 3 lines."},
        {"update c_bkkd set bkkd_sfbd = 'D', bkkd_zdbh = bkkd_bh", "isn't one master with members"},
        {"delete from c_bkkdtc", "a set menu without its parts"},
        {"update c_bkkdmx set bkkdmx_cpsl = -3 where bkkdmx_cpsl < 0", "more was returned than ordered"},
        {"update c_cpxx set cpxx_gqsl = 4", "4 portions of dish 0503 are left, but the bills say 5."},
        {"delete from c_xpdl where xpdl_xpbt = '退菜'", "told to make 2 of 啤酒, but the bills hold 1."},
        {"insert into c_ydxx (ydxx_id, ydxx_ctbh) values ('1', 'C1'), ('2', 'C1')", "are booked 2 times."},
        {"update c_jbgl set jbgl_xjsk = 0", "cash: 0 were handed over, but the money that it counted adds up to 30."},
        {"update c_skjl set skjl_je = 20", "operators took 20, but it says 30."},
        {"update c_jbgl set jbgl_yykzje = 20", "counts -10 as cash"},
        {"update c_jbgl set jbgl_qbjy = 1",
         "begins with 1, but what its operator kept and the floats left to him are 0."},
        {"update c_jbgl set jbgl_qbjy = 1", "ends with 30, but what it began with and took is 31."},
        {"delete from c_skjl", "The report of business totals says 0, but the bills 30."},
        {"delete from c_bkkdmx", "The report of sales ranking says 0, but the bills 52."},
        {"update c_bkkdwl set bkkdwl_wlsl = 2", "The report of goods used says 2, but the bills 1."},
    };
    for (const auto &[spoiling, words] : cases) {
        // Never committed, so the damage is undone at the end of each round and the next case
        // starts from sound books. Books works on the same connection and therefore sees the
        // change before any commit.
        Transaction takenBack(dm.db);
        takenBack.Execute(spoiling);
        EXPECT_THAT(books.Disagreements(Books::All | Books::Reports).toStdString(), testing::HasSubstr(words))
            << spoiling;
    }
}

} // namespace
