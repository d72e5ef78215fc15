/*
 * Plays one evening of table service twice at the same time on one database and compares the rows
 * that each leaves. Evening holds the script that both share, and its Ways carry the steps that a
 * keyboard and a touch screen do differently. The fixture enters an operator and a member card for
 * each party, then starts this same test program again as a child process for the keyboard desk.
 * The child prints "ready" before it begins, and the parent waits for that before it plays its own
 * evening. At the end names, codes, times and long numbers are replaced by words, so that the rows
 * can be compared as text.
 */
#include "core/presence.h"
#include "frontdesk/settlement/tfsettlement_info.h"
#include "frontdesk/tables/tfopentable_one.h"
#include "frontdesk/tfmain.h"
#include "rules/staff/login.h"
#include "screens/ordering/order_screen.h"
#include "screens/ordering/tfbackfood.h"
#include "screens/ordering/tfinputwhy.h"
#include "screens/ordering/tfmakenote.h"
#include "screens/ordering/tfselect_combo.h"
#include "screens/settlement/settlement_screen.h"
#include "screens/settlement/tfsettlement_free_agio.h"
#include "screens/settlement/tfsettlement_selectmember.h"
#include "screens/settlement/tfsettlement_unique_pay.h"
#include "screens/table_service/tfdeposit.h"
#include "tapfront/tables/tfopentable_one.h"
#include "tests/tapfront/touch_desk_test.h"
#include "ui/forms/commands.h"
#include "ui/forms/tfdialog.h"

#include <QProcess>
#include <QRegularExpression>

#include <gmock/gmock.h>

namespace {

// All that differs between the two evenings.
struct Party {
    // Each value has to differ between the two parties: the rows are found by operator name and
    // card, and RowsOf replaces all five by common words.
    QString operatorCode, operatorName, firstTable, secondTable, card;
};
// The tables are disjoint too, since both evenings run at once: one bill goes from A1 to A3, the
// other from A2 to A4.
const Party atKeys{"0011", "甲班", "A1", "A3", "700001"}, atTouch{"0012", "乙班", "A2", "A4", "700002"};

// One evening at a table, with what the two desks have in common.
class Evening {
public:
    // What each does in its own way.
    struct Ways {
        // Like confirmSettlement, this opens nothing itself. It only sets what is to happen when
        // the dialog comes, so it is called before the step that brings the dialog up.
        std::function<void()> registerFour;
        std::function<void(QWidget &order, const QString &code)> addDish;
        QString send;
        std::function<void()> confirmSettlement;
    };

    Evening(const Party &party, FrontWindow &desk, Ways ways) : party_(party), desk_(desk), ways_(std::move(ways)) {}

    // The order of the steps matters. Each handler is set before the command that opens its form,
    // and each step builds on the bill that the one before has left: opened, ordered on, prepaid,
    // changed, moved and settled.
    void Work()
    {
        ways_.registerFour();
        Run(TableCommand::OpenForGuests, party_.firstTable);
        WhenShown<OrderScreen>([this](QWidget &order) { Order(order); });
        Run(TableCommand::Order, party_.firstTable);
        Fill<tfdeposit>({{"宾客预存：", "20"}});
        Run(TableCommand::Prepay, party_.firstTable);
        WhenShown<OrderScreen>([this](QWidget &order) { ReturnAndGive(order); });
        Run(TableCommand::Order, party_.firstTable);

        Run(TableCommand::ChangeTable, party_.firstTable);
        // The form for changing tables is looked up and worked after the command has returned, so
        // it needs no handler set beforehand.
        QWidget &change = *desk_.findChild<QWidget *>("tfchangetable");
        Type(change, "新餐台：", party_.secondTable);
        Click(change, "确定(F5)");
        WhenShown<SettlementScreen>([this](QWidget &screen) { Pay(screen); });
        // The bill has moved by now, so it is looked up under the second table.
        Run(TableCommand::Settle, party_.secondTable);
    }

private:
    // Sets a handler that types the given texts and confirms with F5. The fields are captured by
    // copy because the handler runs after Fill has returned. An empty list accepts the form as it
    // stands.
    template <class Form> static void Fill(const std::vector<std::pair<QString, QString>> &fields)
    {
        WhenShown<Form>([=](QWidget &form) {
            for (const auto &[field, text] : fields) Type(form, field, text);
            Press(form, Qt::Key_F5);
        });
    }

    // Looks the bill up anew for each command, as the desk would hand it over. Before the opening
    // there is no row for A1, so the text is empty and the table counts as Free; later commands
    // find the bill and pass Occupied.
    void Run(TableCommand command, const QString &table)
    {
        const QString bill = DM().db.Value("select bkkd_bh from c_bkkd where bkkd_ctbh = $1 and bkkd_sfzd = 1", table);
        const TableState state = bill.isEmpty() ? TableState::Free : TableState::Occupied;
        RunCommand([&] {
            desk_.Commands().Run(command, {.code = table, .displayName = table, .bill = bill, .state = state});
        });
    }

    void Order(QWidget &order)
    {
        // The first dish added is a set menu whose dialog opens on the way, so its answer has to
        // be ready before the loop.
        Fill<tfselect_combo>({});
        for (const QString &code :
             {DM().db.Value("select cpxx_bh from c_cpxx where cpxx_mc = '双人套餐'"), {"0801"}, {"0305"}, {"0301"}})
            ways_.addDish(order, code);
        WhenShown<tfmakenote>([](QWidget &note) {
            Type(note, "其它要求：", "不要花生");
            Click(note, "添加(F2)");
            Press(note, Qt::Key_F5);
        });
        Press(order, Qt::Key_F3);
        Click(order, ways_.send);
    }

    // A second visit to the same bill: one new dish is given away and one that was sent earlier is
    // taken back, each with a reason.
    void ReturnAndGive(QWidget &order)
    {
        ways_.addDish(order, "0201");
        Fill<tfinputwhy>({{"赠菜原因：", "老顾客"}});
        // No line is clicked between adding the dish and F4, so the gift falls on the line that is
        // current after adding.
        Press(order, Qt::Key_F4);
        // The two desks name their list of ordered dishes differently: one list is called "order"
        // itself, the other has a parent called "cxGrid4". The loop clicks in whichever is there.
        for (QAbstractItemView *list : order.findChildren<QAbstractItemView *>())
            if (list->objectName() == "order" || list->parent()->objectName() == "cxGrid4") ClickCell(*list, "红烧肉");
        Fill<tfbackfood>({{"退菜原因：", "点错了"}});
        Press(order, Qt::Key_Delete);
        Click(order, ways_.send);
    }

    // Covers the ways of paying in one bill: a member card, 3 waived, 50.5 through a payment
    // dialog and 200 typed in. Each dialog's handler stands directly before the button that opens
    // it.
    void Pay(QWidget &screen)
    {
        WhenShown<TFsettlement_selectmember>([this](QWidget &members) {
            TypeInto(*members.findChild<QLineEdit *>(), party_.card);
            Press(members, Qt::Key_F5);
        });
        Click(screen, "ImgBtn1");
        Fill<tfsettlement_free_agio>({{"免单金额：", "3"}, {"免单原因：", "上菜慢"}});
        Click(screen, "ImgBtn5");
        // The touch screen takes one more tap before ImgBtn9 can be used.
        if (IsTouchScreen()) Click(screen, "联合结账");
        Fill<tfsettlement_unique_pay>({{"支付金额：", "50.5"}});
        Click(screen, "ImgBtn9");
        Type(screen, "CurrencyEdit1", "200");
        // Return brings up the question that this answers, so it comes first.
        ways_.confirmSettlement();
        Press(screen, Qt::Key_Return);
    }

    // Party and desk are held by reference and must outlive the evening. The ways are moved in, so
    // lambdas made in the call are fine.
    const Party &party_;
    FrontWindow &desk_;
    const Ways ways_;
};

// Takes the place of whoever was logged in. The empty password fits the operators of the fixture,
// whose rows are inserted without one.
void LogIn(tdm &dm, const Party &party)
{
    Login login(dm, frontDeskModule);
    login.Enter(login.ByCode(party.operatorCode), "", Login::Occasion::Start);
    ASSERT_EQ(dm.login.OperatorName, party.operatorName);
}

// The front desk with a keyboard, as a process of its own.
TEST(AnotherTill, DISABLED_WorksTheEveningWithKeys)
{
    // StartOtherDesk sets this variable to a folder with a copy of DataServer.ini. The folder has
    // to be set before the settings are read, or they would not lead to the shared database.
    SetProgramFolder(qEnvironmentVariable("STATION_FOLDER"));
    LimitWindowsTo({1366, 768});
    BoxPrompts prompts;
    tdm dm(MakeConnection(ConnectionSettings::Read()), prompts);
    LogIn(dm, atKeys);
    TFmain desk(dm);
    desk.Open();
    const auto registerFour = [] {
        WhenShown<tfopentable_one>([](QWidget &form) {
            Type(form, "宾客人数：", "4");
            Press(form, Qt::Key_F5);
        });
    };
    const auto addDish = [](QWidget &order, const QString &code) {
        QTest::keyClicks(order.focusWidget(), code);
        Press(order, Qt::Key_Return);
    };
    const auto confirm = [] {
        WhenShown<TFsettlement_info>([](QWidget &question) { Press(question, Qt::Key_Return); });
    };
    puts("ready");
    // Standard output to a pipe is buffered in blocks. Without the flush the parent would go on
    // waiting for the word while this evening is already running.
    fflush(stdout);
    Evening(atKeys, desk, {registerFour, addDish, "送单(F5)", confirm}).Work();
}

class BothDesksTest : public TouchDeskTest {
protected:
    // The two operators share one rights group and the two members one level and a balance of 300,
    // so that nothing but the names in Party can make their rows differ.
    BothDesksTest()
    {
        for (const Party &party : {atKeys, atTouch}) {
            dm.db.Execute("insert into c_czy (czy_bh, czy_mc, czy_qxzbh) values ($1, $2, $3)", party.operatorCode,
                          party.operatorName, dm.login.OperatorRightsGroup);
            dm.db.Execute(
                "insert into c_hygl (m_bh, m_kh, m_mc, m_lxbh, m_knje) select '0000' || $1, $1, '王先生', hyjb_bh, 300 "
                "from c_hyjb where hyjb_mc = '金卡'",
                party.card);
        }
    }

    // Starts the child and returns once it has said "ready". The loop also ends when the child
    // exits or stays silent for the length of patience, and what was read is kept in said.
    void StartOtherDesk()
    {
        ASSERT_TRUE(QFile::copy(folder.filePath("DataServer.ini"), otherFolder.filePath("DataServer.ini")));
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("STATION_FOLDER", otherFolder.path());
        other.setProcessEnvironment(environment);
        // The test is named DISABLED_ so that an ordinary run leaves it out; the filter alone
        // would not start it, hence the first argument.
        other.start(QCoreApplication::applicationFilePath(),
                    {"--gtest_also_run_disabled_tests", "--gtest_filter=AnotherTill.DISABLED_WorksTheEveningWithKeys"});
        while (!said.contains("ready") && other.waitForReadyRead(patience)) said += other.readAllStandardOutput();
    }

    // Every column of the party's rows, one a line; without the numbers and times that are drawn, and without its own
    // names.
    std::string RowsOf(const Party &party, const QString &table, const QString &condition)
    {
        // Turns each row into lines of key=value, sorted by row id and key. A null column gives no
        // line, since string_agg skips nulls. The two comparisons with '' keep both parameters in
        // use, as each condition names just one of them.
        QString rows = Value("select string_agg(key || '=' || value, E'\\n' order by one.id, key) from " + table +
                                 " one, jsonb_each_text(to_jsonb(one) - '{id, bkkdmx_tcmid, bkkdtc_mxid, bkkdwl_mxid, "
                                 "djmx_dqsl, xtrz_mkmc}'::text[]) where $1 <> '' and $2 <> '' and " +
                                 condition,
                             party.operatorName, party.card);
        // A date followed by a time becomes TIME, while a date alone stays. Ten or more digits
        // become NUMBER, so a member's m_bh such as 0000700001 is gone before the card is looked
        // for.
        rows.replace(QRegularExpression(R"(\d{4}-\d\d-\d\d[ T][\d:.]+)"), "TIME")
            .replace(QRegularExpression(R"(\d{10,})"), "NUMBER");
        rows.replace(party.firstTable, "FIRST").replace(party.secondTable, "SECOND").replace(party.card, "CARD");
        // The operator's code is replaced only behind "bh=", because four digits such as 0011
        // could also stand inside another value.
        return rows.replace(party.operatorName, "OPERATOR")
            .replace("bh=" + party.operatorCode, "bh=OPERATOR")
            .toStdString();
    }

    static constexpr int patience = 100000; // milliseconds
    QTemporaryDir otherFolder;
    QProcess other;
    // What the child printed up to "ready". The rest is read after it has ended, and the two
    // together are searched for its result.
    QByteArray said;
};

} // namespace

TEST_F(BothDesksTest, TheSameEveningSideBySideLeavesTheSameRows)
{
    LogIn(dm, atTouch);
    Main();
    StartOtherDesk();
    const auto registerFour = [&] {
        WhenShown<tapfront::tfopentable_one>([&](QWidget &form) {
            TapKeys(form, "4");
            Tap(form, "仅开台");
        });
    };
    const auto addDish = [&](QWidget &order, const QString &code) { TapDish(order, code); };
    const auto confirm = [&] {
        // The handler waits for a TFdialog, so real boxes must be on before the question comes;
        // otherwise the script would answer.
        ShowRealBoxes();
        WhenShown<TFdialog>([&](QWidget &question) { Tap(question, "确认(Enter)"); });
    };
    Evening(atTouch, Main(), {registerFour, addDish, "送单", confirm}).Work();
    // The returned value is not needed: it is also false when the child had already ended. The
    // text decides, and "1 test" shows as well that the filter found the test.
    other.waitForFinished(patience);
    ASSERT_THAT((said + other.readAllStandardOutput()).toStdString(), testing::HasSubstr("[  PASSED  ] 1 test"));

    const QString ofHisBill = " in (select bkkd_bh from c_bkkd where bkkd_jzczy = $1)";
    // Tables that carry the operator's name or the card are asked directly; the lines of a bill
    // are found through the bill that the operator settled.
    const std::pair<QString, QString> written[] = {
        {"c_bkkd", "bkkd_jzczy = $1"},         {"c_bkkdmx", "bkkdmx_bh" + ofHisBill},
        {"c_bkkdtc", "bkkdtc_bh" + ofHisBill}, {"c_bkkdwl", "bkkdwl_bh" + ofHisBill},
        {"c_bkjz", "bkjz_czy = $1"},           {"s_djxx", "djxx_czy = $1"},
        {"s_djmx", "djmx_czy = $1"},           {"c_hygl", "m_kh = $2"},
        {"c_xtrz", "xtrz_czy = $1"},
    };
    // The one difference.
    EXPECT_EQ(dm.db.Execute(
                  "update c_xtrz set xtrz_mkmc = '前台营业' where xtrz_mkmc = '触摸屏系统' and xtrz_lx = '增加消费'"),
              2);
    for (const auto &[table, condition] : written) {
        // Two empty results would be equal as well, so the rows must first be there.
        EXPECT_NE(RowsOf(atKeys, table, condition), "") << table.toStdString();
        EXPECT_EQ(RowsOf(atKeys, table, condition), RowsOf(atTouch, table, condition));
    }
    // Both parties have left, so none of the tables is still in use.
    EXPECT_EQ(Value("select count(*) from c_ctxx where ctxx_ctzt <> 0"), "0");
}
