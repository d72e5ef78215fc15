/*
 * Drives the member program's main window by the captions of its buttons and checks what reaches
 * the member table, the log and the printed slips. A file takes the place of the card on the
 * reader: PutOnReader writes it, and the reading code finds it through a setting. Dialogs and
 * boxes are prepared before the step that brings them up, since that step may not return until
 * they are answered.
 */
#include "chipwriter/card_work.h"
#include "core/secrets.h"
#include "memberhall/points_dialog.h"
#include "memberhall/tf_hygl_xp.h"
#include "memberhall/tf_ic.h"
#include "memberhall/tf_print_set.h"
#include "memberhall/tfmain.h"
#include "rules/members/members.h"
#include "screens/members/read_member_card.h"
#include "screens/members/tf_hyadd_hycz.h"
#include "screens/members/tf_hygl_hygs.h"
#include "screens/members/tf_khgl_add.h"
#include "screens/messages/tf_sms.h"
#include "tests/rules/receipts/receipt_test.h"
#include "tests/support/card_files.h"
#include "tests/support/eventually.h"
#include "tests/support/hands.h"
#include "ui/forms/boxes.h"
#include "ui/forms/entry_fields.h"

#include <QDateTimeEdit>

using namespace memberhall;

namespace {

class MemberhallTest : public ReceiptTest {
protected:
    MemberhallTest()
    {
        LimitWindowsTo({1280, 720});
        window.resize(1366, 740);
        window.show();
    }
    // The caller has to name the dialog's type, as it cannot be deduced from a lambda passed for a
    // std::function.
    template <class Dialog> void Do(const QString &button, std::function<void(Dialog &)> act)
    {
        WhenShown<Dialog>(std::move(act));
        Click(window, button);
    }
    // The file is closed on return, so its bytes are complete before the first reading. A failed
    // ASSERT_TRUE leaves only this helper; the test goes on.
    void PutOnReader(const QByteArray &card)
    {
        dm.special.WriteText("devices", "card", folder.filePath("card"));
        QFile file(folder.filePath("card"));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(card);
    }

    TFmain window;
};

} // namespace

TEST_F(MemberhallTest, AWrittenCardIsEnrolledPaysAtTheTillAndPaysNowhereOnceItIsLost)
{
    const QString key = "A1B2C3D4E5F6";
    PutOnReader(NewM1Card());
    ASSERT_EQ(WriteCard(*OpenCardReader(CardKind::Contactless), {"FFFFFFFFFFFF", key, key}, "66001"), CardResult::Done);
    Do<TF_ic>("IC卡设置", [&](TF_ic &dialog) {
        Click(dialog, "启用IC卡");
        Type(dialog, "IC卡密码：", key);
        SavePicture(dialog, "memberhall_reader");
        Press(dialog, Qt::Key_F5);
    });
    // The key must not stand readable in the settings, and the log entry below may say only that
    // it was changed.
    EXPECT_FALSE(dm.printer.Text("four", "readerpsw").contains(key));
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz order by id desc limit 1"), "启用IC卡：原否，现是，IC卡密码已更改");
    Do<TF_khgl_add>("增加会员", [](TF_khgl_add &dialog) {
        Press(dialog, Qt::Key_F12);
        // The card is read while the event loop runs on, so its number is awaited before the other
        // fields are filled.
        EXPECT_TRUE(Eventually([&] { return dialog.Shown().card == "66001"; }));
        Type(dialog, "会员名称：", "王小明");
        Type(dialog, "会员类型：", "普通卡");
        Type(dialog, "储值金额：", "100");
        WhenShown<TF_hyadd_hycz>([](TF_hyadd_hycz &payment) { Press(payment, Qt::Key_F5); });
        Click(dialog, "保存(F5)");
    });
    SavePicture(window, "memberhall_register");

    QString read;
    // A failed reading gives "?", so the wait below ends either way: empty means that there is no
    // answer yet.
    ReadMemberCardNo(dm, &window, [&](const std::optional<QString> &number) { read = number.value_or("?"); });
    ASSERT_TRUE(Eventually([&] { return !read.isEmpty(); }));
    // Seats bill 1 at table A1, orders one dish at 30 and pays the sum due from the card's stored
    // money. The settlement is returned uncommitted, so that the loss can be reported between
    // paying and committing.
    const auto paidByCard = [&](const QString &bill) {
        Seat(bill, "A" + bill);
        Order(bill, "米饭", "1", "30");
        Settlement settlement = Load(bill);
        settlement.SelectMember(SettlementLoader(dm).Member(Members(dm.db).ByCard(read).value().Text("m_bh")), {});
        settlement.Pay(Tender::StoredValue, {settlement.Sums().due, ""});
        return settlement;
    };
    Settlement first = paidByCard("1");
    ASSERT_EQ(Commit(first), "");
    const QString balance = "select m_knje from c_hygl where m_kh = '66001'";
    // Reckons with the sum due and not with the dish's 30, so a discount for the member would not
    // upset the check.
    EXPECT_EQ(Money(Value(balance)), Money("100") - first.Sums().due);

    Settlement second = paidByCard("2"); // the till has read the card before the loss is reported
    Click(window, "其它操作");
    Do<TF_hygl_hygs>("会员挂失", [](TF_hygl_hygs &dialog) { Press(dialog, Qt::Key_F5); });
    // Commit has to look at the card's state again, although the member was chosen before the
    // loss. The balance must then stay as the first bill left it.
    EXPECT_EQ(Commit(second), "该会员卡已挂失，不能用于付款！");
    EXPECT_FALSE(Members(dm.db).ByCard(read));
    EXPECT_TRUE(Members(dm.db).Search(read).empty());
    EXPECT_EQ(Money(Value(balance)), Money("100") - first.Sums().due);
}

TEST_F(MemberhallTest, AContactCardIsReadAlsoWhenItRefusesTheKey)
{
    PutOnReader(NewSle4442Card());
    ASSERT_EQ(WriteCard(*OpenCardReader(CardKind::Contact), {"FFFFFF", "A1B2C3", "A1B2C3"}, "66002"), CardResult::Done);
    dm.printer.WriteNumber("four", "usereader", 1);
    dm.printer.WriteNumber("four", "readertype", 1);
    // The card was given A1B2C3 and the setting says 000000, so the key is refused. An SLE4442
    // gives out its main memory without the code, which guards writing, so the number can still be
    // read.
    dm.printer.WriteText("four", "readerpsw", Protect("000000"));
    TextEdit edit;
    ExpectBox("卡片密码错误！");
    ReadMemberCardToEdit(dm, &edit);
    EXPECT_TRUE(Eventually([&] { return edit.selectedText() == "66002"; }));
}

TEST_F(MemberhallTest, ABlankCardLeavesTheNumberThatWasOffered)
{
    PutOnReader(NewM1Card());
    dm.printer.WriteNumber("four", "usereader", 1);
    dm.printer.WriteText("four", "readerpsw", Protect("FFFFFFFFFFFF"));
    TextEdit edit("800005");
    QString told;
    AnswerBoxesWith([&](BoxKind, const QString &text) {
        told = text;
        return BoxAnswer::Confirmed;
    });
    ReadMemberCardToEdit(dm, &edit);
    EXPECT_TRUE(Eventually([&] { return told == "读卡失败。这张卡上没有卡号！"; }));
    EXPECT_EQ(edit.Value(), "800005");
}

TEST_F(MemberhallTest, ATopUpFromItsListIsPrintedAsTheSettingsSayAndAgain)
{
    Do<TF_hygl_xp>("小票设置", [&](TF_hygl_xp &kinds) {
        Click(kinds, "储值交费时打印小票");
        WhenShown<TF_Print_Set>([&](TF_Print_Set &layout) {
            // Without a printer the first F5 must only bring the box and leave the dialog open for
            // the steps that follow.
            ExpectBox("请选择打印机！");
            Press(layout, Qt::Key_F5);
            layout.findChild<QComboBox *>()->setEditText(folder.path() + "/paper/");
            Click(layout, "打印小票时打开钱箱");
            SavePicture(layout, "memberhall_slip_layout");
            Press(layout, Qt::Key_F5);
        });
        Click(kinds, "设置打印小票");
        SavePicture(kinds, "memberhall_slips");
        Click(kinds, "保存(F5)");
    });
    Click(window, "充值管理");
    // A top-up from yesterday, so that the table holds another one besides the one made below,
    // which the reprint must pick.
    dm.db.Execute(
        "insert into c_hyczjl (hycz_bh, hycz_hybh, hycz_czje, hycz_lx, hycz_rq) select 'earlier', m_bh, 7, '充值交费', $1 "
        "from c_hygl where m_kh = '800002'",
        Today().addDays(-1).toString("yyyy-MM-dd 12:00"));
    for (auto *shown : window.findChildren<QDateTimeEdit *>())
        shown->setDate(shown->date().addDays(-1)); // open since last night
    Do<TF_hyadd_hycz>("储值交费", [](TF_hyadd_hycz &dialog) {
        for (int time = 0; time < 3; ++time) Press(dialog, Qt::Key_Return); // shows them all, and takes nobody
        ExpectBox("请选择会员信息！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "查找会员：", "800001");
        Press(dialog, Qt::Key_Return);
        Type(dialog, "查找会员：", "800002"); // not taken: the money must not go to the one before
        ExpectBox("请选择会员信息！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "查找会员：", "lns");
        SavePicture(dialog, "memberhall_find");
        Press(dialog, Qt::Key_Return);
        TypeInto(*dialog.focusWidget(), "1000");
        Press(dialog, Qt::Key_F5);
    });
    SavePicture(window, "memberhall_top_ups");
    const std::string slip = Printed("POS_Print");
    EXPECT_NE(slip.find("会员姓名：李女士\n会员类型：金卡\n会员储值金额：1000.00\n实际存入金额：1150.00\n"),
              std::string::npos)
        << slip;
    Click(window, "补打小票");
    // The drawer's command comes first, so the first dash lies beyond position 0. The reprint must
    // equal the text from there on, with "(补打)" right behind "备注：", and so must not open the
    // drawer again. find() and size() both count bytes, so the place fits although the label is
    // not ASCII.
    const size_t text = slip.find('-'); // behind the command for the drawer
    EXPECT_GT(text, 0u);
    std::string again = slip.substr(text);
    const std::string remark = "备注：";
    again.insert(again.find(remark) + remark.size(), "(补打)");
    EXPECT_EQ(Printed("POS_Print"), again);
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '补打小票'"),
              "会员姓名：[李女士]，交费金额：[1000]，交费单号：" +
                  Value("select hycz_bh from c_hyczjl order by id desc limit 1"));
}

TEST_F(MemberhallTest, PointsAndSettingsNeedTheirRightsAndLeavingAsks)
{
    dm.login.OperatorRightsGroup = "2";
    // Sixteen rights, counted from 0, of which only number 15 is granted: 积分减少 opens its dialog,
    // while 积分增加 and 导出 are refused.
    dm.login.RightsHygl = QString(14, '0') + "01";
    prompts.Expect("当前操作员不具备[打印小票设置]的操作权限！");
    Click(window, "小票设置");
    // Only number 36 is granted here. The messages window opens with it, but both ways of sending
    // to many are refused.
    dm.login.RightsCyqt = QString(36, '0') + '1';
    WhenShown<TF_SMS>([&](TF_SMS &messages) {
        for (const char *way : {"自定义短信群发", "会员短信群发"}) {
            prompts.Expect("当前操作员不具备[" + QString(way) + "]的操作权限！");
            Click(messages, way);
        }
        Press(messages, Qt::Key_Escape);
    });
    Click(window, "短信设置");
    Click(window, "积分管理");
    prompts.Expect("当前操作员不具备[积分增加]的操作权限！");
    Click(window, "积分增加");
    prompts.Expect("当前操作员不具备[导出积分变更记录]的操作权限！");
    Click(window, "导出");
    Do<PointsDialog>("积分减少", [](PointsDialog &dialog) {
        Type(dialog, "查找会员：", "800001");
        Press(dialog, Qt::Key_Return);
        // The box comes while the amount is being typed, because of the dot, so it is expected
        // before Type.
        ExpectBox("这里只能输入整数！");
        Type(dialog, "减少积分：", "200.");
        SavePicture(dialog, "memberhall_points_dialog");
        Press(dialog, Qt::Key_F5);
    });
    SavePicture(window, "memberhall_points");
    EXPECT_EQ(Value("select m_jf from c_hygl where m_kh = '800001'"), "1000.0000");

    ExpectBox("是否要退出该系统?");
    Click(window, "退出系统");
    EXPECT_TRUE(window.isHidden());
}
