/*
 * Works the deposit window by its captions and keys: belongings are stored with a receipt and
 * removed again, and goods are stored and taken out in parts. Both tests go through AtDesk, which
 * opens the window from the main one, hands the page of the chosen tab to the test and leaves it
 * afterwards. A handler for a dialog is set up before the click or key that opens it, so the code
 * reads from the inner window to the outer.
 */
#include "screens/front/deposits/tfgoodssave.h"
#include "screens/front/deposits/tfgoodssavelong.h"
#include "screens/front/deposits/tfgoodssavelong_edit.h"
#include "screens/front/deposits/tfgoodssavetemp.h"
#include "tests/frontdesk/front_desk_test.h"
#include "ui/forms/tfinputmsg.h"
#include "ui/lists/report_screen.h"

#include <QScopeGuard>
#include <QTabWidget>

namespace {

class DepositDeskTest : public FrontDeskTest {
protected:
    void AtDesk(const QString &tab, std::function<void(ReportScreen &page)> act)
    {
        LimitWindowsTo({1280, 720});
        WhenShown<TFgoodssave>([&](TFgoodssave &form) {
            Click(form, tab);
            // Only direct children are searched, so that a tab widget inside a page can't be taken
            // for the window's own.
            const QWidget *inFront = form.findChild<QTabWidget *>({}, Qt::FindDirectChildrenOnly)->currentWidget();
            // The page is a dialog embedded in the tab. The cast is to a reference and throws if
            // the page is of another type.
            auto &page = dynamic_cast<ReportScreen &>(*inFront->findChild<QDialog *>());
            act(page);
            Click(page, "退出");
        });
        Click(Main(), "物品寄存");
    }
    // Serves the next quantity dialog. The texts are captured by value, because the handler runs
    // after this method has returned.
    static void ConfirmQuantity(const QString &field, const QString &quantity)
    {
        WhenShown<tfgoodssavelong_edit>([=](tfgoodssavelong_edit &dialog) {
            Type(dialog, field, quantity);
            Click(dialog, "确定(F5)");
        });
    }
};

TEST_F(DepositDeskTest, BelongingsGetAReceiptAndAreHandedOut)
{
    QStringList receipts;
    ShowReportsWith([&](const ReportData &receipt, ReportOutput) {
        receipts << receipt.templateName;
        return true;
    });
    // The report handler refers to the local list, so it must be taken away before the list is
    // gone, also when the test ends early.
    const auto forget = qScopeGuard([] { ShowReportsWith({}); });
    AtDesk("随身物品寄存", [this](ReportScreen &page) {
        WhenShown<tfgoodssavetemp>([](tfgoodssavetemp &dialog) {
            Type(dialog, "宾客姓名：", "张先生");
            Type(dialog, "物品描述：", "大衣");
            Click(dialog, "打印寄存小票");
            SavePicture(dialog, "tfgoodssavetemp");
            Click(dialog, "保存(F5)");
        });
        Click(page, "存入");
        SavePicture(*page.window(), "tfgoodssave_belongings");
        // The double click opens the record; Escape leaves it as it was, which the query then
        // confirms.
        WhenShown<TfInputMsg>([](TfInputMsg &box) { Press(box, Qt::Key_Escape); });
        DoubleClickCell(page.GetGrid(), "大衣");
        EXPECT_EQ(Value("select concat(jcls_bkxm, jcls_zt) from c_jcls"), "张先生1");
        ExpectBox("确定要删除该寄存信息吗？");
        Press(*page.window(), Qt::Key_Delete);
        EXPECT_TRUE(page.GetGrid().GetRows().empty());
    });
    // The button prints one receipt, and neither saving nor deleting adds another.
    EXPECT_EQ(receipts.size(), 1);
}

TEST_F(DepositDeskTest, BottlesAreKeptAndTakenOutBitByBit)
{
    AtDesk("商品寄存", [](ReportScreen &page) {
        WhenShown<tfgoodssavelong>([](tfgoodssavelong &dialog) {
            ExpectBox("请选择要寄存的项目后，再进行保存！");
            Click(dialog, "保存(F5)");
            // PJ is added twice, and the second quantity replaces the first: two lines remain, and
            // 2 bottles of beer can be taken, not 8.
            for (const auto &[mnemonic, quantity] : {std::pair{"KL", "1"}, {"PJ", "6"}, {"PJ", "2"}}) {
                Type(dialog, "查找：", mnemonic);
                ConfirmQuantity("寄存数量：", quantity);
                Click(dialog, "添加");
            }
            SavePicture(dialog, "tfgoodssavelong");
            Click(dialog, "保存(F5)");
        });
        Click(page, "存入");

        Grid &lines = page.Page().DetailGrid();
        // A failure here leaves only this lambda, so AtDesk still closes the page.
        ASSERT_EQ(lines.GetRows().size(), 2u);
        WhenShown<tfgoodssavelong_edit>([](tfgoodssavelong_edit &dialog) {
            // Neither nothing nor more than the 2 in store may be taken. After a refusal the
            // dialog stays open.
            for (const auto &[quantity, refusal] : {std::pair{"0", "寄存数量只能是大于零的数！"},
                                                    {"3", "取走数量不允许大于商品的剩余数量。最大取走数量为[2]！"}}) {
                Type(dialog, "取走数量：", quantity);
                ExpectBox(refusal);
                Press(dialog, Qt::Key_Return);
            }
            // The refused number stays selected, so that the next one types over it.
            EXPECT_EQ(static_cast<QLineEdit *>(dialog.focusWidget())->selectedText(), "3");
            Type(dialog, "取走数量：", "0.5");
            Click(dialog, "确定(F5)");
        });
        DoubleClickCell(lines, "啤酒");
        SavePicture(*page.window(), "tfgoodssave_goods");
        // 2 less the 0.5 taken before leaves 1.5, so this empties the line and the next attempt is
        // refused.
        ConfirmQuantity("取走数量：", "1.5");
        Click(page, "取走");
        ExpectBox("寄存商品[啤酒]已经全部取走。不允许再进行“取走”操作！");
        Click(page, "取走");
        // One row for each of the two withdrawals, 0.5 and 1.5; the refused attempts leave none.
        EXPECT_EQ(page.Page().DetailGrid(1).GetRows().size(), 2u);
    });
}

} // namespace
