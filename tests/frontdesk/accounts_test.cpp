/*
 * Works through the cashier's account screens as a user would: finding, reversing and deleting
 * bills, collecting debts and handing over the shift. The screens are opened from the main window,
 * once directly, and the tests check the grids, the message boxes and finally the database.
 * WhenShown and ExpectBox prepare the answer to a window that opens later, so they have to stand
 * before the click or key that opens it. Where windows follow each other, the handlers are nested
 * or listed in that order.
 */
#include "core/presence.h"
#include "frontdesk/tflogin.h"
#include "screens/front/accounts/member_filter_list.h"
#include "screens/front/accounts/tfbillmanage.h"
#include "screens/front/accounts/tfchange_duty.h"
#include "screens/front/accounts/tfpayment_manage.h"
#include "screens/front/accounts/tfpayment_pay.h"
#include "screens/settlement/tfsettlement_free_agio.h"
#include "screens/settlement/tfsettlement_unique_pay.h"
#include "tests/frontdesk/front_desk_test.h"
#include "tests/support/report_paper.h"
#include "ui/forms/money_edit.h"
#include "ui/templates/report_preview.h"

namespace {

// Settled in the first minute of today: A1 in cash, A2 and A3 on the account of Ms Sun, A4 on that of Mr Zhao.
class AccountsScreensTest : public FrontDeskTest {
protected:
    AccountsScreensTest()
    {
        UseShippedTemplates();
        // One row per bill: cash and debt add up to the amount due, and only the cash counts as
        // received. Bill JZ1 belongs to table A1, and so on.
        dm.db.Execute(
            "insert into c_bkjz (bkjz_bh, bkjz_jzrq, bkjz_ctmclb, bkjz_czy, bkjz_hybh, bkjz_xfzje, bkjz_ysje, "
            "bkjz_gzje, bkjz_ssje, bkjz_xjfk) select 'JZ' || n, $1, 'A' || n, 'admin', member, cash + debt, "
            "cash + debt, debt, cash, cash from (values (1, '000000', 80, 0), (2, '0000000004', 0, 50), (3, "
            "'0000000004', 0, 100), (4, '0000000003', 0, 30)) bills (n, member, cash, debt)",
            QDate::currentDate().toString("yyyy-MM-dd 00:00"));
        // Two payments for each bill, way 0 with the cash and way 6 with the debt, even where the
        // amount is zero.
        dm.db.Execute(
            "insert into c_skjl (skjl_czyid, skjl_djbh, skjl_fkfs, skjl_je) select 1, bkjz_bh, sum.* from c_bkjz, "
            "lateral (values (0, bkjz_xjfk), (6, bkjz_gzje)) sum");
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_sfzd, bkkd_jzdbh) "
                      "select 'KD' || id, bkjz_ctmclb, bkjz_ctmclb, 0, bkjz_bh from c_bkjz");
        // A single dish that costs as much as the whole bill, so that the details agree with the
        // total.
        dm.db.Execute(
            "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpmc, bkkdmx_cpsl, bkkdmx_cpdj, bkkdmx_cpdzdj, bkkdmx_cpzje) "
            "select 'KD' || id, '菜' || id, 1, bkjz_xfzje, bkjz_xfzje, bkjz_xfzje from c_bkjz");
    }

    // Joins one column in the order of the rows, so a test checks the sorting along with the
    // content.
    static std::string Shown(const Grid &grid, const char *field)
    {
        return TextsOf(grid.GetRows(), field).join(' ').toStdString();
    }
    static void PickMember(ReportPage &page, const QString &typed)
    {
        // Captures by value, as the handler runs later, when the list appears. Key_Down moves on
        // to the second member found, so what is typed has to match at least two.
        WhenShown<MemberFilterList>([=](MemberFilterList &list) {
            Type(list, "查找会员：", typed);
            SavePicture(list, "member_filter");
            Press(list, Qt::Key_Down);
            Press(list, Qt::Key_Return);
        });
        auto *member = page.findChild<QWidget *>("MemberFilter");
        ClickAt(*member, member->rect().center());
    }
};

} // namespace

TEST_F(AccountsScreensTest, BillsAreFoundAndViewed)
{
    WhenShown<TFbillmanage>([&](TFbillmanage &form) {
        const Grid &list = form.Page().GetGrid();
        EXPECT_EQ(Shown(list, "bkjz_bh"), "JZ4 JZ3 JZ2 JZ1");
        ClickCell(form, "JZ2");
        EXPECT_EQ(Shown(form.Page().DetailGrid(), "cpmc"), "菜2");
        SavePicture(form, "bill_management");
        WhenShown<ReportPreview>([](ReportPreview &preview) { Press(preview, Qt::Key_Escape); });
        DoubleClickCell(form, "JZ2");

        // Mr Zhao, who has the one bill JZ4.
        PickMember(form.Page(), "zxs"); // the second of two
        EXPECT_EQ(Shown(list, "bkjz_bh"), "JZ4");
        // Delete takes the member out of the filter again; otherwise the next search would still
        // show JZ4 alone.
        Press(form, Qt::Key_Delete);
        Type(form, "账单类型：", "欠款结账单");
        // JZ1 was paid in cash and has no debt, so it drops out.
        EXPECT_EQ(Shown(list, "bkjz_bh"), "JZ4 JZ3 JZ2");
        // Small letters find table A4 as well. F5 starts the search, and further down Return does
        // the same.
        Type(form, "账单查询：", "a4");
        Press(form, Qt::Key_F5);
        EXPECT_EQ(Shown(list, "bkjz_bh"), "JZ4");
        Type(form, "账单查询：", "a3");
        Press(form, Qt::Key_Return);
        EXPECT_EQ(Shown(list, "bkjz_bh"), "JZ3");
        // After the search by Return the focus has moved on to the member filter, and from there
        // Tab leads over the button out of the filters.
        EXPECT_EQ(form.focusWidget()->objectName(), "MemberFilter");
        Press(form, Qt::Key_Tab);
        EXPECT_EQ(qobject_cast<QPushButton *>(form.focusWidget())->text(), "查询");
        Press(form, Qt::Key_Tab);
        EXPECT_NE(form.focusWidget()->parentWidget(), &form.Page().Filters()) << "on to the list";
        Press(form, Qt::Key_Escape);
    });
    Click(Main(), "账单管理");
}

TEST_F(AccountsScreensTest, BillsAreReversedAndDeleted)
{
    WhenShown<TFbillmanage>([&](TFbillmanage &form) {
        ClickCell(form, "JZ1");
        ExpectBox("餐台[A1]，应收金额80.00元。<br>确定对账单[JZ1]进行反结账吗？");
        ClickInMenu(form.Page().GetGrid(), "反结账");
        ClickCell(form, "JZ3");
        const QString question =
            "结账单[JZ3]删除后不能被恢复。<br>该账单还挂账100.00元。删除后，不能再收取。<br>确定要进行删除吗？";
        // Cancelled first: the bill has to be still there and chosen, or the second click couldn't
        // ask the same question.
        ExpectBox(question, Answer::Cancel);
        Click(form, "删除账单");
        ExpectBox(question);
        Click(form, "删除账单");
        // The reversed bill JZ1 has left the list as well as the deleted JZ3.
        EXPECT_EQ(Shown(form.Page().GetGrid(), "bkjz_bh"), "JZ4 JZ2");
        Click(form, "退出");
    });
    Click(Main(), "账单管理");
    // Reversing gives A1 its order back, marked 1. The order of A3 went with its bill.
    EXPECT_EQ(Value("select string_agg(concat(bkkd_ctbh, ':', bkkd_sfzd), ' ' order by id) from c_bkkd"),
              "A1:1 A2:0 A4:0");
}

TEST_F(AccountsScreensTest, DebtsAreRepaid)
{
    // With 2 the receipt comes up as a preview, which the handlers below close. With 0, further
    // down, the station prints no receipts.
    dm.printer.WriteNumber("one", "printtype", 2);
    // Ms Sun owes 50 + 100 = 150. The steps waive 10 and pay 60 + 50 = 110, so 30 remain, and the
    // form has to ask whether a part payment is meant.
    const auto pay = [](tfpayment_pay &form) {
        // F5 without an amount is turned down and the form stays open for the steps that follow.
        ExpectBox("请填写回款金额后，再进行结账操作！");
        Press(form, Qt::Key_F5);
        WhenShown<tfsettlement_free_agio>([](tfsettlement_free_agio &waiver) {
            EXPECT_EQ(waiver.findChild<QLineEdit *>()->text(), "0.00") << "nobody waives a debt by just pressing Enter";
            Type(waiver, "免单金额：", "10");
            Type(waiver, "免单原因：", "老顾客");
            Press(waiver, Qt::Key_F5);
        });
        Click(form, "(点击此处进行免单操作)");
        WhenShown<tfsettlement_unique_pay>([](tfsettlement_unique_pay &tender) {
            Type(tender, "支付金额：", "60");
            Press(tender, Qt::Key_F5);
        });
        Press(form, Qt::Key_F8);
        Type(form, "现金支付：", "50");
        Click(form, "打印回款单小票");
        SavePicture(form, "repayment");
        Click(form, "显示付款、开发票明细");
        SavePicture(form, "repayment_details");
        ExpectBox("会员[孙女士]欠款150.00元，本次回款110.00元、免单10.00元。<br>回款总金额少于欠款总金额。<br>"
                  "确定继续对欠款单据进行部分回款吗？");
        WhenShown<ReportPreview>([](ReportPreview &preview) { Press(preview, Qt::Key_Escape); });
        Press(form, Qt::Key_F5);
    };
    WhenShown<tfpayment_manage>([&](tfpayment_manage &form) {
        Grid &debts = form.Debts().GetGrid();
        ClickInMenu(debts, "选择全部");
        ExpectBox("每次回款只能对同一位会员的账单进行。<br>您选择了多位会员的账单！");
        Click(form, "回款");
        // Takes the tick off Mr Zhao's bill, which leaves the two of Ms Sun.
        ClickCell(debts, "JZ4");
        SavePicture(form, "debts");
        WhenShown<tfpayment_pay>(pay);
        Click(form, "回款");
        // Mr Zhao's 30 and what is left of Ms Sun's debt. JZ3 is settled with 90 paid and 10
        // waived, and the other 20 go to JZ2, which still owes 30.
        EXPECT_EQ(Shown(debts, "qkje"), "30.0000 30.0000");
        EXPECT_TRUE(debts.Ticked().empty());

        // Changed while the debts are on screen: the next repayment form has to read the setting
        // anew.
        dm.printer.WriteNumber("one", "printtype", 0);
        ClickCell(debts, "JZ4");
        WhenShown<tfpayment_pay>([](tfpayment_pay &next) {
            for (const QCheckBox *tick : next.findChildren<QCheckBox *>())
                EXPECT_EQ(tick->isVisible(), tick->text() != "打印回款单小票") << "this station prints no receipts";
            Press(next, Qt::Key_Escape);
        });
        Click(form, "回款");

        Click(form, "回款历史查询");
        // The period runs to the end of the day, so the repayment made a moment ago is in it.
        EXPECT_TRUE(form.History().Filters().Question().to.endsWith("23:59"));
        EXPECT_EQ(Shown(form.History().DetailGrid(), "hyfkmx_fkje"), "90.0000 20.0000");
        SavePicture(form, "repayments");
        Press(form, Qt::Key_Escape);
    });
    Click(Main(), "挂账回款");
    EXPECT_EQ(Value("select m_knje from c_hygl where m_kh = '800004'"), "140.0000");
}

TEST_F(AccountsScreensTest, NextOperatorTakesOverTheShift)
{
    dm.printer.WriteNumber("one", "printtype", 2);
    // The form takes its captions from the names of the payment ways, so the new name has to
    // appear, and just once.
    dm.db.Execute("update c_fkfs set fkfs_mc = '微信' where fkfs_wz = 4");
    WhenShown<tfchange_duty>([](tfchange_duty &form) {
        const auto captions = form.findChildren<QLabel *>();
        EXPECT_EQ(std::ranges::count(captions, "微信收款：", &QLabel::text), 1);
        Type(form, "上缴营业款：", "60");
        Type(form, "下放备用金：", "20");
        Type(form, "交班备注：", "一切正常");
        Click(form, "在完成交班后，自动打印交班小票");
        SavePicture(form, "handover");
        ExpectBox("确定要进行交班操作吗？");
        // The login opens while the handover is being completed, and the receipt preview follows
        // once the next operator has logged in. That is why one handler sits inside the other.
        WhenShown<tflogin>([](tflogin &login) {
            SavePicture(login, "takeover");
            EXPECT_TRUE(std::ranges::any_of(login.findChildren<QLabel *>(), [](const QLabel *label) {
                return label->text() == "操作员[admin]交班，下放备用金20.00元。请清点后再登录接班！";
            }));
            WhenShown<ReportPreview>([](ReportPreview &preview) { Press(preview, Qt::Key_Escape); });
            Press(login, Qt::Key_F5);
        });
        Press(form, Qt::Key_F5);
    });
    Click(Main(), "交班管理");
    EXPECT_EQ(dm.login.OperatorName, "小张");
    // 80 in cash from A1, of which 60 are handed in and 20 stay as change, and 50 + 100 + 30 = 180
    // on account.
    EXPECT_EQ(
        Value("select concat_ws(' ', jbgl_jczy, jbgl_xczy, jbgl_jbzje, jbgl_sjyyk, jbgl_xfyyk, jbgl_gzzje, jbgl_jbbz) "
              "from c_jbgl"),
        "admin 小张 80.0000 60.0000 20.0000 180.0000 一切正常");

    WhenShown<tfchange_duty>([](tfchange_duty &form) {
        Click(form, "交班记录信息");
        Click(form, "查询");
        ClickCell(form, "一切正常");
        SavePicture(form, "handovers");
        Press(form, Qt::Key_Escape);
    });
    // Opened directly this time, to look up the handover just made by its remark.
    ShowChangeDuty({});
}

TEST_F(AccountsScreensTest, ARefusedHandoverKeepsWhatWasCounted)
{
    // Leaves admin logged in to the member module, which is what the handover objects to.
    ASSERT_TRUE(CheckLoginPresence(dm.db, "admin", dm.login.OperatorCode, membersModule));
    WhenShown<tfchange_duty>([](tfchange_duty &form) {
        Type(form, "上缴营业款：", "60");
        ExpectBox("您还登录着[会员管理]，请先退出，再进行交班！");
        Press(form, Qt::Key_F5);
        EXPECT_TRUE(form.isVisible());
        const auto fields = form.findChildren<QLineEdit *>();
        // The field still holds 60 as typed, so the operator needn't count again after leaving the
        // other module.
        EXPECT_TRUE(std::ranges::any_of(fields, [](QLineEdit *field) { return field->text() == "60"; }));

        // On this page F5 and Return don't start the handover, so no further box is expected.
        Click(form, "交班记录信息"); // here the keys only search
        Press(form, Qt::Key_F5);
        Press(form, Qt::Key_Return);
        Press(form, Qt::Key_Escape);
    });
    Click(Main(), "交班管理");
}
