/*
 * Runs the branch_copy script against real databases: it writes a head office to a file and takes
 * that file into an empty branch. The copy must bring the set-up of the house but none of its
 * business, must then be able to join the chain, and must be refused while stations are connected,
 * when the file is cut short or once the branch has traded. A second test compares the tables of a
 * fresh database with the script's own lists, so that a new table can't be forgotten.
 */
#include "core/rights.h"
#include "core/schema_upgrade.h"
#include "rules/accounts/shift_handover.h"
#include "rules/chain/chain_entry.h"
#include "rules/chain/head_office_link.h"
#include "rules/chain/member_exchange.h"
#include "rules/members/enrolment.h"
#include "tests/support/served_database.h"

#include <QProcess>
#include <QRegularExpression>

namespace {

// As an owner runs it. Returns what it says.
QString CopyBranch(const ConnectionSettings &house, const QStringList &arguments)
{
    QProcess script;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("PGHOST", house.Server);
    environment.insert("PGPORT", "5432");
    environment.insert("PGDATABASE", house.Database);
    script.setProcessEnvironment(environment);
    // Both output channels end up in one string, so a refusal is found wherever the script prints
    // it.
    script.setProcessChannelMode(QProcess::MergedChannels);
    script.start(QCoreApplication::applicationDirPath() + "/../suite/branch_copy", arguments);
    script.waitForFinished(60'000);
    return QString::fromUtf8(script.readAll()).trimmed();
}

} // namespace

TEST(BranchCopy, ANewBranchBeginsWithoutTheBusinessOfItsHeadOffice)
{
    const QTemporaryDir folder;
    const QString copy = folder.filePath("branch.sql");
    SetProgramFolder(folder.path());
    const ServedDatabase office;
    BringDemonstrationToLife(*office.db, Now());
    ASSERT_EQ(office.db->Value("select count(*) > 0 from c_ctxx where ctxx_ctzt = 1"), "t") << "guests are there";
    const TestDatabase branch(TestDatabase::Empty);
    const auto take = [&] { return CopyBranch(branch.settings, {"--take", copy}); };
    ASSERT_EQ(CopyBranch(office.database.settings, {copy}), "复制完成。");
    // The file holds the data of the whole house, so group and others may not read it.
    EXPECT_EQ(QFile(copy).permissions() & (QFile::ReadGroup | QFile::ReadOther), QFile::Permissions());
    {
        // An open connection is what makes the script refuse. It closes at the end of this block;
        // otherwise the successful take further down would be refused as well.
        const auto station = branch.Connect();
        EXPECT_TRUE(take().endsWith("请先退出本店各台电脑上的程序，再执行一次。\n没有复制。"));
    }
    QFile(copy).copy(copy + ".cut");
    // 60 percent of the file is left. The script must notice the missing end before it changes the
    // branch.
    ASSERT_TRUE(QFile::resize(copy + ".cut", QFileInfo(copy).size() * 6 / 10)) << "the stick was pulled out too early";
    EXPECT_TRUE(CopyBranch(branch.settings, {"--take", copy + ".cut"}).endsWith("或者它不完整。\n没有复制。"));
    ASSERT_EQ(take(), "复制完成。");

    ScriptedPrompts prompts;
    tdm dm(branch.Connect(), prompts);
    // A successful take keeps the former database under a new name containing _before_copy_.
    // Nothing else here would remove it, so the test drops it itself.
    const QString replaced = dm.db.Value("select datname from pg_database where datname like $1",
                                         branch.settings.Database + "_before_copy_%");
    dm.db.Execute("drop database " + QuotedName(replaced));
    dm.login.OperatorId = dm.db.Value("select id from c_czy where czy_bh = '0001'").toLongLong();
    dm.login.OperatorCode = "0001";
    dm.login.OperatorName = "admin";
    dm.login.OperatorRightsGroup = superGroup;
    for (const char *table : {"c_cpxx", "c_cdmx", "c_ctxx", "c_czy", "c_hyjb", "s_spxx", "s_kc", "c_xpfldy"}) {
        const QString count = QString("select count(*) from ") + table;
        EXPECT_EQ(dm.db.Value(count), office.db->Value(count)) << table;
    }
    // Five results in one string: no table in use (state 4 is left out of the sum), no stock, an
    // empty log, no dish marked in either column, and 000000 as the one remaining member.
    EXPECT_EQ(
        dm.db.Value("select concat_ws(' ', (select sum(ctxx_ctzt) from c_ctxx where ctxx_ctzt <> 4), "
                    "(select trim_scale(sum(kc_sl)) from s_kc), (select count(*) from c_xtrz), "
                    "(select sum(cpxx_sfgq + cpxx_sflsgq) from c_cpxx), (select string_agg(m_bh, ' ') from c_hygl))"),
        "0 0 0 0 000000");
    const Shift first = ShiftHandover(dm).ComputeShiftTakings();
    EXPECT_EQ(first.HandedOver(), Money{});

    ChainEntry entry(dm.db, office.Link());
    entry.AskHeadOffice(prompts);
    // The link is written inside Enter, after the head office has been asked. The exchange below
    // needs it to fetch the members that the copy left out.
    entry.Enter([&] { office.Link().Write(); });
    EXPECT_EQ(SyncMembersWithHeadOffice(dm.db), "");
    const QString balances = "select string_agg(m_kh || m_knje, ' ' order by m_kh) from c_hygl where m_bh <> '000000'";
    EXPECT_EQ(dm.db.Value(balances), office.db->Value(balances));
    const Member member{.card = "900001", .name = "本店", .type = {dm.db.Value("select min(hyjb_bh) from c_hyjb")}};
    // The branch starts a number series of its own, with 01 in front and 1 as the first number,
    // beside the head office's.
    EXPECT_EQ(Enrolment(dm.db, membersOfMemberhall).Add({member}), "0100000001");
    DisconnectHeadOffice();

    // One row in either table counts as business. The second script removes the first row again,
    // so that c_bkkd alone has to cause the refusal.
    for (const char *business : {"insert into c_skjl (skjl_czyid) values (1)",
                                 "delete from c_skjl; insert into c_bkkd (bkkd_bh) values ('KD1')"}) {
        dm.db.ExecuteScript(business);
        EXPECT_EQ(take(), "本店已经营业。\n没有复制。");
    }
    SetProgramFolder("");
}

// A new table goes to each new branch by itself, with all that has happened in the house.
TEST(BranchCopy, KnowsOfEachTableWhetherItIsCopied)
{
    const QString copied =
        "c_cd c_cdmx c_cpbm c_cpcf c_cpdl c_cpfa c_cpfamx c_cpxl c_cpxx c_ctlx c_ctqy c_ctxx c_czy c_czyqx "
        "c_czyqxnr c_dbver c_dcbsz c_dw c_dwzh c_dyjxx c_fkfs c_fwffa c_hycz c_hyczqtsz c_hyjb c_hyjc "
        "c_hyjcmx c_hyjffa c_hyjffamx c_jcsd c_jsqt c_jszd c_jzsz c_mdyy c_sms c_tcfa c_tcyy c_tjcp c_wldy "
        "c_xpfldy c_xpsj c_xpys1 c_xpys2 c_xtsz c_xtxx c_ygbm c_yglx c_ygtc c_ygxx c_yhfa c_yhfamx c_yyzd "
        "c_yyzdqy c_zcyy c_zdjd c_zzyq s_ckxx s_kc s_splx s_spxx s_wldw";
    QFile script(QCoreApplication::applicationDirPath() + "/../suite/branch_copy");
    ASSERT_TRUE(script.open(QFile::ReadOnly));
    const QString text = QString::fromUtf8(script.readAll());
    const TestDatabase house(TestDatabase::Empty);
    for (const Row &table : house.Connect()->Query("select relname as name from pg_class "
                                                   "where relnamespace = 'public'::regnamespace and relkind = 'r'")) {
        // The word boundaries keep c_hyjffa from being found inside c_hyjffamx.
        const QString name = "\\b" + table.Text("name") + "\\b";
        // Matches a name inside a shell assignment such as word="...", at the start of a line and
        // within its quotes. A mention elsewhere in the script doesn't count.
        const bool isLeftOut = text.contains(QRegularExpression("\n\\w+=\"[^\"\n]*" + name));
        // Exactly one of the two may be true: a table named in neither place fails, and so does
        // one named in both.
        EXPECT_NE(isLeftOut, copied.contains(QRegularExpression(name)))
            << table.Text("name").toStdString() << " is to be named either in branch_copy or here";
    }
}
