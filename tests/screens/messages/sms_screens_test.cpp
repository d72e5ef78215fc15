/*
 * Drives the text message screens against a played gateway that records what is sent, so the
 * checks can compare the messages themselves with the records in the database. Covered are sending
 * to a group, taking numbers from files or from the members, the history, the window that logs in
 * and works off the queue, and the templates edited at the front desk. The screens read the
 * account and the switches from c_sms, which several tests alter first to set the scene.
 */
#include "core/gbk_text.h"
#include "devices/sheets/sheet_writer.h"
#include "rules/messages/sms_queue.h"
#include "screens/members/tf_hygl_gjcx.h"
#include "screens/messages/number_import.h"
#include "screens/messages/sms_templates.h"
#include "screens/messages/tf_sms.h"
#include "screens/messages/tf_sms_hygl.h"
#include "screens/messages/tf_sms_jl.h"
#include "screens/messages/tf_sms_pass.h"
#include "screens/messages/tf_sms_qf.h"
#include "screens/station/tfprint_setup.h"
#include "tests/support/eventually.h"
#include "tests/support/hands.h"
#include "tests/support/played_gateway.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

namespace {

// The name has to be that of a text box in the form, as the result is used without a check.
QPlainTextEdit &Box(QWidget &form, const char *name) { return *form.findChild<QPlainTextEdit *>(name); }

bool Shows(QWidget &form, const QString &text)
{
    // The label must have exactly this text, not just contain it.
    return std::ranges::any_of(form.findChildren<QLabel *>(),
                               [&](const QLabel *label) { return label->text() == text; });
}

} // namespace

class SmsScreensTest : public DataModuleTest {
protected:
    // An account is stored in advance, so a test that needs none has to remove or empty it.
    SmsScreensTest() { SmsSettings(dm.db).SaveAccount({"house", "secret"}, {}); }

    PlayedGateway gateway;
};

TEST_F(SmsScreensTest, AGroupMessageIsCheckedSentAndRecorded)
{
    WhenShown<TF_SMS_QF>([&](TF_SMS_QF &form) {
        const auto click = [&](const char *button, const QString &box, Answer answer = Answer::Yes) {
            ExpectBox(box, answer);
            Click(form, button);
        };
        click("检查手机号是否合法", "请输入发送短信手机号码！");
        click("发送", "发送手机号不能为空,请重新输入！");
        // One is a digit short, one begins with a 2 and one is too long. The 2 on the line after
        // them is wrong as well, but the first wrong number is the one reported and selected.
        for (const QString bad : {"1380000000", "23800000000", "0101234567890"}) {
            Box(form, "numbers").setPlainText("13800000001\n\n057112345678\n" + bad + "\n2\n");
            click("检查手机号是否合法", "有非法的手机号[" + bad + "]，请修改后再发送短信！");
            EXPECT_EQ(Box(form, "numbers").textCursor().selectedText(), bad);
        }
        // The blank line in the middle is counted, the line break at the end is not.
        EXPECT_TRUE(Shows(form, "共有5个电话"));
        Box(form, "numbers").setPlainText("13800000001\n19900000002\n");
        click("检查手机号是否合法", "检查完成，所有手机号全部合法！");
        click("发送", "短信内容不能为空,请重新输入！");

        Type(form, "Memo1", "代开发票");
        click("内容检查", "短信内容包含有非法字符[发票]");
        click("发送", "短信合法性检查未通过，原因：<br>[发票]");
        EXPECT_EQ(Box(form, "Memo1").textCursor().selectedText(), "发票");
        // The limit is 60 characters, so 61 leave -1 and bring the question, while the 60 sent
        // below pass without one.
        Type(form, "Memo1", QString(61, u'好'));
        EXPECT_TRUE(Shows(form, "您还可以输入-1个字"));
        click("发送", "短信内容过长，可能会导致内容接收不全，是否继续?", Answer::No);
        EXPECT_TRUE(gateway.sent.isEmpty());

        Type(form, "Memo1", QString(60, u'好'));
        SavePicture(form, "sms_group");
        Click(form, "发送");
        SavePicture(form, "sms_group_result");
        EXPECT_TRUE(Box(form, "result").isVisible());
        Press(form, Qt::Key_Escape);
    });
    ShowGroupSms();
    // Both numbers go out in one message and make one record, although the gateway turned the
    // second number down.
    EXPECT_EQ(gateway.sent, QStringList{"13800000001\n19900000002 " + QString(60, u'好')});
    EXPECT_EQ(Value("select concat_ws('|', tel, zt, bz) from c_smsjl"),
              "13800000001\n19900000002|部分号码或全部号码群发被拒绝！\n发送失败的手机号：19900000002|自定义群发");
}

TEST_F(SmsScreensTest, NumbersComeFromFiles)
{
    QFile file(folder.filePath("numbers.txt"));
    file.open(QIODevice::WriteOnly);
    file.write(GbkBytes("1,2;3、4\r\n"));
    file.close();
    TF_SMS_Txt text;
    text.show();
    text.Load(file.fileName());
    // Each choice splits the same text again from the start. 其它 splits nothing until its own
    // separator is typed below.
    for (const auto &[separator, list] :
         {std::pair{"逗号(,)", "1\n2;3、4"}, {"分号(;)", "1,2\n3、4"}, {"其它", "1,2;3、4"}}) {
        Type(text, "分隔符：", separator);
        EXPECT_EQ(Box(text, "numbers").toPlainText(), list);
    }
    Type(text, "otherSeparator", "、");
    EXPECT_EQ(Box(text, "numbers").toPlainText(), "1,2;3\n4");
    SavePicture(text, "sms_import");
    text.hide();

    TF_SMS_Excel sheet;
    sheet.show();
    EXPECT_TRUE(RefusalOf([&] { sheet.Load(file.fileName()); }).startsWith("打开EXCEL失败,错误信息:"));
    SheetWriter writer;
    // The numbers are in the second column. Reading ends at the first empty cell, so the number in
    // the fourth row is not taken.
    for (const char *number : {"13800000001", "13800000002", "", "13800000004"})
        writer.AddRow({{"张"}, {number, true}});
    writer.Save(folder.filePath("numbers.xls"));
    sheet.Load(folder.filePath("numbers.xls"));
    Type(sheet, "手机号所在列：", "2");
    EXPECT_EQ(Box(sheet, "numbers").toPlainText(), "13800000001\n13800000002");
}

TEST_F(SmsScreensTest, MembersAreChosenByTypeOrOneByOne)
{
    // One member is lost and another has no phone number, so of the four only the first and the
    // last can be written to.
    dm.db.Execute("update c_hygl set m_zt = 3 where m_kh = '800003'");
    dm.db.Execute("update c_hygl set m_yddh = '' where m_kh = '800002'");
    TF_SMS_hygl members(dm.db);
    members.show();
    const auto numbersFor = [&](const char *entry) {
        QString numbers;
        WhenShown<TF_SMS_QF>([&](TF_SMS_QF &form) {
            numbers = Box(form, "numbers").toPlainText();
            Click(form, "退出");
        });
        // The button opens a menu, and the entry chosen there opens the form, which was given its
        // handler before.
        Click(members, "发送短信");
        Click(members, entry);
        return numbers;
    };
    EXPECT_EQ(numbersFor("给当前所有的会员发短信"), "10000000001\n10000000004");
    ClickCell(members, "孙女士");
    SavePicture(members, "sms_members");
    EXPECT_EQ(numbersFor("给当前选中的会员发短信"), "10000000004");
    Type(members, "会员类型：", "金卡");
    EXPECT_EQ(numbersFor("给当前所有的会员发短信"), "10000000001");
    // A query without conditions replaces the type filter. The list includes the member without a
    // phone number, who is left out only when numbers are gathered.
    WhenShown<TF_hygl_gjcx>([](TF_hygl_gjcx &query) { Press(query, Qt::Key_F5); });
    Click(members, "高级查询");
    EXPECT_EQ(members.GetGrid().GetRows().size(), 3u) << "all that are usable";
}

TEST_F(SmsScreensTest, TheHistoryIsSearchedByDayAndClearedWhole)
{
    // Two messages lie in the last second of today and one on a much earlier day, which the search
    // by day must leave out but the clearing must include.
    dm.db.Execute(
        "insert into c_smsjl (rq, tel, nr) values ($1, '13800000001\n13800000002', '100%'), ($1, '139', '您好'), "
        "('2020-01-01', '138', '')",
        QDate::currentDate().toString("yyyy-MM-dd 23:59:59"));
    TF_SMS_jl history(dm.db);
    history.show();
    // Nothing has been searched yet, so the list is empty and no question is expected.
    Click(history, "清除");
    // The percent sign is taken literally and finds only the message that contains one; as a
    // wildcard it would find both. 00002 is found in the second number of a group.
    for (const auto &[typed, count] : {std::pair{"", 2u}, {"%", 1u}, {"00002", 1u}}) {
        Type(history, "查询条件：", typed);
        Click(history, "查询");
        EXPECT_EQ(history.GetGrid().GetRows().size(), count) << typed;
    }
    SavePicture(history, "sms_history");
    ExpectBox("是否要清除所有短信记录吗？");
    Click(history, "清除");
    EXPECT_EQ(Value("select count(*) from c_smsjl"), "0");
    EXPECT_EQ(Value("select concat(xtrz_lx, '：', xtrz_nr) from c_xtrz"), "清除短信记录：清除全部短信记录，共3条");
}

TEST_F(SmsScreensTest, TheSmsWindowLogsInAndSendsWhileItIsOpen)
{
    dm.db.Execute("delete from c_sms");
    SmsQueue(dm.db).Add("13800000001", "您好", "会员充值");
    QString status;
    WhenShown<TF_SMS>([&](TF_SMS &form) {
        for (const auto &[name, password, box] : {std::tuple{"", "", "用户名称不能为空,请重新输入！"},
                                                  {"house", "", "用户密码不能为空,请重新输入！"},
                                                  {"mouse", "secret", "用户名不存在或错误，请重新输入！"},
                                                  {"house", "wrong", "密码错误，请重新输入！"},
                                                  {"house", "secret", "登录成功！"}}) {
            // Stands before each attempt, so it proves that the refused ones stored no account.
            EXPECT_EQ(Value("select count(*) from c_sms"), "0");
            Type(form, "用户名称：", name);
            Type(form, "用户密码：", password);
            ExpectBox(box);
            Click(form, "登录");
        }
        // The message was queued before the login and goes out while the window is still open.
        EXPECT_TRUE(Eventually([&] { return Value("select count(*) from c_smsjl") == "1"; }));

        WhenShown<TF_SMS_Pass>([](TF_SMS_Pass &dialog) {
            Type(dialog, "原密码：", "secret");
            for (const char *field : {"新密码：", "确认密码："}) Type(dialog, field, "other");
            Press(dialog, Qt::Key_F5);
        });
        Click(form, "修改密码");
        Click(form, "软件启动时自动登录");
        Click(form, "会员生日发送短信");
        SavePicture(form, "sms_settings");
        Press(form, Qt::Key_Escape);
    });
    TF_SMS(dm, [&](const QString &now) { status = now; }).exec();
    EXPECT_EQ(status, "(登录状态：已登录 短信剩余：123)");
    EXPECT_FALSE(Value("select sms_pass from c_sms").contains("other"));
    EXPECT_EQ(Value("select string_agg(xtrz_nr, ' / ' order by id) from c_xtrz").toStdString(),
              "用户名称：原无，现house，用户密码已更改 / 用户密码已更改 / 软件启动时自动登录：原否，现是 / "
              "会员生日发送短信：原否，现是");

    // The gateway is logged out again, so the birthday message can be sent only if the window logs
    // in by itself, as was ticked before, and with the changed password.
    gateway.isLoggedIn = false;
    dm.db.Execute("update c_sms set sms_srnr = '生日快乐'");
    // Leaves a single member with a birthday today, so exactly one more message is due.
    dm.db.Execute("update c_hygl set m_csrq = case when m_kh = '800001' then $1 else '' end",
                  QDate::currentDate().toString(Qt::ISODate));
    WhenShown<TF_SMS>([&](TF_SMS &form) {
        EXPECT_TRUE(Eventually([&] { return Value("select count(*) from c_smsjl") == "2"; }));
        Press(form, Qt::Key_Escape);
    });
    TF_SMS(dm).exec();
    EXPECT_EQ(gateway.sent, (QStringList{"13800000001 您好", "10000000001 生日快乐"}));
}

TEST_F(SmsScreensTest, TheFrontDeskSettingsStoreTemplatesAtOnceAndSwitchOffBySaving)
{
    dm.db.Execute("update c_sms set sms_name = '', sms_hycz = 1, sms_hycznr = '谢谢'");
    const auto stored = [&] {
        return Value(
            "select concat_ws('|', sms_name, sms_srtx, sms_hycz, sms_hycznr, sms_hyxf, sms_hyxfnr, sms_hyxflx) "
            "from c_sms");
    };
    tfprint_setup form(dm);
    form.show();
    Click(form, "其它营业设置 ");
    ExpectBox("请填写短信登录帐号后再进行测试！");
    Click(form, "登录测试");
    Type(form, "短信账号：", "house");
    Click(form, "登录测试");
    Click(form, "退出登录");
    EXPECT_FALSE(gateway.isLoggedIn);

    // Ticking the box opens its template. Since this dialog is left without a text, the switch
    // must stay off, which is the first 0 in the stored line.
    WhenShown<TF_SMS_srtx>([](TF_SMS_srtx &dialog) {
        ExpectBox("短信内容不能为空,请重新输入！");
        Click(dialog, "保存");
        Click(dialog, "退出");
    });
    Click(form, "会员生日时发短信");
    WhenShown<TF_SMS_Hyxf>([](TF_SMS_Hyxf &dialog) {
        Type(dialog, "发送短信的会员：", "储值消费的会员");
        Type(dialog, "Memo1", " 余额<卡内余额> ");
        SavePicture(dialog, "sms_template");
        ExpectBox("保存成功！");
        Click(dialog, "保存");
    });
    Click(form, "会员消费时发送短信");
    // This one was on, so the click switches it off. That is kept on the screen until F5, which is
    // why the line below still has 1 and its text, unlike the template just saved.
    Click(form, "会员续费时发短信");
    SavePicture(form, "sms_front_settings");
    EXPECT_EQ(stored(), "house|0|1|谢谢|1|余额<卡内余额>|1");
    Press(form, Qt::Key_F5);
    // Saving stores the switch and empties its text, while the spending template stays as the
    // dialog stored it.
    EXPECT_EQ(stored(), "house|0|0||1|余额<卡内余额>|1");
}

TEST_F(SmsScreensTest, WhoOnlyLooksAtATemplateKeepsIt)
{
    dm.db.Execute("update c_sms set sms_hyxf = 1, sms_hyxfnr = '谢谢'");
    tfprint_setup form(dm);
    form.show();
    Click(form, "其它营业设置 ");
    // Leaving the template dialog without saving must not make the later F5 clear the text or the
    // switch.
    WhenShown<TF_SMS_Hyxf>([](TF_SMS_Hyxf &dialog) { Click(dialog, "退出"); });
    Click(form, "设置短信格式");
    Press(form, Qt::Key_F5);
    EXPECT_EQ(Value("select concat_ws('|', sms_hyxf, sms_hyxfnr) from c_sms"), "1|谢谢");
}

TEST_F(SmsScreensTest, WhoWasStoppedMeanwhileChangesNoSettings)
{
    dm.db.Execute("update c_sms set sms_hyxf = 1, sms_hyxfnr = '谢谢'");
    const QString refusal = "操作员[admin]已经停用，不能继续操作！";
    WhenShown<TF_SMS>([&](TF_SMS &form) {
        // The operator is stopped while the window is already open, so the check has to come with
        // each change and not just at the login.
        dm.db.Execute("update c_czy set czy_zt = 0");
        ExpectBox(refusal);
        Click(form, "会员生日发送短信");
        Press(form, Qt::Key_Escape);
    });
    TF_SMS(dm).exec();
    WhenShown<TF_SMS_Hyxf>([&](TF_SMS_Hyxf &dialog) {
        Type(dialog, "Memo1", "再见");
        ExpectBox(refusal);
        Click(dialog, "保存");
        Click(dialog, "退出");
    });
    // False says that the template was not saved.
    EXPECT_FALSE(EditSmsTemplate(dm.db, AutomaticSms::Spending));
    EXPECT_EQ(Value("select concat_ws('|', sms_srtx, sms_hyxf, sms_hyxfnr) from c_sms"), "0|1|谢谢");
}
