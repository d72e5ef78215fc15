/*
 * Works the member register the way an operator does, by typing into captioned fields, clicking
 * captions and pressing keys, and then reads back the listed cards, the chosen row or the stored
 * columns. The answer to a dialog or message box is arranged before the click or key that brings
 * it up, so WhenShown and ExpectBox stand above the step they belong to. The tests share the
 * fixture's form, its database and the seeded cards 800001 to 800004. Much of the checking is
 * about which member stays chosen, because the next command works on that one.
 */
#include "devices/sheets/sheet_writer.h"
#include "screens/members/tf_hyadd_hycz.h"
#include "screens/members/tf_hygl_gjcx.h"
#include "screens/members/tf_hygl_hygs.h"
#include "screens/members/tf_hygl_hyhk.h"
#include "screens/members/tf_hygl_hyjccz.h"
#include "screens/members/tf_hygl_hyzx.h"
#include "screens/members/tf_hygl_hyzz.h"
#include "screens/members/tf_hyjc_jcxm.h"
#include "screens/members/tf_khgl_add.h"
#include "screens/members/tf_m_inputmerber_new.h"
#include "tests/screens/members/register_test.h"
#include "tests/support/eventually.h"
#include "tests/support/reader.h"
#include "tests/support/refusal.h"

#include <QtTest/QTest>

TEST_F(RegisterTest, FindsMembersByTextTypeStateAndCriteria)
{
    // State 3 is a lost card, which the list leaves out until lost members are asked for.
    dm.db.Execute("update c_hygl set m_zt = 3 where m_kh = '800003'");
    Open();
    EXPECT_EQ(Listed(), "800001 800002 800004");
    Type(*form, "查找会员：", "ns");
    Press(*form, Qt::Key_Return);
    EXPECT_EQ(Listed(), "800002 800004");
    // Now 0001 is the whole sub-card number of 800004 and also the end of card 800001, so one
    // search finds both in different ways.
    dm.db.Execute("insert into c_hyzid (m_bh, m_zbh) select m_bh, '0001' from c_hygl where m_kh = '800004'");
    Type(*form, "查找会员：", "0001");
    Press(*form, Qt::Key_Return);
    EXPECT_EQ(Listed(), "800004 800001") << "whose sub-card it is comes first, and is the chosen one";
    EXPECT_EQ(form->GetGrid().Current()->Text("m_kh"), "800004");
    Type(*form, "查找会员：", "ns");
    // The type filters without Return and narrows the text search instead of replacing it: ns
    // alone found 800002 and 800004.
    Type(*form, "会员类型：", "金卡");
    EXPECT_EQ(Listed(), "800002");
    // zxs fits the pinyin initials of 800001 and 800003, but only the second is lost, so text and
    // state must both hold. ns fits no lost card.
    for (const auto &[text, lost] : {std::pair("ns", ""), std::pair("zxs", "800003")}) {
        Type(*form, "查找会员：", text);
        Type(*form, "会员类型：", "所有类型");
        Click(*form, "更多查询");
        Click(*form, "显示挂失会员");
        EXPECT_EQ(Listed(), lost) << "among those who were looked for";
    }
    Do<TF_hygl_gjcx>("高级查询", [](TF_hygl_gjcx &query) {
        Click(query, "卡内余额");
        Type(query, "卡内余额条件", "200");
        Click(query, "会员名称");
        Type(query, "会员名称条件", "无此人");
        // The second click unticks the name condition, so its impossible text must not count. The
        // balance condition of 200 remains, which 800001 with 1000 and 800002 with 350.50 meet.
        // The earlier search text and the lost filter no longer apply.
        Click(query, "会员名称");
        SavePicture(query, "members_query");
        Press(query, Qt::Key_F5);
    });
    EXPECT_EQ(Listed(), "800001 800002");
}

TEST_F(RegisterTest, ACommandFindsWhoWasTypedBeforeItWorks)
{
    Open();
    const auto opensFor = [this](const char *button, const char *card) {
        Do<TF_hyadd_hycz>(button, [card](TF_hyadd_hycz &dialog) {
            EXPECT_EQ(dialog.Shown().card, card);
            Press(dialog, Qt::Key_Escape);
        });
    };
    // The text has not been looked up when the command is clicked. No dialog is arranged for that
    // first click: it may only run the search, or the payment would go to the member chosen
    // before. The second click opens for 800003.
    Type(*form, "查找会员：", "800003");
    Click(*form, "储值交费"); // the first one is still chosen
    EXPECT_EQ(Listed(), "800003");
    opensFor("储值交费", "800003");

    Type(*form, "查找会员：", "800004");
    // Clicking a row is a later choice than the waiting text, so the command must take 800003 and
    // not go looking for 800004.
    ClickCell(*form, "800003");
    opensFor("储值交费", "800003");

    Type(*form, "查找会员：", "800001"); // nobody has that name, it seems
    // Adding needs no chosen member, so the waiting text does not hold it up. Afterwards the new
    // card is the chosen one, and the old text must not draw the next payment to 800001.
    Do<TF_khgl_add>("增加会员", [](TF_khgl_add &dialog) {
        Type(dialog, "会员卡号：", "900001");
        Type(dialog, "会员名称：", "新会员");
        Press(dialog, Qt::Key_F5);
    });
    opensFor("储值交费", "900001");
}

TEST_F(RegisterTest, AnEmptySearchChoosesNobodyElse)
{
    Open();
    // Returns the card that is chosen once a search has been followed by an empty one. The empty
    // search lists all four again. A member found before stays chosen, but where nobody was found
    // nobody may be, or the next command would hit whoever stands first.
    const auto chosenAfter = [this](const char *typed) {
        Type(*form, "查找会员：", typed);
        Press(*form, Qt::Key_Return);
        Type(*form, "查找会员：", "");
        Press(*form, Qt::Key_Return); // one too many
        EXPECT_EQ(Listed(), "800001 800002 800003 800004");
        const auto chosen = form->GetGrid().Current();
        return chosen ? chosen->Text("m_kh") : "";
    };
    EXPECT_EQ(chosenAfter("800003"), "800003");
    EXPECT_EQ(chosenAfter("899999"), "") << "nobody has this card";
}

TEST_F(RegisterTest, OneCardAfterTheOtherIsFound)
{
    Open();
    // Typing nothing leaves the focus in the search field, which is how the test gets hold of it.
    // The keys below go to that widget without clearing it, so the second card is found only if
    // Return readies the text to be overwritten. Otherwise the field would hold 800003800001.
    Type(*form, "查找会员：", "");
    QWidget &search = *form->focusWidget();
    for (const char *card : {"800003", "800001"}) {
        QTest::keyClicks(&search, card);
        QTest::keyClick(&search, Qt::Key_Return);
        EXPECT_EQ(Listed(), card);
    }
}

TEST_F(RegisterTest, AfterACommandTheNextCardIsFound)
{
    Open();
    for (const auto &[button, card] : {std::pair("储值交费", "800003"), std::pair("修改会员", "800001")}) {
        ClickCell(*form, Listed().split(' ').last());
        const auto leave = [](QWidget &dialog) { Press(dialog, Qt::Key_Escape); };
        WhenModal(
            button, [](QWidget &) { return true; }, leave);
        Click(*form, button);
        ReadCode(card);
        EXPECT_EQ(Listed(), card) << "after " << button;
        // The click sets the cursor into the text of the code just read. The next code must still
        // replace that text and not be inserted into it.
        ClickAt(*form->focusWidget(), {60, 10});
        ReadCode("800002");
        EXPECT_EQ(Listed(), "800002") << "after a click into the search";
    }
}

TEST_F(RegisterTest, WhoeverWasWorkedOnStaysChosenForTheNextCommand)
{
    Open();
    Type(*form, "查找会员：", "800003");
    Press(*form, Qt::Key_Return);
    const auto chosen = [this] { return form->GetGrid().Current() ? form->GetGrid().Current()->Text("m_kh") : ""; };
    const auto reportLost = [this] {
        WhenShown<TF_hygl_hygs>([](TF_hygl_hygs &dialog) { Press(dialog, Qt::Key_F5); });
        ClickInMenu(form->GetGrid(), "会员挂失");
    };
    reportLost();
    EXPECT_EQ(chosen(), "800003") << "though the list is one of usable cards";
    // Changed in the database behind the form's back. Follow brings the change in some time later,
    // hence the waiting below.
    dm.db.Execute("update c_hygl set m_knje = 7 where m_kh = '800003'");
    form->Follow();
    EXPECT_TRUE(Eventually([&] {
        const auto him = form->GetGrid().Current();
        return him && him->Text("m_kh") == "800003" && him->Amount("m_knje") == Money("7");
    })) << "when the members were exchanged meanwhile";
    Click(*form, "更多查询");
    Click(*form, "显示挂失会员");
    EXPECT_EQ(chosen(), "800003");
    WhenShown<TF_hygl_hyhk>([](TF_hygl_hyhk &dialog) {
        Type(dialog, "新卡号：", "700");
        Press(dialog, Qt::Key_F5);
    });
    ClickInMenu(form->GetGrid(), "会员换卡");
    EXPECT_EQ(Of("700", "m_mc, m_zt"), "赵先生|0");
    EXPECT_EQ(chosen(), "700") << "neither found by his old card nor lost any more";

    Do<TF_khgl_add>("增加会员", [](TF_khgl_add &dialog) {
        Type(dialog, "会员卡号：", "900");
        Type(dialog, "会员名称：", "周小姐");
        Press(dialog, Qt::Key_F5);
    });
    EXPECT_EQ(chosen(), "900");

    Type(*form, "查找会员：", "");
    Press(*form, Qt::Key_Return);
    ClickCell(*form, "800002");
    reportLost();
    // Load lists afresh, so the card just reported lost drops out. Choosing a neighbour instead
    // would send the next command to the wrong member.
    form->Load();
    EXPECT_EQ(chosen(), "") << "and not the one below her";
}

TEST_F(RegisterTest, AnOldListChangesAndDeletesOnlyWhomItShows)
{
    for (const MemberVariant *variant : {&membersOfMemberhall, &membersOfBookings}) {
        // Both rounds start with these columns empty, or values kept from the first would hide a
        // loss in the second.
        dm.db.Execute("update c_hygl set m_yddh = '', m_mm = '', m_bz = '' where m_kh = '800001'");
        Open(*variant);
        ClickCell(*form, "800001");
        Do<TF_khgl_add>("修改会员", [this](TF_khgl_add &dialog) {
            // Phone and password change while the dialog is open and still holds the old values.
            // Saving may therefore write only what the operator touched; writing every field would
            // undo both changes.
            dm.db.Execute("update c_hygl set m_yddh = '139', m_mm = 'new' where m_kh = '800001'");
            Type(dialog, "备注信息：", "爱靠窗");
            Press(dialog, Qt::Key_F5);
        });
        EXPECT_EQ(Of("800001", "m_yddh, m_mm, m_bz"), "139|new|爱靠窗");
    }
    const auto replace = [this] { // at another station, where somebody else gets his card
        const QString member = Value("select m_bh from c_hygl where m_kh = '800001'"),
                      type = Value("select hyjb_bh from c_hyjb");
        Enrolment enrolment(dm.db, membersOfBookings);
        enrolment.Remove(member);
        enrolment.Add({{.card = "800001", .name = "新人", .type = {type}}});
    };
    // Commands must go by the member and not by the card number, or 删除会员 would delete the new
    // holder of 800001. Each refusal refreshes the list, so the second round clicks the new row
    // before that member is replaced in turn.
    for (const char *command : {"修改会员", "删除会员"}) {
        ClickCell(*form, "800001");
        replace();
        ExpectBox(memberIsGone);
        Click(*form, command);
        EXPECT_TRUE(Listed().endsWith("800001")) << "the refusal brings the list up to date";
    }
    EXPECT_EQ(Of("800001", "m_mc"), "新人");
}

TEST_F(RegisterTest, EachProgramAsksItsOwnRightsOnEveryWay)
{
    // For this group the rights strings decide. RightsYdgl has nine zeros, and nine buttons are
    // refused below. RightsHygl is all ones, so bookings would let everything through if it read
    // the other program's rights.
    dm.login.OperatorRightsGroup = "2";
    dm.login.RightsHygl = QString(36, '1');
    dm.login.RightsYdgl = "111111000000000111";
    const auto refuse = [](const QString &caption) { ExpectBox("当前操作员不具备[" + caption + "]的操作权限！"); };
    Open(membersOfBookings);
    EXPECT_EQ(form->GetGrid().Columns().back().caption, "备注");
    for (const char *button :
         {"增加会员", "修改会员", "删除会员", "储值交费", "计次交费", "导入", "导出", "打印", "其它操作"}) {
        refuse(button);
        Click(*form, button);
    }
    for (const char *entry : {"新增会员", "会员转账"}) {
        refuse(entry);
        ClickInMenu(form->GetGrid(), entry);
    }
    refuse("修改会员");
    DoubleClickCell(*form, "800002");

    Open(membersOfMemberhall);
    ClickCell(*form, "800002");
    ExpectBox("该会员的卡上还有350.50元，删除后不能退还。<br>是否要删除会员[800002 李女士]？");
    Click(*form, "删除会员");
    EXPECT_EQ(Listed(), "800001 800003 800004");
    Click(*form, "更多查询");
    Click(*form, "显示注销会员");
    ClickCell(*form, "000000");
    ExpectBox("该会员为系统默认，不允许储值！");
    Click(*form, "计次交费");
}

TEST_F(RegisterTest, ATopUpCreditsWhatTheRuleSaysOrTheOperatorMayType)
{
    // The rule credits 1.1 times the payment: 500 gives 550. 99.99 gives 109.989, rounded to
    // 109.99, which makes 659.99. Where 600 is typed as the credit, the factor is not applied, and
    // 659.99 + 600 = 1259.99.
    dm.db.ExecuteScript("delete from c_hyczqtsz; insert into c_hyczqtsz (qtsz_zdbl, qtsz_xgzdje) values (1.1, 1)");
    Open();
    ClickCell(*form, "800003");
    const auto pay = [&](const char *paid, const char *credited = nullptr) {
        Do<TF_hyadd_hycz>("储值交费", [=](TF_hyadd_hycz &dialog) {
            ExpectBox("充值金额不能为0！");
            Press(dialog, Qt::Key_F5);
            Type(dialog, "会员卡充值金额：", paid);
            if (credited) Type(dialog, "实际存入金额：", credited);
            SavePicture(dialog, "members_top_up");
            Press(dialog, Qt::Key_F5);
        });
        return form->GetGrid().Current()->Amount("m_knje").Shortest();
    };
    EXPECT_EQ(pay("500"), "550");
    EXPECT_EQ(pay("99.99"), "659.99"); // the box shows 109.99
    EXPECT_EQ(pay("500", "600"), "1259.99");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz order by id desc"),
              "会员姓名：[赵先生]，充值金额：[500]，实际存入：[600]，付款方式：[现金]");
}

TEST_F(RegisterTest, APackageIsAPlanOrPutTogether)
{
    dm.db.ExecuteScript(
        "insert into c_hyjc (hyjc_bh, hyjc_mc, hyjc_zdczje) values ('1', '啤酒卡', 80); insert into c_hyjcmx "
        "(hyjcmx_hyjcbh, hyjcmx_cpbh, hyjcmx_xcxssl) select '1', cpxx_bh, 12 from c_cpxx where cpxx_mc = '啤酒'");
    Open(membersOfBookings);
    Do<TF_hygl_hyjccz>("计次交费", [](TF_hygl_hyjccz &dialog) {
        ExpectBox("请选择要交费的项目！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "选择计次计时套餐：", "啤酒卡");
        WhenShown<TF_hyjc_jcxm>([](TF_hyjc_jcxm &item) {
            ExpectBox("请先选择菜品信息！");
            Press(item, Qt::Key_F5);
            Type(item, "菜品编号：", "米饭");
            SavePicture(item, "members_item_search");
            Press(item, Qt::Key_Return);
            // The count of 5 is typed before the item is made a timed one without limit. From then
            // on the 30 days count, and the 5 must not turn up in the record.
            Type(item, "total", "5");
            Click(item, "计时项目");
            Click(item, "不限时刷卡，单次充值可刷卡有效天数");
            Type(item, "days", "30");
            SavePicture(item, "members_item");
            Press(item, Qt::Key_Return);
        });
        Click(dialog, "添加项目");
        SavePicture(dialog, "members_package");
        ExpectBox("会员[800001 张先生]已购买：啤酒12次、米饭30天内不限时。<br>收款80.00元。");
        Press(dialog, Qt::Key_F5);
    });
    // The beer from the plan is stored as 0|0|12|80| with an empty remark, the rice added by hand
    // as 1|1|30|80| with its wording and the days. Both rows join a payment of 80, the plan's
    // price, which the added item does not raise.
    EXPECT_EQ(
        Value("select string_agg(concat_ws('|', hyjcjl_lx, hyjcjl_xcxs, hyjcjl_xcxssl::integer, hycz_czje::integer, "
              "hyjcjl_bz), ' ' order by c_hyjcjl.id) from c_hyjcjl join c_hyczjl on hycz_bh = hyjcjl_hyczbh"),
        "0|0|12|80| 1|1|30|80|不限时刷卡，单次充值可刷卡有效天数30");
    EXPECT_EQ(Of("800001", "m_knje"), "1000");
}

TEST_F(RegisterTest, ACardIsReplacedEmptiedLostFoundAndCancelled)
{
    Open();
    // With all members shown, the card stays listed through its changes of state, so a single
    // click on its row serves the whole test.
    Click(*form, "更多查询");
    Click(*form, "显示所有会员");
    ClickCell(*form, "800001");
    WhenShown<TF_hygl_hyhk>([](TF_hygl_hyhk &dialog) {
        ExpectBox("请输入新卡号！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "新卡号：", "700");
        SavePicture(dialog, "members_replace");
        Press(dialog, Qt::Key_F5);
    });
    ClickInMenu(form->GetGrid(), "会员换卡");
    WhenShown<TF_hygl_hyzz>([](TF_hygl_hyzz &dialog) {
        ExpectBox("请先选择要转入的会员！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "转入会员：", "00"); // the giver isn't offered
        Press(dialog, Qt::Key_Down);
        SavePicture(dialog, "members_transfer");
        Press(dialog, Qt::Key_Return);
        Type(dialog, "转入金额：", "400");
        Press(dialog, Qt::Key_F5);
    });
    ClickInMenu(form->GetGrid(), "会员转账");
    EXPECT_EQ(Of("700", "m_knje") + ' ' + Of("800003", "m_knje"), "600 400");

    const auto confirm = [](QWidget &dialog) {
        SavePicture(dialog, "members_" + dialog.windowTitle());
        Press(dialog, Qt::Key_F5);
    };
    WhenShown<TF_hygl_hygs>(confirm);
    ClickInMenu(form->GetGrid(), "会员挂失");
    // No has to come first, since Yes ends the lost state that the box asks about: 3 stays 3, then
    // becomes 0.
    for (const auto &[toFree, state] : {std::pair(Answer::No, "3"), std::pair(Answer::Yes, "0")}) {
        ExpectBox("会员[700 张先生]的卡已经挂失。<br>要取消挂失，让这张卡重新可用吗？", toFree);
        ClickInMenu(form->GetGrid(), "会员挂失");
        EXPECT_EQ(Of("700", "m_zt"), state);
    }
    Click(*form, "其它操作");
    Do<TF_hygl_hyzx>("会员注销", [](QWidget &dialog) { Press(dialog, Qt::Key_Return); }); // one Enter too many
    EXPECT_EQ(Of("700", "m_zt"), "0");
    Click(*form, "其它操作");
    Do<TF_hygl_hyzx>("会员注销", confirm);
    ExpectBox("会员状态在可用或挂失的情况下才能使用该功能！");
    ClickInMenu(form->GetGrid(), "会员挂失");
}

TEST_F(RegisterTest, MembersComeFromASpreadsheet)
{
    SheetWriter writer;
    writer.AddHeader({"卡", "会员姓名"});
    writer.AddRow({{"901"}, {"周小姐"}});
    writer.Save(folder.filePath("a.xls"));
    Open();
    Do<TF_M_InputMerber_New>("导入", [&](TF_M_InputMerber_New &dialog) {
        EXPECT_EQ(RefusalOf([&] { dialog.Open(folder.filePath("DataServer.ini")); }),
                  "打开EXCEL文件失败,错误信息:该文件不是Excel电子表格！");
        dialog.Open(folder.filePath("a.xls"));
        // 会员姓名 is matched to its field unaided, but 卡 is not, so the import is refused until that
        // column is chosen by hand.
        ExpectBox("请选会员编号对应字段！");
        Click(dialog, "开始导入");
        Type(dialog, "会员卡号：", "卡");
        SavePicture(dialog, "members_import");
        Click(dialog, "开始导入");
        SavePicture(dialog, "members_imported");
        Press(dialog, Qt::Key_Escape);
    });
    EXPECT_EQ(form->GetGrid().GetRows().back().Text("m_mc"), "周小姐");

    SheetWriter ofAnotherSystem;
    ofAnotherSystem.AddHeader({"序号", "会员卡号", "姓名", "电话", "余额（元）", "积分", "店铺", "空"});
    // Five of these headings find their fields unaided. Of the other three only 店铺 is reported as
    // left out; 序号 and the empty last column are passed over.
    ofAnotherSystem.AddRow({{"1"}, {"902"}, {"吴先生"}, {"139"}, {"88.5"}, {"7"}, {"东店"}, {""}});
    ofAnotherSystem.Save(folder.filePath("b.xls"));
    const auto import = [&](Answer goesOn) {
        Do<TF_M_InputMerber_New>("导入", [&](TF_M_InputMerber_New &dialog) {
            dialog.Open(folder.filePath("b.xls"));
            ExpectBox("这些列没有选择，不会导入：店铺。<br>仍然开始导入吗？", goesOn);
            Click(dialog, "开始导入");
            Press(dialog, Qt::Key_Escape);
        });
        return Of("902", "m_mc, m_yddh, trim_scale(m_knje), trim_scale(m_jf)");
    };
    EXPECT_EQ(import(Answer::No), "");
    EXPECT_EQ(import(Answer::Yes), "吴先生|139|88.5|7");
}
