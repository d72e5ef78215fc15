/*
 * Fills in the settings that link a branch to its head office, for which a second, served database
 * stands in. One long pass through the dialog collects the refusals one by one, each corrected
 * before the next, and ends with a valid save. The file, the database and the log are then
 * compared with what was typed, and a second pass switches the link off.
 */
#include "screens/members/tf_ycdl.h"

#include "core/rights.h"
#include "tests/support/hands.h"
#include "tests/support/served_database.h"

using LinkSettingsTest = DataModuleTest;

TEST_F(LinkSettingsTest, AreTestedCheckedAndStored)
{
    const ServedDatabase office;
    const QString saved = "保存成功，重新打开软件后，当前设置生效！",
                  failed = "连接失败，请检查服务程序是否启动，或网络是否正常！<br>"
                           "都正常时，请核对端口号、用户名和密码。";
    // A change to a member from before the link was on, so that the empty c_hybd further down
    // proves something.
    dm.db.Execute("update c_hygl set m_knje = m_knje - 1 where m_kh = '800001'");
    WhenShown<TF_ycdl>([&](TF_ycdl &form) {
        Click(form, "启用连锁功能");
        Type(form, "远程服务端IP：", " 127.0.0.1 ");
        Type(form, "登录用户名：", "branch");
        const QString port = QString::number(office.port);
        for (const auto &[typedPort, password, box] : {std::tuple<QString, QString, QString>{"abc", "k7", failed},
                                                       {port, "k8", failed},
                                                       {port, "k7", "测试连接成功！"}}) {
            Type(form, "端口号：", typedPort);
            Type(form, "登录密码：", password);
            ExpectBox(box);
            Click(form, "测试远程连接");
        }

        const auto save = [&](const QString &field, const QString &text, const QString &box) {
            Type(form, field, text);
            ExpectBox(box);
            Press(form, Qt::Key_F5);
        };
        save("本店的编号：", "", "请输入本店编号！");
        // Exactly two plain digits are accepted. The last of these has two characters, but
        // full-width ones.
        for (const char *number : {"7", "007", "-7", "7a", "０７"})
            save("本店的编号：", number, "本店编号必须是两位的数字！");
        save("本店的编号：", "07", "请输入本店店名！");
        Type(form, "本店的店名：", "东店");
        Click(form, "总店与分店自动更新数据");
        save("更新频率为每隔", "0", "请输入正确的时间！");
        Type(form, "更新频率为每隔", "3");
        save("本店的编号：", "00", "编号[00]是总店的，请输入其它编号！");
        Type(form, "本店的编号：", "07");
        // Saving tries the connection again, so a password spoilt after a successful test is still
        // refused.
        Type(form, "登录密码：", "k8");
        ExpectBox(failed);
        Press(form, Qt::Key_F5);
        Type(form, "登录密码：", "k7");
        office.db->Execute("insert into c_fdxx values ('08', '西店')");
        save("本店的编号：", "08", "编号[08]是分店[西店]的，请输入其它编号！");
        Type(form, "本店的编号：", "07");
        dm.login.OperatorRightsGroup = "cashiers";
        prompts.Expect("当前操作员不具备[会员类型设置]的操作权限！");
        Press(form, Qt::Key_F5);
        dm.login.OperatorRightsGroup = superGroup;
        // After these refusals nothing may have been changed. A member number beginning with the
        // branch number, such as 0700000001, would sort after 07 and be counted here.
        EXPECT_EQ(Value("select count(*) from c_hygl where m_bh > '07'"), "0");
        EXPECT_FALSE(Settings("SysSetup.ini").Exists());
        SavePicture(form, "link_settings");
        save("更新频率为每隔", "3", saved);
    });
    TF_ycdl(dm.db).Run();
    LinkSettings expected = office.Link();
    expected.FdID = "07";
    expected.Update = true;
    expected.Update_sj = 3;
    EXPECT_EQ(LinkSettings::Read(), expected);
    EXPECT_NE(Settings("SysSetup.ini").Text("Net_Server", "Pass"), "k7");
    EXPECT_EQ(Value("select count(*) from c_hybd"), "0") << "older changes are no news";
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '修改远程连接设置'").toStdString(),
              "启用连锁功能：原否，现是，远程服务端IP：原无，现127.0.0.1，端口号：原8008，现" +
                  std::to_string(office.port) +
                  "，登录用户名：原无，现branch，登录密码已更改，本店的编号：原无，现07，本店的店名：原无，现东店，"
                  "总店与分店自动更新数据：原否，现是，更新频率为每隔：原5，现3");

    WhenShown<TF_ycdl>([&](TF_ycdl &form) {
        // With the link switched off the empty branch number is not refused, and it is not stored
        // either: the settings read back differ from the earlier ones only in Qy.
        Type(form, "本店的编号：", "");
        Click(form, "启用连锁功能");
        ExpectBox(saved);
        Press(form, Qt::Key_F5);
    });
    TF_ycdl(dm.db).Run();
    expected.Qy = false;
    EXPECT_EQ(LinkSettings::Read(), expected);
}
