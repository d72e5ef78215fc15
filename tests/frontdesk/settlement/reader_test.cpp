/*
 * Plays a card or barcode reader that types into windows which don't wait for it, and checks that
 * the user is told and that nothing is stored from it. ReadIn does this for a window that is then
 * left with Escape. The test follows one table from registration through ordering to settlement,
 * and looks at the database after each stage. Where a code is welcome, in the search for a dish or
 * a member, it must still work.
 */
#include "tests/support/reader.h"

#include "frontdesk/ordering/tfaddconsume.h"
#include "frontdesk/settlement/tfsettlement_info.h"
#include "frontdesk/tables/tfopentable_one.h"
#include "screens/front/deposits/tfgoodssave.h"
#include "screens/front/deposits/tfgoodssavetemp.h"
#include "screens/ordering/tfchange_timeprice.h"
#include "screens/settlement/tfsettlement_selectmember.h"
#include "screens/settlement/tfsettlement_unique_pay.h"
#include "screens/table_service/tfdeposit.h"
#include "tests/frontdesk/settlement/settlement_screen_test.h"

namespace {

const QString notice = "这里不能刷卡或扫码，刚才读到的号码没有使用。";
// Built from notice, which has to stay above it: variables of one source file are initialised in
// the order of their definitions.
const QString atTheTill = notice + "<br>请先在结账窗口按“会员刷卡(F2)”，再刷卡。";

// Twice, as somebody does to whom nothing seems to happen; then the window is left.
template <class Form> void ReadIn(const QString &code, const QString &told = notice)
{
    // Only registers the handler, so it has to be called before the window is opened. The box is
    // announced ahead of each reading, because it comes up while the code is being typed.
    WhenShown<Form>([=](Form &form) {
        for (int time = 0; time < 2; ++time) {
            ExpectBox(told);
            ReadCode(code);
        }
        // The window must outlast both readings: neither the characters nor the end of the code
        // may have confirmed it.
        EXPECT_TRUE(form.isVisible());
        Press(form, Qt::Key_Escape);
    });
}

} // namespace

// A card or a bottle that is read while another window stands there becomes no number, and answers no question.
TEST_F(SettlementScreenTest, WhatAReaderTypesIsNeitherMoneyNorAQuantity)
{
    const QString bottle = "6901234567892";
    // Gives the beer this barcode, so that the code is a valid one. Where it is refused, the
    // reason is the place and not the number.
    dm.db.Execute("update c_cpxx set cpxx_txm = $1 where cpxx_mc = '啤酒'", bottle);
    Seat("A1");
    ReadIn<tfopentable_one>("800001");
    RunAt("A1", TableCommand::ChangeRegistration);
    ReadIn<tfdeposit>("800001");
    RunAt("A1", TableCommand::Prepay);

    // In the search field each reading orders one beer. In the quantity field the code is refused,
    // and the 3 typed before it must survive.
    WhenShown<tfaddconsume>([&](tfaddconsume &form) {
        ReadCode(bottle);
        ReadCode(bottle);
        Press(form, Qt::Key_Tab); // to the quantity
        Keys(form, "3");
        ExpectBox(notice);
        ReadCode(bottle);
        Keys(form, "\n"); // the beer that is still chosen, and back to the search
        // Waits for the price window that 0401 opens on the next line. It is left with Escape, so
        // that dish is missing from the bill below.
        ReadIn<TFchange_timeprice>(bottle);
        Keys(form, "0401\n");
        Press(form, Qt::Key_F5);
    });
    RunAt("A1", TableCommand::Order);
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', bkkdmx_cpmc, trim_scale(bkkdmx_cpsl)), ', ') from c_bkkdmx"),
              "啤酒 1, 啤酒 1, 啤酒 3");
    // Four guests as Seat wrote them, no prepayment and an empty remark. concat_ws skips nulls but
    // keeps empty strings, hence the blank at the end.
    EXPECT_EQ(Value("select concat_ws(' ', bkkd_bkrs, trim_scale(bkkd_yjje), bkkd_bz) from c_bkkd"), "4 0 ");

    WhenShown<TFgoodssave>([&](TFgoodssave &desk) {
        Click(desk, "随身物品寄存");
        // Reads into the deposit form and leaves it, so the count of deposits below must stay at
        // 0.
        ReadIn<tfgoodssavetemp>(bottle);
        Click(desk, "存入");
        Press(desk, Qt::Key_Escape);
    });
    Click(Main(), "物品寄存");
    EXPECT_EQ(Value("select count(*) from c_jcls"), "0");

    Settle("A1", [&](tfsettlement &screen) {
        // The settlement screen itself refuses the card too, but its message also names the key
        // that opens the member dialog.
        ExpectBox(atTheTill);
        ReadCode("0012345678");
        Keys(screen, "50");
        // A reading must not confirm the final question. If it did, the bill would be settled
        // here, before the member is chosen.
        ReadIn<TFsettlement_info>("0012345678", atTheTill);
        Press(screen, Qt::Key_F5);
        ReadIn<tfsettlement_unique_pay>("800001", atTheTill);
        Press(screen, Qt::Key_F9);
        // The first reading is welcome and finds the member. The second comes when he is already
        // shown, so it is refused with advice on how to change the card, and F5 still takes him.
        WhenShown<TFsettlement_selectmember>([](TFsettlement_selectmember &dialog) {
            ReadCode("800001");
            ExpectBox(notice + "<br>要换一张卡，请先点一下“查找会员”，再刷卡。");
            ReadCode("800001"); // to be sure
            Press(dialog, Qt::Key_F5);
        });
        Press(screen, Qt::Key_F2);
        Serve<TFsettlement_info>("", Qt::Key_Return);
        Press(screen, Qt::Key_F5);
    });
    // Five beers at 7 yuan. Of the 50 typed in, 35 are recorded as the cash payment, and neither
    // code has become an amount.
    EXPECT_EQ(Settled({"xfzje", "xjfk"}), "35 35");
    EXPECT_EQ(Value("select bkjz_hybh from c_bkjz"), "0000000001");
}
