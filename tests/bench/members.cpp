/*
 * Times the work on a register of 50,000 members: opening and searching it, the dialogs for new
 * members and top-ups, the report on top-ups, an import from a sheet and the exchange with a head
 * office. The register test keeps one window and moves between its pages, so the order of its
 * lines matters. The other two call the rules without a window and check afterwards that the data
 * arrived.
 */
#include "devices/sheets/sheet_writer.h"
#include "memberhall/tfmain.h"
#include "rules/chain/member_exchange.h"
#include "rules/members/member_import.h"
#include "screens/members/tf_hyadd_hycz.h"
#include "screens/members/tf_hygl.h"
#include "screens/members/tf_khgl_add.h"
#include "tests/bench/reports.h"
#include "tests/frontdesk/front_desk_test.h"
#include "tests/support/served_database.h"

namespace {

constexpr int memberSearch = 85, bulkWork = 10'000;

} // namespace

using Memberhall = FrontDeskTest;

TEST_F(Memberhall, Register)
{
    memberhall::TFmain window;
    window.showMaximized();
    const auto click = [&](const QString &button) {
        StartClockIn(window);
        Click(window, button);
    };
    // Another page is opened off the clock, so that each run really has to change to the register.
    Measure("register of 50,000 members", Limit::Register, [&] { click("会员管理"); },
            {.before = [&] { click("会员设置"); }});
    Grid &members = ShownIn<TF_hygl>(window).GetGrid();
    EXPECT_GT(members.GetRows().size(), 50'000u);
    // The grid needs the focus for PageDown to turn its pages.
    members.setFocus();
    Measure("another page of it", Limit::Key, [&] { Press(window, Qt::Key_PageDown); });

    MeasureOpening("dialog for a new member", Limit::Screen, [&] { click("增加会员"); });
    const QString topUps = "select count(*) from c_hyczjl";
    const int before = Value(topUps).toInt();
    MeasureSaving("top-up", Limit::Saving, {}, [&] {
        WhenShown<TF_hyadd_hycz>([](QWidget &dialog) {
            // Typing the amount is off the clock; the wait begins with F5.
            Type(dialog, "会员卡充值金额：", "500");
            StartClockIn(dialog);
            Press(dialog, Qt::Key_F5);
        });
        click("储值交费");
    });
    // Each of the 20 runs must have left one record.
    EXPECT_EQ(Value(topUps).toInt(), before + 20);

    int member = 1000;
    // Each search ends at 11 rows: hy1001, for one, finds member 1001 and the members 10010 to
    // 10019.
    Measure("search among them", memberSearch, [&] { Press(window, Qt::Key_Return); },
            {.before = [&] { Type(window, "查找会员：", "hy" + QString::number(++member)); },
             .until = [&] { return members.GetRows().size() == 11; }});

    Measure("member settings", Limit::Screen, [&] { click("会员设置"); }, {.before = [&] { click("积分管理"); }});
    click("充值管理");
    MeasureMonthAndYear("top-ups", ShownIn<ReportScreen>(window));
    WhenShown<TF_hyadd_hycz>([](QWidget &dialog) {
        MeasureTyping("key in a dialog's member search", memberSearch, dialog, "HY4999");
        Press(dialog, Qt::Key_Escape);
    });
    click("储值交费");
}

TEST_F(Memberhall, Import)
{
    const QString path = folder.filePath("members.xls");
    SheetWriter writer;
    writer.AddHeader({"会员卡号", "会员姓名", "卡内余额"});
    for (int card = 1; card <= 5000; ++card)
        writer.AddRow({{QString::number(2000000 + card)}, {"王小明"}, {"100", true}});
    writer.Save(path);
    // One entry for each field that the import knows, holding its column in the sheet; -1 stays
    // for the fields this sheet lacks. Card, name and balance are 0, 1 and 2, in the order of the
    // header above.
    MemberImport::Columns columns(MemberImport::Captions().size(), -1);
    columns[MemberImport::Card] = 0;
    columns[MemberImport::Name] = 1;
    columns[MemberImport::Balance] = 2;
    // Reading the sheet counts too. ImportSome does a part at a time, so it is called until the
    // import is done.
    const auto import = [&] {
        const SheetReader sheet(path);
        for (MemberImport rows(dm.db, membersOfMemberhall, sheet, columns); !rows.IsDone();) rows.ImportSome();
    };
    Measure("import of 5,000 members (rule)", bulkWork, import, {.times = 1}); // a day has 9,999 numbers
    EXPECT_EQ(Value("select count(*) from c_hygl where m_mc = '王小明'"), "5000");
}

TEST(Dbrelay, Exchange)
{
    const ServedDatabase office(TestDatabase::Empty);
    office.db->ExecuteScript(
        "insert into c_hygl (m_bh, m_kh, m_mc, m_mcjm, m_xb, m_yddh, m_mm, m_knje, m_jf, m_csrq, m_jrrq, m_fdmc) "
        "select '0' || 100000000 + n, 900000 + n, '会员' || n, 'HY' || n, '女', 13800000000 + n * 7, md5(n::text), "
        "n % 977, n % 313, date '1970-01-01' + n % 15000, date '2020-01-01' + n % 2000, '东店' "
        "from generate_series(1, 50000) n; analyze");
    const TestDatabase branch(TestDatabase::Empty);
    const auto db = branch.Connect();
    const QTemporaryDir folder;
    SetProgramFolder(folder.path());
    JoinChain(*db, office.Link());

    const auto exchange = [&] { SyncMembersWithHeadOffice(*db); };
    // The branch is emptied before each run; otherwise only the first would find new members.
    Measure("exchange of 50,000 new members (rule)", bulkWork, exchange,
            {.before = [&] { db->Execute("truncate c_hygl"); }, .times = 3});
    db->Execute("analyze");
    // Starts from the 50,000 members that the last run above left in the branch; one id in 25
    // makes the 2,000 changes.
    Measure("exchange of 50,000 members, 2,000 changed (rule)", bulkWork, exchange,
            {.before = [&] { office.db->Execute("update c_hygl set m_jf = m_jf + 1 where id % 25 = 0"); }, .times = 3});
    // Points are what the office changed, 2,000 more before each run, so equal sums show that the
    // last changes arrived as well.
    const QString points = "select sum(m_jf) from c_hygl where m_fdmc = '东店'";
    EXPECT_EQ(db->Value(points), office.db->Value(points));
    // The temporary folder is deleted when the test ends, so it must not stay the program's
    // folder.
    SetProgramFolder({});
}
