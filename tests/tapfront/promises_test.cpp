/*
 * Runs each test at the keyboard desk and at the touch desk, and expects the same prices, bookings
 * and gifts in the database. KeyDesk and TouchDesk offer members of the same names for what is
 * done differently. PromisesTest is derived from either and builds the common steps on them, such
 * as opening a table, ordering and paying. The choice is made at compile time, so a member that a
 * test uses must exist in both desks. Handlers are set before the command that opens their form.
 */
#include "core/clock.h"
#include "core/moment_text.h"
#include "frontdesk/settlement/tfsettlement_info.h"
#include "frontdesk/tables/tfopentable_one.h"
#include "rules/bookings/booking_entry.h"
#include "screens/ordering/order_screen.h"
#include "screens/ordering/target_tables.h"
#include "screens/ordering/tfinputwhy.h"
#include "screens/ordering/tfmultisendfood.h"
#include "screens/settlement/settlement_screen.h"
#include "screens/settlement/tfsettlement_selectmember.h"
#include "screens/table_service/tfreserve_confirm.h"
#include "tapfront/tables/tfopentable_one.h"
#include "tests/frontdesk/front_desk_test.h"
#include "tests/tapfront/touch_desk_test.h"
#include "ui/forms/commands.h"
#include "ui/forms/tfdialog.h"
#include "ui/lists/grid.h"

#include <QTest>
#include <QTreeWidget>

namespace {

// What each front desk does in its own way.
class KeyDesk : public FrontDeskTest {
protected:
    KeyDesk() { LimitWindowsTo({1366, 768}); } // the screen of these tests is a smaller one
    using Registration = ::tfopentable_one;
    // The captions by which the tests find the buttons of this desk. TouchDesk has the same three
    // names with its own texts.
    static constexpr char send[] = "送单(F5)", specials[] = "今日特价菜", justOpen[] = "确定(F5)";

    void AddDish(QWidget &order, const QString &code)
    {
        QTest::keyClicks(order.focusWidget(), code);
        Press(order, Qt::Key_Return);
    }
    void AddFirst(QWidget &order) { Click(order, "添加"); }
    void SetGuests(QWidget &registration, const QString &guests) { Type(registration, "宾客人数：", guests); }
    // Only sets the answer. The settlement must be started after this call.
    void ConfirmSettlement()
    {
        WhenShown<TFsettlement_info>([](QWidget &question) { Press(question, Qt::Key_Return); });
    }
};

// The counterpart of KeyDesk, in which dishes and guests are tapped instead of typed.
class TouchDesk : public TouchDeskTest {
protected:
    using Registration = tapfront::tfopentable_one;
    static constexpr char send[] = "送单", specials[] = "今日特价", justOpen[] = "仅开台";

    void AddDish(QWidget &order, const QString &code) { TapDish(order, code); }
    void AddFirst(QWidget &order) { TapCard(order, "sb_food", 0); }
    void SetGuests(QWidget &registration, const QString &guests) { TapKeys(registration, guests); }
    void ConfirmSettlement()
    {
        // The question is answered in a real box here, so the script must be out of the way before
        // it comes.
        ShowRealBoxes();
        WhenShown<TFdialog>([](QWidget &question) { Click(question, "确认(Enter)"); });
    }
};

// What guests were promised holds at either desk.
template <class Desk> class PromisesTest : public Desk {
protected:
    // Sends a command with the bill that the table has now. A table without one is passed as
    // Reserved, booked or not, so the same call opens A1 and the booked C2.
    void Run(TableCommand command, const QString &table)
    {
        // The base class depends on the template parameter, so its members are found only through
        // this->.
        const QString bill = this->Value("select bkkd_bh from c_bkkd where bkkd_ctbh = $1 and bkkd_sfzd = 1", table);
        const TableState state = bill.isEmpty() ? TableState::Reserved : TableState::Occupied;
        const QString name = this->Value("select ctxx_mc from c_ctxx where ctxx_bh = $1", table);
        RunCommand([&] {
            this->Main().Commands().Run(command, {.code = table, .displayName = name, .bill = bill, .state = state});
        });
    }
    void Open(const QString &table)
    {
        WhenShown<typename Desk::Registration>([this](QWidget &form) {
            this->SetGuests(form, "2");
            Click(form, Desk::justOpen);
        });
        Run(TableCommand::OpenForGuests, table);
    }
    // Runs the given work on the order screen and sends the order afterwards, so a test doesn't
    // send it itself. The work is copied into the handler.
    void Order(const QString &table, std::function<void(QWidget &order)> work)
    {
        WhenShown<OrderScreen>([=](QWidget &order) {
            work(order);
            Click(order, Desk::send);
        });
        Run(TableCommand::Order, table);
    }
    void PayWithCard(const QString &table, const QString &card)
    {
        // The handler for the member's card is set inside that of the settlement, as the card is
        // asked for from there.
        WhenShown<SettlementScreen>([=, this](QWidget &screen) {
            WhenShown<TFsettlement_selectmember>([=](QWidget &members) {
                TypeInto(*members.findChild<QLineEdit *>(), card);
                Press(members, Qt::Key_F5);
            });
            Click(screen, "ImgBtn1");
            Type(screen, "CurrencyEdit1", "1000");
            this->ConfirmSettlement();
            Press(screen, Qt::Key_Return);
        });
        Run(TableCommand::Settle, table);
    }
    // Writes each line as name, quantity and price, for example 水煮鱼1×58, in the order of saving.
    // Without lines the text is empty.
    QString Lines()
    {
        return this->Value(
            "select string_agg(concat(bkkdmx_cpmc, trim_scale(bkkdmx_cpsl), '×', trim_scale(bkkdmx_cpdj)), "
            "' ' order by id) from c_bkkdmx");
    }
};

using Desks = testing::Types<KeyDesk, TouchDesk>;

} // namespace

// Every test below runs once for each desk, which it knows as TypeParam.
TYPED_TEST_SUITE(PromisesTest, Desks);

TYPED_TEST(PromisesTest, ASpecialCostsTheSameWhereverItIsOrderedFrom)
{
    this->dm.db.Execute("update c_tjcp set tjcp_xq = '1234567'"); // two a table at 58
    this->Open("A1");
    this->Order("A1", [this](QWidget &order) {
        this->AddDish(order, "0402");
        // The second and third portions come from the list of specials. The first one, ordered by
        // its code, must count towards the limit there too, so the third costs 78.
        Click(order, TypeParam::specials);
        this->AddFirst(order);
        ExpectBox("菜品[水煮鱼]超出特价限量，按标准价78.00元计价。<br>确定继续点菜吗？");
        this->AddFirst(order);
    });
    EXPECT_EQ(this->Lines(), "水煮鱼1×58 水煮鱼1×58 水煮鱼1×78");
}

TYPED_TEST(PromisesTest, AMembersPriceGoesWithTheGuests)
{
    // The rooms get a menu of their own with 48 and 45 for this dish, so a price taken from there
    // can be told from that of the first table.
    this->dm.db.ExecuteScript(
        "insert into c_cd (cd_bh, cd_mc) values ('ROOMS', '包厢菜单');"
        "insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj, cdmx_cphydj) values ('ROOMS', '0301', 48, 45);"
        "update c_ctlx set ctlx_cdbh = 'ROOMS' where ctlx_bh = '003';"
        "update c_hygl set m_yxq = current_date::text where m_kh = '800003'"); // its last day
    this->Open("A1");
    this->Order("A1", [this](QWidget &order) { this->AddDish(order, "0301"); });
    this->Run(TableCommand::ChangeTable, "A1");
    QWidget &change = *this->Main().template findChild<QWidget *>("tfchangetable");
    Type(change, "新餐台：", "B1");
    // The figures come from the one dish at 38: 300 − 38 leaves 262, and the service charge of
    // 3.80 is a tenth of it.
    ExpectBox("换台后，餐台[牡丹]的[茶位]没有自动加入账单。<br>要收费的，请点菜添加！<br>"
              "餐台[牡丹]最低消费300.00元，现在还差262.00元。<br>餐台[牡丹]收取服务费，现在是3.80元。");
    Click(change, "确定(F5)");
    // The prices of the rooms change once more before paying. The member still pays 34, which is
    // neither 45 nor 40: the price belongs to the table where the dish was ordered.
    this->dm.db.Execute("update c_cdmx set cdmx_cpbzdj = 42, cdmx_cphydj = 40 where cdmx_cpbh = '0301'");
    this->PayWithCard("B1", "800003");
    EXPECT_EQ(this->Lines(), "宫保鸡丁1×34");
    EXPECT_EQ(this->Value("select count(*) from c_bkjz"), "1");
}

TYPED_TEST(PromisesTest, ABookingOutlivesAMistakenOpening)
{
    // The guests are due in five minutes, with a deposit of 100 and one dish ordered in advance.
    BookingEntry(this->dm.db, BookedFrom::Board)
        .SaveNewBooking({.customer = "王先生",
                         .mealPeriod = "晚餐",
                         .arrival = MinuteText(Now().addSecs(5 * 60)),
                         .guests = 2,
                         .deposit = Money("100"),
                         .salesEmployee = "李小强",
                         .tables = {{"C2", "C2"}},
                         .dishes = {{{"0301"}, Quantity("1"), Money("38")}}});
    // Opens the table from its booking and checks that employee, deposit and dish have come onto
    // the bill. It is used twice, before and after the mistaken opening is cancelled.
    const auto open = [this] {
        WhenShown<tfreserve_confirm>([](QWidget &booking) { Press(booking, Qt::Key_F5); });
        this->Open("C2");
        EXPECT_EQ(this->Value("select concat(bkkd_yxygbh, ' ', trim_scale(bkkd_yjje)) from c_bkkd"), "1002 100");
        EXPECT_EQ(this->Lines(), "宫保鸡丁1×38");
    };
    open();
    ExpectBox("餐台[C2]是客户[王先生]预订的。客人还会来吗？<br>选择“是”，恢复该预订。");
    this->Run(TableCommand::CancelOpening, "C2");
    // The booking is open again with its full deposit, and the lines have left the bill with the
    // opening.
    EXPECT_EQ(this->Value("select concat(ydxx_zt, ' ', trim_scale(ydxx_ydyj)) from c_ydxx"), "0 100");
    EXPECT_EQ(this->Lines(), "");
    open(); // and here they are
}

TYPED_TEST(PromisesTest, OnlyWhoMayGiveDishesCopiesGifts)
{
    // Copies the dish from the bill of A1 to A2. It is called once with the right to give dishes
    // and once without.
    const auto copy = [this] {
        WhenShown<tfmultisendfood>([](QWidget &form) {
            for (QWidget *child : form.findChildren<QWidget *>())
                if (auto *lines = dynamic_cast<Grid *>(child)) ClickCell(*lines->focusProxy(), "宫保鸡丁");
            auto &tables = *form.findChild<QTreeWidget *>();
            const QRect place = tables.visualItemRect(tables.findItems("A2", Qt::MatchRecursive).at(0));
            // Taps near the left edge of the row, where the box for ticking the table is.
            ClickAt(*tables.viewport(), {place.left() + 10, place.center().y()});
            Click(form, "确定(F5)");
        });
        this->Run(TableCommand::CopyBill, "A1");
    };
    this->Open("A1");
    this->Open("A2");
    this->Order("A1", [this](QWidget &order) {
        this->AddDish(order, "0301");
        WhenShown<tfinputwhy>([](QWidget &why) {
            Type(why, "赠菜原因：", "老顾客");
            Press(why, Qt::Key_F5);
        });
        Press(order, Qt::Key_F4);
    });
    copy();
    this->dm.login.OperatorRightsGroup = "waiters";
    // A row of 79 rights with a single one missing, the nineteenth. The group is changed as well,
    // so that the operator no longer counts as a member of the old one.
    this->dm.login.RightsCyqt = QString(18, '1') + '0' + QString(60, '1');
    copy();
    // The gift on A1 and its first copy cost 0. The copy made without the right is charged at 38.
    EXPECT_EQ(this->Value("select string_agg(trim_scale(bkkdmx_cpzje)::text, ' ' order by id) from c_bkkdmx"),
              "0 0 38");
}
