/*
 * Prints receipts for prepayments, stored goods and stored belongings as plain text and compares
 * them line by line. Each test puts its rows straight into the database, prints, and lets Body
 * fetch the paper through Printed, which also removes it, so one receipt never mixes with the
 * next.
 */
#include "rules/receipts/deposit_receipts.h"

#include "tests/rules/receipts/receipt_test.h"
#include "tests/support/refusal.h"

namespace {

const QString doubleRule = QString(32, '=');

class DepositReceiptsTest : public ReceiptTest {
protected:
    // What stands between the title and the footers.
    std::string Body(const QString &document)
    {
        const QString printed = QString::fromStdString(Printed(document));
        // The start skips the line break after the title and three more characters. The end is the
        // first footer, 12 columns wide and so centred on 32 by (32 - 12) / 2 = 10 blanks; a
        // footer of another width in the fixture would no longer be found.
        const qsizetype begin = printed.indexOf('\n') + 4, end = printed.indexOf(Blanks(10) + "订座");
        EXPECT_TRUE(printed.endsWith("\n\n\n"));
        return printed.mid(begin, end - begin).toStdString();
    }
};

} // namespace

TEST_F(DepositReceiptsTest, Prepayment)
{
    Seat("KD1", "A1");
    dm.db.Execute("update c_bkkd set bkkd_jdsj = '2026-12-26 18:05', bkkd_czy = '小张'");
    // A bill without a prepayment is refused, and the message names the table, not the bill.
    EXPECT_EQ(RefusalOf([&] { PrintPrepaymentReceipt(dm, "KD1"); }), "餐台：[A1]没有预付押金。不能进行打印！");

    dm.db.Execute("update c_bkkd set bkkd_yjje = 200.5");
    PrintPrepaymentReceipt(dm, "KD1");
    EXPECT_EQ(Body("deposit_bill"),
              Lines({"票据类型：预付押金清单", doubleRule, "餐台编号：A1", "餐台名称：A1", "开台时间：2026-12-26 18:05",
                     "预付押金：200.5", "开单员工：小张", "打印时间：NOW", doubleRule}));
}

TEST_F(DepositReceiptsTest, GoodsAndBelongings)
{
    dm.db.Execute("insert into c_jcsp (jcsp_bh, jcsp_bkxm, jcsp_jcgh, jcsp_bkdh, jcsp_jcrq, jcsp_dqrq, jcsp_czy) "
                  "values ('1', '李女士', '7', '123456', '2026-12-26 18:05', '2027-06-30', '小张')");
    dm.db.Execute("insert into c_jcspmx (jcspmx_jcdbh, jcspmx_spmc, jcspmx_spdw, jcspmx_jcsl) "
                  "values ('1', '白酒', '瓶', 12), ('1', '五年陈绍兴黄酒', '坛', 1.5)");
    PrintDepositReceipt(dm, DepositKind::Goods, "1");
    // Six characters of the long name fit its column, and the seventh goes to a row of its own
    // below. The footer counts 2 kinds and adds up 12 + 1.5 = 13.50 pieces.
    EXPECT_EQ(
        Body("goods_save"),
        Lines({"寄存类型：商品寄存", "单据编号：1", "打印时间：NOW", "操 作 员：小张", doubleRule, "宾客姓名：李女士",
               "寄存柜号：7", "联系电话：123456", "寄存时间：2026-12-26 18:05", "到期时间：2027-06-30", rule32,
               "商品名称        单位    数量  ", rule32, "白酒        瓶    12.00", "五年陈绍兴黄 坛   1.50", "酒",
               rule32, "商品种类：2种   寄存数量：13.50", doubleRule}));

    dm.db.Execute("insert into c_jcls (jcls_bh, jcls_bkxm, jcls_jcgh, jcls_bkdh, jcls_jcrq, jcls_jcr, jcls_wpms) "
                  "values ('2', '李女士', '8', '123456', '2026-12-26 18:05', '小张', '黑色背包一个，雨伞一把')");
    // Belongings have no table of items: their description is a single line of the receipt, and
    // the document has the same name as for goods.
    PrintDepositReceipt(dm, DepositKind::Belongings, "2");
    EXPECT_EQ(Body("goods_save"),
              Lines({"寄存类型：随身物品寄存", "单据编号：2", "打印时间：NOW", "操 作 员：小张", doubleRule,
                     "宾客姓名：李女士", "寄存柜号：8", "联系电话：123456", "寄存时间：2026-12-26 18:05",
                     "寄存物品：黑色背包一个，雨伞一把", doubleRule}));
}
