/*
 * Tests the receipt designer and the settings that open it, mostly through the text of their
 * preview. The preview follows each change at once, while the stored style changes only on a
 * successful save, so tests compare the two before and after F5. Further tests copy and delete
 * styles, pass unsaved settings on to the designer, and switch to report templates with designers
 * of their own.
 */
#include "screens/station/tfprint_style2.h"

#include "core/gbk_text.h"
#include "screens/station/tfprint_newname.h"
#include "screens/station/tfprint_setup.h"
#include "tests/support/hands.h"
#include "tests/support/report_paper.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/templates/report_designer.h"
#include "ui/templates/report_preview.h"

#include <QPlainTextEdit>

namespace {

// The designer is opened with this name, and the stored style is looked up by it, so both must use
// the same text.
const QString builtIn = "58mm小票样式";

class ReceiptDesignTest : public DataModuleTest {
protected:
    ReceiptDesignTest() : DataModuleTest(TestDatabase::Demonstration, &boxes)
    {
        qputenv("CUPS_SERVER", folder.filePath("no print service").toUtf8());
        dm.printer.WriteNumber("one", "printtype", 1);
    }

    // Escape follows act, so act must leave the designer open. The texts passed in are fixed,
    // which lets tests look for them in the preview.
    void Design(const std::function<void(tfprint_style2 &)> &act)
    {
        WhenShown<tfprint_style2>([=](tfprint_style2 &form) {
            act(form);
            Press(form, Qt::Key_Escape);
        });
        tfprint_style2(dm, builtIn, {.texts = {"柳岸小馆", {"一", "二", "三"}}}).exec();
    }
    void OpenSettings(const std::function<void(tfprint_setup &)> &act)
    {
        WhenShown<tfprint_setup>(act);
        tfprint_setup(dm).exec();
    }
    // Its lines with single blanks, joined by "|".
    static QString Preview(QWidget &form)
    {
        // Collapsing the blanks makes the comparisons independent of padding. Empty lines are
        // kept, so "||" stands for one.
        QStringList lines = form.findChild<QPlainTextEdit *>()->toPlainText().split('\n');
        for (QString &line : lines) line = line.simplified();
        return lines.join('|');
    }

    BoxPrompts boxes;
};

} // namespace

TEST_F(ReceiptDesignTest, PreviewFollowsTheFieldsAndSavingKeepsThem)
{
    Design([&](tfprint_style2 &form) {
        SavePicture(form, "receipt_designer");
        EXPECT_TRUE(Preview(form).startsWith("柳岸小馆|结账单|单号:JZ13042500010001|餐台:大厅1号 人数:6人|"))
            << Preview(form).toStdString();
        // Order 0 brings the number of guests before the table, which the preview shows without
        // saving.
        Type(form, "宾客人数显示顺序", "0");
        // The x isn't taken, and the width read from c_tempxp below is 9.
        Type(form, "餐台名称内容长度", "9x");
        EXPECT_TRUE(Preview(form).contains("|人数:6人|餐台:大厅1号|")) << Preview(form).toStdString();
        // Reads the state first, so the test holds whether the area starts switched on or off: the
        // click has to reverse it.
        const bool wasSigned = Preview(form).contains("贵宾联系人/签字:||一");
        Click(form, "签字区域");
        EXPECT_NE(Preview(form).contains("贵宾联系人/签字:||一"), wasSigned);
        EXPECT_EQ(
            Value("select concat(count(*), ' ', sum(xpys2_nrcd) filter (where xpys2_nr = '餐台名称')) from c_tempxp"),
            "19 9");

        const QString before = Preview(form);
        // An empty line number leaves the last preview standing, and only saving reports it.
        Type(form, "收银员所在行", "");
        EXPECT_EQ(Preview(form), before);
        ExpectBox("收银员所在行设置不正确，请检查！");
        Press(form, Qt::Key_F5);
        // The refused save wrote nothing at all: the width is still 20, although the 9 typed
        // earlier was fine.
        EXPECT_EQ(ReceiptStyle::Find(dm.db, builtIn)->items[ReceiptStyle::Tables].width, 20);
        Type(form, "收银员所在行", "1");
        ExpectBox("小票样式保存成功！");
        Press(form, Qt::Key_F5);
    });
    const ReceiptStyle style = *ReceiptStyle::Find(dm.db, builtIn);
    EXPECT_EQ(style.items[ReceiptStyle::Tables].width, 9);
    EXPECT_EQ(style.items[ReceiptStyle::Cashier].line, 1);
}

TEST_F(ReceiptDesignTest, CopiesAreKeptAndRemovedButNotTheBuiltInStyle)
{
    Design([&](tfprint_style2 &form) {
        // The new width is meant for the copy only. The built-in style isn't saved and must keep
        // its 32.
        Type(form, "xpys2_kd", "48");
        WhenShown<tfprint_newname>([](tfprint_newname &name) {
            // The name differs from the built-in one only in its capitals and is still refused as
            // taken.
            Type(name, "小票格式名称：", "58MM小票样式");
            ExpectBox("小票格式名称[58MM小票样式]已经存在，请使用其它名称！");
            Press(name, Qt::Key_F5);
            Type(name, "小票格式名称：", "宽纸");
            ExpectBox("当前小票样式已经成功保存为新的样式！");
            Press(name, Qt::Key_Return);
        });
        Press(form, Qt::Key_F4);
        // Name, width and built-in flag are joined without a gap, so 宽纸480 is width 48 and flag 0,
        // and 58mm小票样式321 is width 32 and flag 1.
        EXPECT_EQ(Value("select string_agg(distinct concat(xpys2_mc, xpys2_kd, xpys2_xtnz), ' ') from c_xpys2"),
                  "58mm小票样式321 80mm小票样式480 宽纸480");

        ExpectBox("该小票打印格式是系统内置的格式。允许修改设置，但不允许删除！");
        Click(form, "删除(Del)");
        Type(form, "选择小票格式：", "宽纸");
        // The dividing line is as long as the paper is wide, which shows the style in use: 48 for
        // the copy, and 32 once its deletion has brought back the built-in one.
        EXPECT_TRUE(Preview(form).contains('|' + QString(48, '-') + '|'));
        ExpectBox("确定要删除当前的小票打印格式吗？");
        ExpectBox("小票样式删除成功！");
        Press(form, Qt::Key_Delete);
        EXPECT_TRUE(Preview(form).contains('|' + QString(32, '-') + '|'));
    });
    EXPECT_EQ(ReceiptStyle::Names(dm.db).join(" "), "58mm小票样式 80mm小票样式");
}

TEST_F(ReceiptDesignTest, SettingsPreviewWhatIsNotYetSaved)
{
    OpenSettings([&](tfprint_setup &form) {
        SavePicture(form, "receipt_settings");
        EXPECT_FALSE(Preview(form).contains("酸辣土豆丝"));
        Click(form, "账单明细中打印退菜菜品信息");
        // The returned dish was missing before the click and now appears on two lines.
        EXPECT_EQ(Preview(form).count("酸辣土豆丝"), 2);
        Type(form, "账单明细打印：", "8.只打印菜品大类合计不打印明细");
        Type(form, "账单小票标题：", "新店");
        // Takes the text as it is, because Preview would remove the padding that is compared here.
        const QString text = form.findChild<QPlainTextEdit *>()->toPlainText();
        EXPECT_TRUE(text.contains(QString(56, '-') + '\n' + PadRight("菜品小计:90", 32) + "\n酒水小计:15"))
            << text.toStdString();

        // The last entry of the list opens the designer, which must start with the title 新店 though
        // it isn't saved yet.
        WhenShown<tfprint_style2>([](tfprint_style2 &designer) {
            EXPECT_TRUE(Preview(designer).startsWith("新店|结账单|"));
            Click(designer, "账单标识");
            ExpectBox("小票样式保存成功！");
            Press(designer, Qt::Key_F5);
            Press(designer, Qt::Key_Escape);
        });
        Type(form, "选择小票格式：", "自定义打印格式……");
        // The designer saved the style without 账单标识, so 结账单 is gone from the preview of the
        // settings as well.
        EXPECT_TRUE(Preview(form).startsWith("新店|单号:"));
        Press(form, Qt::Key_Escape);
    });
}

TEST_F(ReceiptDesignTest, TemplatesHaveTheirSwitchesAndDesigners)
{
    // Set beforehand to see that saving the other switches leaves it alone.
    dm.printer.WriteFlag("five", "paymenttype", true);
    OpenSettings([&](tfprint_setup &form) {
        Type(form, "打印方式设置：", "使用普通票据打印机打印前台账单、寄存票据");
        Click(form, "打印宾客结账单时，显示打印预览界面");
        SavePicture(form, "template_settings");
        // The templates aren't in place yet, so the button reports the missing file instead of
        // opening a designer.
        ExpectBox("报表模板[savegoods_temp.rgf]不存在，不能打印！");
        Click(form, "修改物品寄存单格式");

        UseShippedTemplates();
        WhenShown<ReportDesigner>([](ReportDesigner &designer) {
            SavePicture(designer, "bill_designer");
            // F4 in the designer opens the preview, so its handler is set up inside the designer's
            // own.
            WhenShown<ReportPreview>([](ReportPreview &preview) {
                SavePicture(preview, "bill_designer_preview");
                Press(preview, Qt::Key_Escape);
            });
            Press(designer, Qt::Key_F4);
            Press(designer, Qt::Key_Escape);
        });
        Click(form, "修改宾客结账单格式");
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(dm.printer.Number("one", "printtype"), 2);
    EXPECT_TRUE(dm.printer.Flag("one", "viewbill"));
    // The fallback is true, so false can only come from a value that was really stored.
    EXPECT_FALSE(dm.printer.Flag("one", "viewlist", true));
    EXPECT_TRUE(dm.printer.Flag("five", "paymenttype"));
}

TEST_F(ReceiptDesignTest, OpenedOnAPageTheSettingsStayOpenAfterSaving)
{
    // With bill printing off, saving doesn't depend on the choice of a printer.
    dm.printer.WriteNumber("one", "printtype", 0);
    WhenShown<tfprint_setup>([&](tfprint_setup &form) {
        Click(form, "不显示宾客人数");
        ExpectBox("[本次设置信息已经成功保存！]<br>建议重新启动本软件及其它功能模块<br>"
                  "（打印监控、无线点菜服务、触摸屏点菜、吧台零售等），以确保所有设置生效！");
        Press(form, Qt::Key_F5);
        // In the test above F5 closed the form, but here it was opened on a given page and needs
        // Escape after saving.
        EXPECT_TRUE(form.isVisible());
        Press(form, Qt::Key_Escape);
    });
    tfprint_setup(dm, tfprint_setup::Page::Habits).exec();
    EXPECT_TRUE(dm.printer.Flag("five", "viewmannum"));
}
