/*
 * Commits settlements and reads the tables back with SQL, to show that a commit stores everything
 * or nothing. A test seats guests, orders, loads the bill, chooses how it is paid and commits; an
 * empty text from Commit means that it was stored, another text is the refusal. Several tests
 * change the database between loading and committing, as another station would, so the commit has
 * to check again what the settlement was loaded with. FollowSettlement comes after a successful
 * commit and runs the steps it is given.
 */
#include "rules/settlement/settlement_follow_up.h"
#include "tests/rules/settlement/settlement_test.h"

TEST_F(SettlementTest, EverythingIsStoredTogether)
{
    const QString bar = Value("select cpbm_bh from c_cpbm where cpbm_mc = '吧台'"), kitchen = "00000000000001";
    dm.printer.WriteFlag("five", "viewdirtydesk", true);
    Seat("1", "B1", "1");
    Seat("2", "A9", "1");
    Seat("3", "A9"); // other guests at the same table
    Order("1", "红烧肉", "6");
    Order("2", "啤酒", "2");
    Order("2", "米饭", "1");
    for (const auto &[bill, goods, department, quantity] :
         std::initializer_list<std::array<const char *, 4>>{{"1", "102", "kitchen", "6.0005"},
                                                            {"2", "107", "bar", "2"},
                                                            {"2", "106", "kitchen", "0.2"},
                                                            {"2", "999", "bar", "1"}})
        dm.db.Execute(
            "insert into c_bkkdwl (bkkdwl_bh, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlsl, bkkdwl_wlcbj) "
            "values ($1, $2, $3, $4, $5, 4.1)",
            bill, QString(department) == "bar" ? bar : kitchen, kitchen, goods, quantity);
    dm.db.Execute("insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_xcxssl) values ('0000000001', $1, 3)",
                  Dish("啤酒"));

    Settlement settlement = Load("1");
    std::vector<CardItem> cards = CardItems(Packages(dm.db).Usable("0000000001"), settlement.Lines());
    cards.at(0).isTicked = true;
    // Drinks at 7, all else at the member price less 10 %.
    settlement.SelectMember(SettlementLoader(dm).Member("0000000001"), cards);
    settlement.Pay(Tender::StoredValue, {Money("200"), "刷卡"});
    PayCash(settlement, "200");
    settlement.invoice = Payment{Money("300"), "公司"};
    settlement.vouchersHanded = Payment{Money("50"), ""};
    settlement.note = " 熟客 ";
    // Bill 1 has 6 × 52 × 0.9 = 280.8 and a fee of 34.8 × 0.9 = 31.32, and bill 2 has rice for
    // 1.8. The two beers for 14 are paid by the count card and don't add to it.
    EXPECT_EQ(settlement.Sums().due, Money("313.92"));
    EXPECT_LE(Statements([&] { EXPECT_EQ(Commit(settlement), ""); }), 8) << "two of them for the member's packages";

    // Of the 200 in cash only 113.92 is stored, which is what the 200 from the card left open.
    // 362.8 is the sum before the discount: 312 + 34.8 + 14 + 2.
    EXPECT_EQ(
        Value("select concat_ws(' ', bkjz_ctmclb, trim_scale(bkjz_xfzje), trim_scale(bkjz_cskcje), "
              "trim_scale(bkjz_czkfk), trim_scale(bkjz_xjfk), trim_scale(bkjz_ssje), trim_scale(bkjz_hybcjf), "
              "trim_scale(bkjz_hyzjf), trim_scale(bkjz_hyknje), bkjz_jzbz, bkjz_sffpyk, bkjz_fpykbz, bkjz_yhfamc, "
              "bkjz_bkrs) from c_bkjz where bkjz_bh = $1",
              settlement.number),
        "牡丹、A9 362.8 14 200 113.92 313.92 328 1528 800 熟客 1 公司 会员九折 8");
    // What the count card paid counts as spent too: 313.92 + 14 = 327.92, which makes 328 points.
    EXPECT_EQ(Value("select concat_ws(' ', trim_scale(m_knje), trim_scale(m_xfje), trim_scale(m_jf), left(m_zhxfrq, "
                    "10) = current_date::text) from c_hygl where m_bh = '0000000001'"),
              "800 327.92 1528 t");
    EXPECT_EQ(Value("select trim_scale(hyjcjl_xcxssl) from c_hyjcjl"), "1");
    // Bill 3 belongs to other guests, so it stays open and gets no member.
    EXPECT_EQ(
        Value("select string_agg(concat_ws(' ', bkkd_bh, bkkd_sfzd, trim_scale(bkkd_fwf), trim_scale(bkkd_fwfdzl), "
              "bkkd_hybh), ', ' order by id) from c_bkkd"),
        "1 0 34.8 0.9 0000000001, 2 0 0 1 0000000001, 3 1 0 1 ");
    EXPECT_EQ(
        Value("select string_agg(concat_ws(' ', bkkdmx_cpmc, trim_scale(bkkdmx_cpdj), trim_scale(bkkdmx_cpdzl), "
              "trim_scale(bkkdmx_cpzje), bkkdmx_hykkclx, trim_scale(bkkdmx_hykkcsl), trim_scale(bkkdmx_hykkcje)), ', "
              "' order by id) from c_bkkdmx"),
        "红烧肉 52 0.9 280.8 0 0 0, 啤酒 7 1 14 1 2 14, 米饭 2 0.9 1.8 0 0 0");
    // Bill 3 still keeps A9 occupied, while nobody is left at B1.
    EXPECT_EQ(Value("select string_agg(concat(ctxx_bh, ' ', ctxx_ctzt), ', ' order by ctxx_bh) from c_ctxx "
                    "where ctxx_bh in ('A9', 'B1')"),
              "A9 1, B1 3");

    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '宾客结账' and xtrz_nr like '%' || $1 || '%'",
                    settlement.number),
              "结账餐台：牡丹、A9结账单号：" + settlement.number +
                  "，应收：313.92元，计次计时卡抵扣：14.00元，发放赠券：50.00元，会员：[800001]张先生");

    const QString today = QDate::currentDate().toString("yyyyMMdd");
    // One paper for each department, over both bills: the kitchen's has 6.0005 + 0.2 = 6.2005,
    // which at 4.1 comes to 25.42205 and is stored as 25.422. The number after each of the goods
    // is its stock, and 999 has none.
    EXPECT_EQ(
        Value("select string_agg(concat_ws(' ', right(djxx_bh, 5), djxx_ywdwmc, trim_scale(djxx_sl), "
              "trim_scale(djxx_yfje), (select string_agg(concat(djmx_spbh, ':', coalesce(trim_scale(djmx_dqsl)::text, "
              "'none')), '+' order by id) from s_djmx where djmx_bh = djxx_bh)), ', ' order by djxx_bh) from s_djxx "
              "where djxx_jzdbh = $1 and djxx_lx = 9 and djxx_bh like $2",
              settlement.number, "CK" + today + "0001%"),
        "00001 默认出品部 6.2005 25.422 102:30+106:100, 00002 吧台 3 12.3 107:120+999:none");
    EXPECT_EQ(Value("select trim_scale(kc_sl) from s_kc where kc_spbh = '102'"), "30") << "ordering took it";
}

TEST_F(SettlementTest, WhatIsRefusedLeavesNoTrace)
{
    Seat("1", "A1");
    Order("1", "啤酒", "2");
    dm.db.Execute("insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_xcxssl) values ('0000000001', $1, 3)",
                  Dish("啤酒"));
    // Taken before three commits are tried, and compared with the same query after them.
    const QString before = Value(
        "select concat((select sum(m_xfje) from c_hygl), ' ', (select sum(m_jf) from c_hygl), (select ctxx_ctzt "
        "from c_ctxx where ctxx_bh = 'A1'))");

    Settlement settlement = Load("1");
    PayCash(settlement, "15.99");
    EXPECT_EQ(Commit(settlement), "宾客[支付总金额少于应收总金额]。请检查！");

    std::vector<CardItem> cards = CardItems(Packages(dm.db).Usable("0000000001"), settlement.Lines());
    cards.at(0).isTicked = true;
    settlement.SelectMember(SettlementLoader(dm).Member("0000000001"), cards);
    // The cards were read while 3 were left. The commit must go by the row as it is now, with 1
    // left for two beers.
    dm.db.Execute("update c_hyjcjl set hyjcjl_xcxssl = 1"); // used at another table meanwhile
    EXPECT_EQ(Commit(settlement), "本单扣除次数不能大于可用的总次数。");

    // Chosen again without cards, and with the cash taken out, so that the whole bill is charged
    // and the state of the member's card decides.
    settlement.SelectMember(SettlementLoader(dm).Member("0000000001"));
    PayCash(settlement, "0");
    settlement.Charge({settlement.Sums().due, ""});
    dm.db.Execute("update c_hygl set m_zt = 3 where m_bh = '0000000001'"); // the card was lost meanwhile
    EXPECT_EQ(Commit(settlement), "该会员卡已挂失，不能用于付款！");

    EXPECT_EQ(
        Value("select concat((select sum(m_xfje) from c_hygl), ' ', (select sum(m_jf) from c_hygl), (select ctxx_ctzt "
              "from c_ctxx where ctxx_bh = 'A1'))"),
        before);
    EXPECT_EQ(Value("select concat((select count(*) from c_bkjz), (select sum(bkkd_sfzd) from c_bkkd))"), "01");
}

// After a lost connection the table was free for others.
TEST_F(SettlementTest, BillsThatChangedAreLoadedAgain)
{
    // A line more, another amount, another deposit, another table, the group dissolved, a line
    // with another id, a bill joining the group: each must be noticed. The 100 paid is more than
    // enough for the 10 on the bill, so the payment can't be the reason.
    for (const char *change :
         {"insert into c_bkkdmx (bkkdmx_bh) values ('1')", "update c_bkkdmx set bkkdmx_cpzje = 9",
          "update c_bkkd set bkkd_yjje = 5 where bkkd_bh = '1'",
          "update c_bkkd set bkkd_ctbh = 'A5' where bkkd_bh = '1'", "update c_bkkd set bkkd_sfbd = '*', bkkd_zdbh = ''",
          "update c_bkkdmx set id = 0 where bkkdmx_cpmc = '米饭'",
          "insert into c_bkkd (bkkd_bh, bkkd_sfbd, bkkd_zdbh) values ('3', 'D', '1')"}) {
        // Both bills are made anew each time, otherwise the change before would still be in them.
        dm.db.Execute("delete from c_bkkd");
        dm.db.Execute("delete from c_bkkdmx");
        Seat("1", "A1", "1");
        Seat("2", "A2", "1");
        Order("1", "米饭", "1");
        Order("1", "啤酒", "1");
        Settlement settlement = Load("1");
        PayCash(settlement, "100");
        dm.db.Execute(change);
        // Thrown, not returned as a text like the refusals above, because another way to pay
        // wouldn't help: the bills have to be loaded again.
        EXPECT_THROW(SettlementCommit(dm).Commit(settlement), StaleBills) << change;
    }
}

TEST_F(SettlementTest, AWayToPayThatIsGoneTakesNoMoney)
{
    Seat("1", "A1");
    Order("1", "米饭", "1");
    Settlement settlement = Load("1");
    settlement.Pay(Tender::BankCard, {settlement.Sums().due, ""});
    // Taken out of use after it was chosen, so a check while paying isn't enough.
    dm.db.Execute("update c_fkfs set fkfs_jy = 1 where fkfs_wz = 2");
    EXPECT_EQ(Commit(settlement), "付款方式[银行卡]已经被停用或更改，本次结账没有入账。请重新选择付款方式！");
    EXPECT_EQ(Value("select count(*) from c_skjl"), "0");
}

TEST_F(SettlementTest, WhatFollowsCantStopEachOther)
{
    // The names in angle brackets are replaced by the figures of this settlement: 52 × 0.9 =
    // 46.80, and 47 points after rounding.
    dm.db.Execute(
        "update c_sms set sms_name = 'a', sms_hyxf = 1, sms_hyxfnr = '消费<消费金额>元，卡<储值卡消费>元，得<本次积分>分'");
    Seat("1", "A1");
    Order("1", "红烧肉", "1");
    Settlement settlement = Load("1");
    settlement.SelectMember(SettlementLoader(dm).Member("0000000001"));
    settlement.Pay(Tender::StoredValue, {settlement.Sums().due, ""});
    ASSERT_EQ(Commit(settlement), "");

    QString done;
    prompts.Expect("打印机没有响应！");
    // The first step throws. Its text is shown to the operator, and the second must still run.
    FollowSettlement(dm, settlement, {[] { throw Error("打印机没有响应！"); }, [&] { done = "closed"; }});
    EXPECT_EQ(done, "closed");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '宾客结账' and xtrz_mkmc = '前台结账'"),
              "结账餐台：A1结账单号：" + settlement.number + "，应收：46.80元，会员：[800001]张先生");
    EXPECT_EQ(Value("select nr from c_smszt"), "消费46.80元，卡46.80元，得47分");
}
