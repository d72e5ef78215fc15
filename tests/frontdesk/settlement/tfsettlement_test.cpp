/*
 * Drives the settlement screen as a cashier does, with keys and a few clicks, and compares the
 * stored bill, the member's balance and the state of the tables. Most tests seat guests and order
 * through the database, then let Settle run a script in which each dialog is prepared before the
 * key that opens it. The first test goes the whole way instead, from the login to the printed
 * receipt. Others cover discounts, waivers, refused settlements, ways to pay that change
 * meanwhile, and the customer display.
 */
#include "frontdesk/ordering/tfaddconsume.h"
#include "frontdesk/settlement/tfsettlement_info.h"
#include "frontdesk/tables/tfopentable_one.h"
#include "frontdesk/tflogin.h"
#include "rules/members/member_password.h"
#include "screens/members/tfsettlement_member_pass.h"
#include "screens/settlement/tfsettlement_any_agio.h"
#include "screens/settlement/tfsettlement_changeuser.h"
#include "screens/settlement/tfsettlement_free_agio.h"
#include "screens/settlement/tfsettlement_hangup.h"
#include "screens/settlement/tfsettlement_plan_agio.h"
#include "screens/settlement/tfsettlement_selectmember.h"
#include "screens/settlement/tfsettlement_unique_pay.h"
#include "screens/table_service/tfopentable_group.h"
#include "tests/frontdesk/settlement/settlement_screen_test.h"
#include "tests/support/serial_cable.h"
#include "ui/forms/commands.h"

#include <QDir>
#include <QKeyEvent>
#include <QLabel>
#include <QtTest/QTest>

// A cashier's shift, all of it with the keys: guests come, order and pay with a card and with cash, then a party with a
// member.
TEST_F(SettlementScreenTest, GuestsAreServedFromTheDoorToTheBill)
{
    dm.system.WriteFlag("opentable", "addfood_one", true);
    // Puts the special prices on all seven weekdays, so that the sum below is the same whenever
    // the test runs.
    dm.db.Execute("update c_tjcp set tjcp_xq = '1234567'");
    dm.printer.WriteNumber("one", "printtype", 1);
    // The printer is a folder here, so a printed receipt can be counted as a file.
    dm.printer.WriteText("one", "printer", "./receipts/");
    dm.printer.WriteNumber("two", "printtype", 2);
    // Waits for the number of files, because paper may still be on its way when the command has
    // returned.
    const auto papers = [&](const QString &place, int count) {
        return QTest::qWaitFor([&] { return QDir(folder.filePath(place)).entryList(QDir::Files).size() == count; });
    };
    WhenShown<tflogin>([](tflogin &form) {
        Type(form, "用户名称：", "小张");
        Press(form, Qt::Key_F5);
    });
    // The rest makes no sense without an operator, so a failed login ends the test here.
    ASSERT_EQ(tflogin(Login::Occasion::Start).exec(), QDialog::Accepted);

    // Both windows are prepared before the table is named: with the setting above, the order form
    // follows the registration without a further key.
    Serve<tfopentable_one>("4", Qt::Key_F5);
    // The tab goes to the quantity, so there are three of the last item and one of each other.
    // That one goes to the bar, the three dishes to the kitchen.
    Serve<tfaddconsume>("0201\n0301\n0402\n0801\t3\n", Qt::Key_F5);
    Press(Main(), Qt::Key_F2);
    Keys(Main(), "A1\n");
    EXPECT_EQ(Value("select sum(bkkdmx_cpzje)::integer from c_bkkdmx"), "136") << "the fish is a special";
    EXPECT_TRUE(papers("tickets/kitchen", 3));
    EXPECT_TRUE(papers("tickets/bar", 1));

    WhenShown<tfsettlement>([](tfsettlement &screen) {
        screen.showNormal();
        screen.resize(1366, 768);
        SavePicture(screen, "settlement");
        // Of 136 yuan the bank card pays 100. The 60 typed afterwards are cash, of which 36 are
        // due and 24 go back.
        Serve<tfsettlement_unique_pay>("100", Qt::Key_F5);
        Press(screen, Qt::Key_F9);
        Keys(screen, "60");
        SavePicture(screen, "settlement_paid");
        screen.resize(1920, 1080);
        SavePicture(screen, "settlement_wide");
        WhenShown<TFsettlement_info>([](TFsettlement_info &question) {
            // The last argument marks the key as repeated, as if Return were still held down from
            // the screen before. Such a key must not confirm the question, or one long press would
            // settle the bill unread.
            QKeyEvent stillHeld(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, "\r", true);
            QApplication::sendEvent(question.focusWidget() ? question.focusWidget() : &question, &stillHeld);
            EXPECT_TRUE(question.isVisible());
            // Growing a label to the size its text needs must change nothing; otherwise part of
            // the text is hidden.
            for (const QLabel *text : question.findChildren<QLabel *>())
                EXPECT_EQ(text->size().expandedTo(text->fontMetrics().size(0, text->text())), text->size())
                    << text->text().toStdString() << " is cut off";
            SavePicture(question, "TFsettlement_info");
            Press(question, Qt::Key_Return);
        });
        Press(screen, Qt::Key_Return);
    });
    Press(Main(), Qt::Key_F5);
    EXPECT_EQ(Settled({"xfzje", "yhkfk", "xjfk", "zlje"}), "136 100 36 24");
    EXPECT_EQ(Value("select bkjz_czy from c_bkjz"), "小张");
    EXPECT_EQ(Value("select count(*) from c_ctxx where ctxx_ctzt <> 0"), "0");
    EXPECT_EQ(Value("select count(*) from s_djxx join c_bkjz on djxx_jzdbh = bkjz_bh where djxx_lx = 9"), "2")
        << "the kitchen's and the bar's";
    EXPECT_TRUE(papers("receipts", 1));
    // Settled expects a single settlement, so the first one is removed before the party is billed.
    dm.db.Execute("delete from c_bkjz");

    // Space marks a table and Right goes to the next, so the party gets A1 and A2.
    WhenShown<tfopentable_group>([](tfopentable_group &form) {
        Press(form, Qt::Key_Space);
        Press(form, Qt::Key_Right);
        Press(form, Qt::Key_Space);
        Press(form, Qt::Key_F5);
    });
    Serve<tfaddconsume>("0301\n", Qt::Key_F5);
    RunCommand([&] { Main().Commands().Run(TableCommand::OpenForParty, {}); });
    // A2 is already occupied, so naming it leads to the order form at once and no registration is
    // prepared.
    Serve<tfaddconsume>("0305\n", Qt::Key_F5);
    Press(Main(), Qt::Key_F2);
    Keys(Main(), "A2\n");
    WhenShown<tfsettlement>([](tfsettlement &screen) {
        Serve<TFsettlement_selectmember>("800001", Qt::Key_F5);
        Press(screen, Qt::Key_F2);
        Serve<tfsettlement_unique_pay>("", Qt::Key_F5);
        Press(screen, Qt::Key_F8);
        Serve<TFsettlement_info>("", Qt::Key_Return);
        Press(screen, Qt::Key_F5);
    });
    Press(Main(), Qt::Key_F5);
    // A tenth of 86 is 8.6, which leaves 77.4 for the card. The points fit one for each whole
    // yuan, and 1000 − 77.4 = 922.6 remain.
    EXPECT_EQ(Settled({"xfzje", "zkyhje", "czkfk", "hybcjf", "hyknje"}), "86 8.6 77.4 77 922.6");
    EXPECT_EQ(Value("select bkjz_ctmclb from c_bkjz"), "A1、A2");
    EXPECT_EQ(Value("select trim_scale(m_knje) from c_hygl where m_kh = '800001'"), "922.6");
    EXPECT_EQ(Value("select count(*) from c_ctxx where ctxx_ctzt <> 0"), "0");
    // The folder still holds the first receipt, so two means that one was added.
    EXPECT_TRUE(papers("receipts", 2));
}

// His card pays for the drinks, he charges a part, and the house gives him everything else that it can give.
TEST_F(SettlementScreenTest, AMemberSettlesForHisParty)
{
    // Six tables form a party with A1 as its master. The settlement is started from A2 and must
    // still take in all of them.
    for (const char *table : {"A1", "A2", "荷花", "A3", "A4", "桂花"}) Seat(table, "A1");
    dm.db.Execute("update c_ctxx set ctxx_ctlxbh = '002' where ctxx_mc = '桂花'");
    for (const char *dish : {"凉拌黄瓜", "宫保鸡丁", "水煮鱼"}) Order("A1", dish, 2);
    for (const char *dish : {"红烧肉", "米饭", "啤酒"}) Order("A2", dish, 3);
    Order("荷花", "香辣蟹", 1);
    dm.db.Execute("update c_bkkd set bkkd_yjje = 50 where bkkd_zctmc = 'A1'");
    dm.db.Execute("update c_hygl set m_mm = $1 where m_kh = '800001'", StoredPassword("123"));
    // He has ten uses left for beer and ten for another dish. Just one of the two is ticked below,
    // so the other must stay out of the bill.
    dm.db.Execute("insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_xcxssl) "
                  "select '0000000001', cpxx_bh, 10 from c_cpxx where cpxx_mc in ('啤酒', '红烧肉')");
    Settle("A2", [](tfsettlement &screen) {
        SavePicture(screen, "settlement_party");
        WhenShown<TFsettlement_selectmember>([](TFsettlement_selectmember &dialog) {
            Keys(dialog, "800001\n "); // the first of his cards is ticked
            // Five steps to the right lead from the tick to the number of uses, where 2 replaces
            // the proposal. The third bottle is then paid like the rest.
            for (int column = 0; column < 5; ++column) Press(dialog, Qt::Key_Right);
            Keys(dialog, "2"); // of three bottles
            SavePicture(dialog, "TFsettlement_selectmember");
            // Prepared before F5, since the password is asked for when the member is taken. The
            // first try is wrong on purpose.
            WhenShown<tfsettlement_member_pass>([](tfsettlement_member_pass &password) {
                ExpectBox("密码不正确。请重新输入！");
                Keys(password, "12\n123\n"); // what was wrong is selected
            });
            Press(dialog, Qt::Key_F5);
        });
        Press(screen, Qt::Key_F2);
        SavePicture(screen, "settlement_member");
        Serve<TFsettlement_hangup>("100\n", Qt::Key_Return);
        Press(screen, Qt::Key_F3);
        Serve<tfsettlement_plan_agio>("", Qt::Key_F5);
        Press(screen, Qt::Key_F4);
        // Three kinds of discount follow one another: the plan, a rate of 0.9 on all lines, and a
        // waiver of 10 yuan.
        WhenShown<tfsettlement_any_agio>([](tfsettlement_any_agio &dialog) {
            Press(dialog, Qt::Key_Space); // on all lines
            auto *rate = dialog.findChild<QLineEdit *>();
            ClickAt(*rate, rate->rect().center()); // selects it
            Keys(dialog, "0.9\n");
            Press(dialog, Qt::Key_F5);
        });
        Press(screen, Qt::Key_F6);
        WhenShown<tfsettlement_free_agio>([](tfsettlement_free_agio &dialog) {
            // The waiver needs a reason. The second Enter tries without one and is refused, and
            // the amount must still be there when the reason is picked.
            ExpectBox("请填写本次免单的原因信息！");
            Keys(dialog, "10\n\n");
            Press(dialog, Qt::Key_Down); // the first reason
            SavePicture(dialog, "tfsettlement_free_agio");
            Press(dialog, Qt::Key_Return);
        });
        Press(screen, Qt::Key_F7);
        // Comes after the discounts, the charge and the package, because the empty amount takes
        // what is left at this moment.
        Serve<tfsettlement_unique_pay>("", Qt::Key_F5);
        Press(screen, Qt::Key_F8);
        // The same kind of dialog asks for the amount of the invoice. Left as proposed, it is the
        // full 718.8 and not just what the card pays.
        Serve<tfsettlement_unique_pay>("", Qt::Key_F5);
        Click(screen, "发票已开");
        // Showing the details may enlarge the window. Hiding them must bring back exactly the size
        // it had before.
        const QSize size = screen.size();
        Click(screen, "显示付款、开发票明细");
        SavePicture(screen, "settlement_details");
        Click(screen, "显示付款、开发票明细");
        EXPECT_EQ(screen.size(), size);
        Serve<TFsettlement_info>("", Qt::Key_F5);
        Press(screen, Qt::Key_F5);
    });
    // The parts add up: 718.8 − 50 prepaid − 81.88 discounts − 100 charged − 12.6 for two beers
    // from the package = 474.32 from the card. The 12.6 are two bottles of 7 yuan at 0.9.
    EXPECT_EQ(Settled({"xfzje", "yjje", "yhzje", "gzje", "cskcje", "czkfk", "ssje", "fpje"}),
              "718.8 50 81.88 100 12.6 474.32 474.32 718.8");
    EXPECT_EQ(Value("select trim_scale(m_knje) from c_hygl where m_kh = '800001'"), "525.68");
    EXPECT_EQ(Value("select count(*) from c_ctxx where ctxx_ctzt <> 0"), "0");
}

// He pays 15 from his card, and she the rest from hers: the bill takes only one of them.
TEST_F(SettlementScreenTest, TheCashierReadsWhosCardPaysAndHowMuch)
{
    Seat("A1");
    Order("A1", "红烧肉", 1);
    Settle("A1", [](tfsettlement &screen) {
        // Tells whether any label in the window contains the text, wherever it stands.
        const auto shows = [](QWidget &window, const QString &text) {
            return std::ranges::any_of(window.findChildren<QLabel *>(),
                                       [&](const QLabel *label) { return label->text().contains(text); });
        };
        Serve<TFsettlement_selectmember>("800001", Qt::Key_F5);
        // The payment dialog is left without paying, yet the member must remain named on the
        // screen.
        Serve<tfsettlement_unique_pay>("", Qt::Key_Escape);
        Press(screen, Qt::Key_F8);
        EXPECT_TRUE(shows(screen, "张先生")) << "also when he pays in another way after all";
        Serve<tfsettlement_unique_pay>("15", Qt::Key_F5);
        Press(screen, Qt::Key_F8);
        // Choosing a second member drops what the first was to pay. The message must name him and
        // his 15 yuan, so that the cashier notices.
        Serve<TFsettlement_selectmember>("800002", Qt::Key_F5);
        ExpectBox("一张账单只能使用一位会员的卡。<br>已取消会员[800001 张先生]的付款：<br>储值卡支付15.00元");
        Press(screen, Qt::Key_F2);
        Serve<tfsettlement_unique_pay>("", Qt::Key_F5);
        Press(screen, Qt::Key_F8);
        WhenShown<TFsettlement_info>([&](TFsettlement_info &question) {
            SavePicture(question, "TFsettlement_info_member");
            EXPECT_TRUE(shows(question, "李女士") && shows(question, "储值卡支付"));
            Press(question, Qt::Key_Return);
        });
        Press(screen, Qt::Key_F5);
    });
    // The first balance is still 1000, so the cancelled 15 yuan were never taken from it.
    EXPECT_EQ(
        Value("select string_agg(trim_scale(m_knje)::text, ' ' order by m_kh) from c_hygl where m_kh ~ '80000[12]'"),
        "1000 303.7");
}

TEST_F(SettlementScreenTest, ADiscountThatWasTypedIsGiven)
{
    Seat("A1");
    Order("A1", "宫保鸡丁", 2);
    Settle("A1", [](tfsettlement &screen) {
        WhenShown<tfsettlement_any_agio>([](tfsettlement_any_agio &dialog) {
            // The rate is typed without Enter, so F5 must take it from the field. It is refused at
            // first because no dish is selected, and the typed rate has to survive that.
            Type(dialog, "折扣比例：", "0.5");
            ExpectBox("请选择要进行打折的菜品！");
            Press(dialog, Qt::Key_F5);
            Click(dialog, "全选/全部取消选择");
            Press(dialog, Qt::Key_F5);
        });
        Press(screen, Qt::Key_F6);
        Serve<tfsettlement_unique_pay>("", Qt::Key_F5);
        Press(screen, Qt::Key_F9);
        Serve<TFsettlement_info>("", Qt::Key_F5);
        Press(screen, Qt::Key_F5);
    });
    // Compares the amounts with each other instead of fixed numbers: the discount is half of the
    // bill, and the bank card pays the other half.
    EXPECT_EQ(Value("select bkjz_zkyhje = bkjz_xfzje / 2 and bkjz_yhkfk = bkjz_xfzje / 2 from c_bkjz"), "t");
}

// What can't be stored stays on the screen, and is stored once it can be.
TEST_F(SettlementScreenTest, ARefusedSettlementLosesNothing)
{
    Seat("A1");
    Order("A1", "宫保鸡丁", 2);
    Settle("A1", [this](tfsettlement &screen) {
        Type(screen, "结账备注：", "老顾客");
        // 70 is less than the 76 due, so F5 is refused before the final question appears. That is
        // why no answer is prepared for it.
        Keys(screen, "\n70");
        ExpectBox("宾客[支付总金额少于应收总金额]。请检查！");
        Press(screen, Qt::Key_F5);

        Serve<TFsettlement_selectmember>("800002", Qt::Key_F5);
        Serve<tfsettlement_unique_pay>("", Qt::Key_F5);
        // Sets the cash back to 0 before F8, so that the card is asked for the whole amount.
        Keys(screen, "0");
        Press(screen, Qt::Key_F8);
        // The screen has already seen a sufficient balance. It has to be checked again when the
        // bill is stored, otherwise the card would be overdrawn.
        dm.db.Execute("update c_hygl set m_knje = 5 where m_kh = '800002'"); // at another till
        ExpectBox("支付金额不能大于会员储值卡可用余额：[5]元！");
        Serve<TFsettlement_info>("", Qt::Key_Return);
        Press(screen, Qt::Key_Return);
        EXPECT_EQ(Value("select count(*) from c_bkjz"), "0");

        // The same screen goes on after the refusal: the card's share becomes 0 and cash is given
        // instead. The remark typed at the start must still reach the bill.
        Serve<tfsettlement_unique_pay>("0", Qt::Key_F5);
        Press(screen, Qt::Key_F8);
        Keys(screen, "100");
        Serve<TFsettlement_info>("", Qt::Key_Return);
        Press(screen, Qt::Key_Return);
    });
    // Of the 100 in cash 61.2 are recorded, the sum due with this member's discount, and nothing
    // comes from the card.
    EXPECT_EQ(Settled({"czkfk", "xjfk"}), "0 61.2");
    EXPECT_EQ(Value("select bkjz_jzbz from c_bkjz"), "老顾客");
}

TEST_F(SettlementScreenTest, ARefusalBringsTheWaysToPayThatAreOfferedNow)
{
    Seat("A1");
    Order("A1", "宫保鸡丁", 2);
    Settle("A1", [this](tfsettlement &screen) {
        // Enters an amount under one way to pay. An empty amount leaves the proposal, which is
        // what is still due.
        const auto pay = [&](Qt::Key way, const char *amount) {
            Serve<tfsettlement_unique_pay>(amount, Qt::Key_F5);
            Press(screen, way);
        };
        pay(Qt::Key_F10, "20"); // 代金券
        pay(Qt::Key_F9, "");    // 银行卡, all the rest
        // Run while the screen is open, it disables the way at position 2, the bank card, enables
        // all others and renames the one at position 4.
        dm.db.Execute("update c_fkfs set fkfs_jy = (fkfs_wz = 2)::integer, fkfs_mc = case when fkfs_wz = 4 then '微信' "
                      "else fkfs_mc end");
        ExpectBox("付款方式[银行卡]已经被停用或更改，本次结账没有入账。请重新选择付款方式！");
        Serve<TFsettlement_info>("", Qt::Key_Return);
        Press(screen, Qt::Key_Return);

        QStringList ways;
        // Buttons are looked up by name, and those not found are skipped, so the text shows which
        // ways are offered after the refusal.
        for (const int button : {9, 10, 11, 12, 13})
            if (const auto *way = screen.findChild<QPushButton *>("ImgBtn" + QString::number(button)))
                ways << way->text();
        EXPECT_EQ(ways.join(' '), "储值卡(F8) 代金券(F10) 微信(F11)");
        Press(screen, Qt::Key_F9); // does nothing
        Serve<tfsettlement_unique_pay>("", Qt::Key_F5);
        Click(screen, "微信(F11)");
        Serve<TFsettlement_info>("", Qt::Key_Return);
        Press(screen, Qt::Key_Return);
    });
    // The voucher's 20 were kept. The bank card's 56 were dropped and then paid in the new way,
    // under the column for other payments.
    EXPECT_EQ(Settled({"djqfk", "yhkfk", "qtfk1"}), "20 0 56");
}

TEST_F(SettlementScreenTest, AllAmountsStandInOneColumn)
{
    // Enables all ways and adds one more as a copy of the one at position 4, so that the screen
    // has to hold as many as six.
    dm.db.Execute("update c_fkfs set fkfs_jy = 0");
    dm.db.Execute("insert into c_fkfs (fkfs_bh, fkfs_mc, fkfs_srlx, fkfs_syfw, fkfs_xh, fkfs_wz) "
                  "select '6', '支付宝', fkfs_srlx, fkfs_syfw, 6, 5 from c_fkfs where fkfs_wz = 4");
    Seat("A1");
    Order("A1", "红烧肉", 1);
    Settle("A1", [](tfsettlement &screen) {
        EXPECT_EQ(screen.minimumSizeHint().expandedTo({1366, 768}), QSize(1366, 768));
        SavePicture(screen, "settlement_six_ways");
        // The widgets have different parents, so their right ends are compared in the coordinates
        // of the screen.
        const auto rightEnd = [&](const QWidget *widget) {
            return widget->mapTo(&screen, widget->rect().topRight()).x();
        };
        const auto amounts = screen.findChild<QPushButton *>("ImgBtn9")->parentWidget()->findChildren<QLabel *>();
        // One label for each way to pay other than cash, which has the input field they must line
        // up with.
        EXPECT_EQ(amounts.size(), 5);
        for (const QLabel *amount : amounts)
            EXPECT_EQ(rightEnd(amount), rightEnd(screen.findChild<QLineEdit *>("CurrencyEdit1")));
        Press(screen, Qt::Key_Escape);
    });
}

// The bill was settled at another till while this one had lost its connection, and with it the tables.
TEST_F(SettlementScreenTest, ABillThatIsGoneClosesTheScreen)
{
    Seat("A1");
    Order("A1", "米饭", 1);
    Settle("A1", [this](tfsettlement &screen) {
        Keys(screen, "2");
        // Changes the open bill behind the screen's back, after it has been loaded and an amount
        // typed.
        dm.db.Execute("update c_bkkd set bkkd_sfzd = 0");
        ExpectBox("账单已经被其他操作员结账或取消，本次结账没有入账！");
        Serve<TFsettlement_info>("", Qt::Key_Return);
        // No Escape follows as in other tests, because the screen has to close by itself after the
        // message.
        Press(screen, Qt::Key_Return);
    });
    EXPECT_EQ(Value("select count(*) from c_bkjz"), "0");
}

TEST_F(SettlementScreenTest, ACashierAsksAnotherOperatorForAWaiver)
{
    dm.db.Execute("update c_czy set czy_mm = '202cb962ac59075b964b07152d234b70' where czy_mc = '小刘'"); // 123
    dm.login.OperatorCode = "0002";
    // A string of 48 rights in which a single one, at index 27, is missing. It is the right to
    // waive, as the message below shows.
    dm.login.RightsCyqt = QString(27, '1') + '0' + QString(20, '1');
    dm.login.OperatorRightsGroup = "2";
    Seat("A1");
    Order("A1", "水煮鱼", 4);
    Settle("A1", [](tfsettlement &screen) {
        // The cashier isn't turned away for good: once the question is answered, another operator
        // can give his name and password.
        ExpectBox("当前操作员不具备[免单]操作权限。<br>是否要选择其他操作员来进行授权操作？");
        WhenShown<TFsettlement_changeuser>([](TFsettlement_changeuser &dialog) {
            Type(dialog, "操作员：", "小刘");
            ExpectBox("授权操作员[小刘]密码不正确！");
            Keys(dialog, "\n12\n");
            SavePicture(dialog, "TFsettlement_changeuser");
            Keys(dialog, "123\n"); // what was wrong is selected
        });
        WhenShown<tfsettlement_free_agio>([](tfsettlement_free_agio &dialog) {
            // The proposal is the whole bill of 312 yuan, more than the 200 allowed, so F5 is
            // refused and 112 is typed instead.
            ExpectBox("免单金额不能大于操作员的可免单上限金额[200]！");
            Press(dialog, Qt::Key_F5);
            Keys(dialog, "112\n");
            Press(dialog, Qt::Key_Down);
            Press(dialog, Qt::Key_F5);
        });
        Press(screen, Qt::Key_F7);
        Keys(screen, "200");
        Serve<TFsettlement_info>("", Qt::Key_Return);
        Press(screen, Qt::Key_Return);
    });
    EXPECT_EQ(Settled({"mdyhje", "ssje"}), "112 200");
    // The bill names the operator who gave the permission, not the cashier 0002 who is logged in.
    EXPECT_EQ(Value("select bkjz_mdczybh from c_bkjz"), "0003");
}

// The guests see what they owe, what they have given and what they get back.
TEST_F(SettlementScreenTest, TheGuestsSeeTheAmounts)
{
    const SerialCable cable;
    // The other end of the cable takes the place of COM2. The port is chosen as 1 below, so ports
    // are counted from zero.
    dm.special.WriteText("devices", "COM2", cable.Port());
    dm.printer.WriteFlag("four", "useviewer", true);
    dm.printer.WriteNumber("four", "viewerport", 1);
    Seat("A1");
    Order("A1", "米饭", 5);
    QByteArray bytes;
    // Collects what has arrived so far and looks at its end, so a message may come in pieces.
    // Earlier amounts stay in front and don't disturb the comparison.
    const auto isShown = [&](const QByteArray &end) {
        return QTest::qWaitFor([&] { return (bytes += cable.Received()).endsWith(end); });
    };
    Settle("A1", [&](tfsettlement &screen) {
        // Five times 2 yuan are due. The digit after s changes with the kind of amount: 2 here for
        // what is owed, 3 for what is given and 4 for the change.
        EXPECT_TRUE(isShown("\x1Bs2\x1BQA10\r"));
        Keys(screen, "2");
        EXPECT_TRUE(isShown("\x1Bs3\x1BQA2\r"));
        Keys(screen, "0");
        // With the 0 the amount given becomes 20, more than the 10 due, so the display goes over
        // to the change of 10.
        EXPECT_TRUE(isShown("\x1Bs4\x1BQA10\r"));
        Press(screen, Qt::Key_Escape);
    });
    // Checked after the screen was left: the display must go back to 0, so that the next guests
    // don't see these amounts.
    EXPECT_TRUE(isShown("\x1Bs0\x1BQA0\r")) << bytes.toHex(' ').toStdString();
}
