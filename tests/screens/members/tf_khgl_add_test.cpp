/*
 * Fills in the dialog that adds or changes a member and compares what ends up in the database with
 * what was typed. The dialog is opened from the register's form, so the row chosen there decides
 * who is changed. The checks cover refused input, the payment that goes with a new member, the
 * right to cancel a card, and the camera. A recurring rule is that whatever the operator did not
 * touch, or did not confirm, stays as it was.
 */
#include "screens/members/tf_khgl_add.h"

#include "rules/members/members.h"
#include "screens/members/sales_employee_picker.h"
#include "screens/members/tf_hyadd_hycz.h"
#include "screens/members/tf_picture.h"
#include "tests/screens/members/register_test.h"
#include "tests/support/eventually.h"

TEST_F(RegisterTest, ANewMemberIsCheckedPaysAndIsFollowedByTheNext)
{
    Open();
    Do<TF_khgl_add>("增加会员", [&](TF_khgl_add &dialog) {
        const auto refused = [&](const QString &why) {
            ExpectBox(why);
            Press(dialog, Qt::Key_F5);
        };
        Type(dialog, "会员卡号：", " ");
        refused("会员编号不能为空，请重新输入！");
        // This card exists already, but that is refused only after the name and the passwords are
        // in order, so the two refusals that follow come first.
        Type(dialog, "会员卡号：", "800001");
        refused("会员名称不能为空，请重新输入！");
        Type(dialog, "会员名称：", "王小明");
        // The blank at the end belongs to the password, so 12 with and without it are different.
        Type(dialog, "密    码：", "12 ");
        Type(dialog, "确认密码：", "12");
        refused("两次输入的密码不相同，请重新输入！");
        Type(dialog, "确认密码：", "12 ");
        refused("该会员卡号已经存在，请重新输入！");
        Type(dialog, "会员卡号：", "900000");

        Type(dialog, "会员类型：", "普通卡");
        Click(dialog, "女");
        Click(dialog, "出生日期");
        Click(dialog, "有效期至");
        WhenShown<SalesEmployeePicker>([](SalesEmployeePicker &picker) {
            SavePicture(picker, "members_employee");
            Type(picker, "输入查询条件：", "1002");
            Press(picker, Qt::Key_Return);
        });
        Click(dialog, "…");
        Type(dialog, "储值金额：", "500");
        Click(dialog, "保存后继续添加");
        SavePicture(dialog, "members_add");
        // The member is stored only together with the payment. Escape in the payment dialog must
        // leave no member behind, which the second round checks before F5 completes both.
        for (const Qt::Key key : {Qt::Key_Escape, Qt::Key_F5}) {
            EXPECT_EQ(Of("900000", "m_bh"), "");
            WhenShown<TF_hyadd_hycz>([key](TF_hyadd_hycz &payment) { Press(payment, key); });
            Click(dialog, "保存(F5)");
        }

        Click(dialog, "选择计次计时套餐");
        SavePicture(dialog, "members_add_package");
        Type(dialog, "会员名称：", "王小红");
        // Return walks from field to field, also past those that the chosen options hide, so the
        // focus must land on a visible one each time. The sixteenth Return saves.
        for (int field = 0; field < 16; ++field) {
            EXPECT_TRUE(dialog.focusWidget()->isVisible()) << field;
            Press(dialog, Qt::Key_Return); // the last one saves
        }
        Press(dialog, Qt::Key_Escape);
    });
    const QString columns =
        "m_bh, right(m_lxbh, 1), m_xb, m_knje, m_csrq, m_yxq::date - current_date, m_yxyg <> '', m_mm <> ''";
    // The 500 paid is credited as 550. The next member keeps type, sex and period of validity and
    // gets the following card number, 900001, while balance, birthday, employee and password start
    // empty.
    EXPECT_EQ(Of("900000", columns), "0000000005|2|女|550|1980-01-01|365|t|t");
    EXPECT_EQ(Of("900001", columns), "0000000006|2|女|0||365|f|f");
    EXPECT_EQ(form->GetGrid().Current()->Text("m_kh"), "900001");
}

TEST_F(RegisterTest, SavingAnUntouchedMemberChangesNothingInEitherProgram)
{
    // These are values a dialog could easily spoil on the way through: a password in stored form,
    // a leap day, a photo that is no picture, an employee who is in no list, a very long remark,
    // half a point and two sub-cards.
    dm.db.ExecuteScript(
        "update c_hygl set m_mm = '$pbkdf2$' || repeat('a', 32) || '$' || repeat('b', 64), m_yxq = '2040-02-29', "
        "m_zp = 'unreadable', m_sfyzk = 1, m_yxyg = '已离职', m_bz = repeat('长', 600), m_jf = 1.5; "
        "insert into c_hyzid (m_bh, m_zbh) values ('0000000002', '51'), ('0000000002', '52')");
    // The whole row is read as text, so a change in any of its columns shows up, and the sub-cards
    // are added in their order.
    const QString all = "c_hygl::text, (select string_agg(m_zbh, ' ' order by id) from c_hyzid)";
    const std::string before = Of("800002", all);
    for (const MemberVariant *variant : {&membersOfBookings, &membersOfMemberhall}) {
        Open(*variant);
        WhenShown<TF_khgl_add>([](TF_khgl_add &dialog) {
            SavePicture(dialog, "members_change");
            Press(dialog, Qt::Key_F5);
        });
        DoubleClickCell(*form, "800002");
        EXPECT_EQ(Of("800002", all), before);
    }
    Do<TF_khgl_add>("修改会员", [](TF_khgl_add &dialog) {
        for (const char *field : {"密    码：", "确认密码："}) Type(dialog, field, "");
        Press(dialog, Qt::Key_F5);
    });
    EXPECT_EQ(Of("800002", "m_mm"), "");
}

TEST_F(RegisterTest, ACardIsNotEndedByTheNextRowOfAList)
{
    dm.login.OperatorRightsGroup = "2";
    dm.login.RightsHygl = "111111111111"; // all but 其它操作
    // CardActions counts from the first right of the program, and the 1 is taken off because the
    // string is indexed from zero.
    dm.login.RightsHygl[int(MemberRight::CardActions) + membersOfMemberhall.firstRight - 1] = '0';
    Open();
    ClickCell(*form, "800001");
    const auto choose = [this](const char *state, std::function<void()> expect) {
        Do<TF_khgl_add>("修改会员", [=](TF_khgl_add &dialog) {
            Type(dialog, "会员状态：", state);
            expect();
            Press(dialog, Qt::Key_F5);
            // A refusal or a No leaves the dialog open, and it has to be closed before the next
            // attempt.
            if (dialog.isVisible()) Press(dialog, Qt::Key_Escape);
        });
        return Of("800001", "m_zt");
    };
    EXPECT_EQ(choose("注销", [] { ExpectBox("当前操作员不具备[会员注销]的操作权限！"); }), "0");
    dm.login.OperatorRightsGroup = superGroup;
    const QString warning = "请确定是否要注销会员[800001 张先生]，注销后的会员将无法重新启用！<br>卡内余额：1000.00元";
    EXPECT_EQ(choose("注销", [=] { ExpectBox(warning, Answer::No); }), "0");
    EXPECT_EQ(choose("注销", [=] { ExpectBox(warning); }), "4");
}

TEST_F(RegisterTest, WhatIsSavedOfAMemberIsThereAgain)
{
    Open();
    ShownFields saved;
    Do<TF_khgl_add>("修改会员", [&](TF_khgl_add &dialog) {
        ChangeEachField(dialog, "新");
        saved = ReadFields(dialog);
        Press(dialog, Qt::Key_F5);
    });
    Do<TF_khgl_add>("修改会员", [&](TF_khgl_add &dialog) {
        // The two password fields are the expected difference.
        EXPECT_EQ(ChangesText(saved, ReadFields(dialog)), "，密码已更改，确认密码已更改"); // nobody reads them there
        Press(dialog, Qt::Key_Escape);
    });
}

TEST_F(RegisterTest, ThePhotoComesFromTheCameraAndAMissingOneLeavesItAlone)
{
    QImage scene(64, 48, QImage::Format_RGB32);
    scene.fill(qRgb(200, 0, 0));
    ASSERT_TRUE(scene.save(folder.filePath("scene.png")));
    Open();
    // The second round finds no camera and takes a picture all the same. The photo stored in the
    // first round must survive that.
    for (const char *camera : {"scene.png", "missing"}) {
        dm.special.WriteText("devices", "camera", camera);
        Do<TF_khgl_add>("修改会员", [](TF_khgl_add &dialog) {
            WhenShown<TF_Picture>([](TF_Picture &capture) {
                const auto *preview = capture.findChild<QLabel *>("Panel1");
                EXPECT_TRUE(
                    Eventually([=] { return !preview->pixmap().isNull() || preview->text() == "没有找到摄像头"; }));
                SavePicture(capture, "members_camera");
                Click(capture, "拍照");
            });
            auto *photo = dialog.findChild<QWidget *>("Image1");
            ClickAt(*photo, photo->rect().center());
            Click(dialog, "从摄像头采集");
            Press(dialog, Qt::Key_F5);
        });
        const QImage stored = QImage::fromData(Members(dm.db).Photo("0000000001"), "JPEG");
        ASSERT_FALSE(stored.isNull()) << camera;
        // The scene is 64 by 48, so a pixel at 240, 180 exists only because the photo is stored
        // enlarged. JPEG does not keep colours exactly, hence the tolerance of 8.
        EXPECT_NEAR(qRed(stored.pixel(240, 180)), 200, 8);
    }
}
