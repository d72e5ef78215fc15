/*
 * Runs the remote service on a real database and talks to it in two ways: Client logs in properly
 * through TRmoClient, while Peer sends raw bytes and can break the rules of the protocol. The
 * tests cover what a branch may do, what it can't use up or hold up, who is admitted, and what
 * becomes of a transaction when the line or the server fails. Member 800001 starts with a balance
 * of 1000 and each accepted AddOne raises it by 1, so Balance tells how many deliveries were
 * booked.
 */
#include "core/remote/trmohelper.h"
#include "core/remote/write_back.h"
#include "tests/support/eventually.h"
#include "tests/support/refusal.h"
#include "tests/support/served_database.h"

#include <future>

namespace {

const QByteArray handshake = WireInt(greeting) + WireInt(handshakeNumber);
// Spelt out in bytes instead of built with Command, so that a change in the wire helpers is
// noticed.
const QByteArray login = handshake + QByteArray::fromHex("0000029A 0000000A 6272616E6368 7C7C 6B37");
const QString question = "select m_knje from c_hygl where m_kh = '800001'";
const QString networkTrouble = "网络出现问题，请稍后再试！";

QByteArray Command(int command, const QByteArray &text) { return WireInt(command) + WireBytes(text); }

// What a branch sends when a member has paid 1 yuan in.
QString AddOne(const QString &records = "{}")
{
    const char *call = R"sql(select HearFromBranch('%1', '%2', '[{"hybd_hybh": "0000000001", "hybd_knje": 1, )sql"
                       R"sql("hybd_sfje": 1, "hybd_xfje": 0, "hybd_jf": 0, "hybd_xg": {}}]'))sql";
    // Each call has a new id, so two deliveries are two payments, not a repetition. The records
    // stand inside a quoted SQL text, so quotes in them must already be doubled. Both values are
    // filled in by one arg call, which leaves a percent sign in the records untouched.
    return QString(call).arg(QUuid::createUuid().toString(QUuid::WithoutBraces), records);
}

} // namespace

class RemoteServiceTest : public testing::Test {
protected:
    std::unique_ptr<TRmoClient> Client(std::chrono::milliseconds heartbeat = std::chrono::seconds(3))
    {
        // The port is read from office at each call, so a test can point later clients at another
        // service by changing it.
        auto client = std::make_unique<TRmoClient>(office.port, heartbeat);
        client->user = "branch";
        client->password = "k7";
        client->branchName = "东店";
        EXPECT_TRUE(client->Connect("127.0.0.1"));
        return client;
    }

    std::unique_ptr<TUVCTCPClient> Peer(const QByteArray &says) const
    {
        auto peer = std::make_unique<TUVCTCPClient>();
        peer->SetRemoteAddr({"127.0.0.1", quint16(office.port)});
        peer->SetTimeout(30'000);
        peer->SetActive(true);
        peer->SendBuf(says);
        return peer;
    }

    // Reads and drops whatever answers are still coming until the connection fails. A mere timeout
    // gives another code and counts as not thrown out.
    static bool IsThrownOut(TUVCTCPClient &peer)
    {
        try {
            for (;;) peer.ReceiveBuf(1);
        } catch (const EUVCSocketError &error) {
            return error.Code() == ECONNRESET;
        }
    }

    QString Balance() const
    {
        // The lock makes the query wait for a transaction that is still changing the row, so the
        // balance is never read too early.
        return office.db->Value("select round(m_knje) from c_hygl where m_kh = '800001' for update");
    }

    ServedDatabase office;
};

TEST_F(RemoteServiceTest, SpeaksItsBytes)
{
    const auto peer = Peer(login + QByteArray::fromHex("0000030A 00000004 B6ABB5EA 00000004 00000378") +
                           Command(1, AddOne().toUtf8()));
    // The login, the branch's name and a statement went out in one piece. The 14 bytes hold their
    // answers in the same order.
    EXPECT_EQ(peer->ReceiveBuf(14), QByteArray::fromHex("000003E9 00000002 3030 0000270F"));
    EXPECT_EQ(office.service->Branches(), QStringList{"东店 (127.0.0.1)"});
    peer->SendBuf(Command(2, "nonsense"));
    EXPECT_EQ(peer->ReceiveBuf(4).toHex(), "ffffffff");
    EXPECT_EQ(Peer(WireInt(1) + WireInt(7))->ReceiveBuf(4).toHex(), "000003ea");
}

TEST_F(RemoteServiceTest, AdmitsOnlyItsPair)
{
    for (const auto &[user, password] : {std::pair{"branch", "k8"}, {"", ""}}) {
        TRmoClient client(office.port);
        client.user = user;
        client.password = password;
        EXPECT_FALSE(client.Connect("127.0.0.1")) << user;
    }
    const auto start = [&](const ServiceSettings &settings) {
        return RefusalOf([&] { RemoteService(settings, office.database.settings); });
    };
    EXPECT_EQ(start({.Port = 0, .User = "branch"}), "请先设置分店登录的用户名和密码！");
    // The service of the fixture already listens on this port.
    EXPECT_TRUE(start({.Port = office.port, .User = "a", .Pass = "b"}).startsWith("无法使用端口"));
    EXPECT_EQ(Client()->ExecSql(question), rplOk);
}

TEST_F(RemoteServiceTest, BranchesReachNothingButMembers)
{
    const auto client = Client();
    // Each statement must fail for the rights or rules of a branch. The last ones attach something
    // to a permitted delivery, before or behind it, so they fail only if the statement is judged
    // as a whole.
    for (const QString &statement : {
             QString("drop table c_hygl"),
             QString("delete from c_bkjz"),
             QString("delete from c_hyjb"),
             QString("update c_hygl set m_knje = 9"),
             QString("select RemoveMember('0000000001')"),
             QString("select czy_mm from c_czy"),
             QString("select m_zp from c_hygl"),
             QString("select * from c_fdxx"),
             QString("create table mine ()"),
             QString("create temp table mine as select 1"),
             QString("select lo_from_bytea(0, 'much')"),
             QString("reset role; set role sa"),
             QString("set session authorization sa"),
             QString("copy (select 1) to program 'true'"),
             QString("select pg_read_file('/etc/passwd')"),
             // Whatever others would wait for.
             QString("lock table c_hygl in row exclusive mode"),
             QString("select 1 from c_hygl for update"),
             QString("select pg_advisory_lock(hashtextextended('schema', 0))"),
             QString("select pg_try_advisory_xact_lock_shared(1)"),
             QString("select pg_terminate_backend(1)"),
             AddOne() + ", pg_sleep(9)",
             AddOne() + "; select pg_sleep(9)",
             "begin; " + AddOne(),
         })
        EXPECT_THROW(client->ExecSql(statement), RemoteError) << qPrintable(statement);
    client->RollbackTrans();
    // Still 1000: none of the refused statements that contained AddOne booked anything.
    EXPECT_EQ(Balance(), "1000");

    // A megabyte of doubled quotes, which is a megabyte of single ones once stored; the last line
    // of the test compares exactly that.
    const QString manyQuotes = QString(R"({"c_hyhk": [{"hyhk_bh": "1", "hyhk_bz": "%1"}]})")
                                   .arg(QString("''").repeated(megabyte));
    EXPECT_EQ(client->OpenQuery(AddOne(manyQuotes)).TextAt(0), "");
    // Ends the other connections to this database, including those the service holds. The next
    // delivery comes outside a transaction, so the service may open a new connection for it
    // without losing anything.
    office.db->Query("select pg_terminate_backend(pid, 5000) from pg_stat_activity "
                     "where datname = current_database() and pid <> pg_backend_pid()");
    EXPECT_EQ(client->OpenQuery(AddOne()).TextAt(0), "") << "the server was started anew";
    EXPECT_EQ(Balance(), "1002");
    EXPECT_EQ(office.db->Value("select hyhk_bz = repeat(chr(39), $1) from c_hyhk", int(megabyte)), "t");
}

TEST_F(RemoteServiceTest, NoBranchFillsMemoryOrDisk)
{
    const auto client = Client();
    QStringList statements{
        "select repeat('x', 1000) from pg_class a, pg_class b", // more than an answer may hold
        "select count(*) from generate_series(1, 30000000)",    // kept in a file
        "select pg_logical_emit_message(false, '', '')",        // kept in the server's journal
    };
    if (geteuid() != 0) statements << "select length(repeat('x', 100000000))"; // root's server is another user's
    for (const QString &statement : statements)
        EXPECT_THROW(client->ExecSql(statement), RemoteError) << qPrintable(statement);
    // The connection is still usable after the refusals, and of two statements the last one's
    // three records are returned.
    EXPECT_EQ(client->OpenQuery("select 1; select g from generate_series(1, 3) g").records.size(), 3u);
}

TEST_F(RemoteServiceTest, NoBranchHoldsTheHouseUp)
{
    // Port 0 lets the system choose. With a limit of one second the test needn't wait long.
    const RemoteService strict({.Port = 0, .User = "branch", .Pass = "k7"}, office.database.settings,
                               std::chrono::seconds(1));
    office.port = strict.Port();
    const auto client = Client();
    // A branch may not lift its own limit: the sleep would otherwise last a minute.
    EXPECT_THROW(client->ExecSql("set statement_timeout = 0; select pg_sleep(60)"), RemoteError);

    client->BeginTrans();
    // The same for a transaction left open. Once the service has ended it, the commit must fail
    // too instead of looking successful.
    client->ExecSql("set idle_in_transaction_session_timeout = 0; " + question);
    EXPECT_TRUE(Eventually([&] { return !RefusalOf([&] { client->ExecSql(question); }).isEmpty(); }));
    EXPECT_NE(RefusalOf([&] { client->CommitTrans(); }), "");

    client->BeginTrans();
    EXPECT_THROW(client->ExecSql(AddOne()), RemoteError) << "it could keep the member's row locked";
    client->RollbackTrans();

    const QString connections = "select count(*) from pg_stat_activity where datname = current_database()";
    const int before = office.db->Value(connections).toInt();
    std::vector<std::future<QString>> crowd;
    {
        // Holding the member's row makes 40 deliveries wait at the same time. The database may see
        // fewer than 15 additional connections meanwhile, so waiting branches can't use them up.
        // The lock goes at the end of the block, and then each delivery has to succeed: 1000 + 40
        // = 1040.
        Transaction busy(*office.db); // all wait for this member
        busy.Query("select 1 from c_hygl where m_kh = '800001' for update");
        while (crowd.size() < 40)
            crowd.push_back(std::async(std::launch::async,
                                       [other = Client()] { return RefusalOf([&] { other->ExecSql(AddOne()); }); }));
        QTest::qWait(1000);
        EXPECT_LT(busy.Value(connections).toInt(), before + 15);
    }
    for (auto &other : crowd) EXPECT_EQ(other.get(), "");
    EXPECT_EQ(Balance(), "1040");

    // A limit of 1 ms stored with the role would cut off the next sessions' 0.1 second sleep. The
    // service must set things right for later logins.
    client->ExecSql("alter role current_user set statement_timeout = 1");
    EXPECT_TRUE(Eventually([&] { return RefusalOf([&] { Client()->ExecSql("select pg_sleep(0.1)"); }).isEmpty(); }))
        << "it holds for all branches";
}

TEST(LoginTurns, WrongOnesWaitLongerAndLonger)
{
    using namespace std::chrono_literals;
    // The pause belongs to one key: eight wrong logins of a put it between 3 and 4 seconds, b
    // stays at 0, and a right login clears it.
    LoginTurns turns;
    EXPECT_EQ(turns.Pause("a"), 0s);
    for (int i = 0; i < 8; ++i) turns.NoteWrong("a");
    EXPECT_GT(turns.Pause("a"), 3s);
    EXPECT_LT(turns.Pause("a"), 4s) << "a branch waits no longer for its login";
    EXPECT_EQ(turns.Pause("b"), 0s);
    turns.NoteRight("a");
    EXPECT_EQ(turns.Pause("a"), 0s);
}

TEST_F(RemoteServiceTest, WhoKnowsThePasswordGetsInAmongManyWhoGuess)
{
    std::vector<std::unique_ptr<TUVCTCPClient>> guessing;
    const QByteArray guess = handshake + Command(cmdLogin, "branch||k8");
    // The peers stay connected in the vector, so 60 wrong logins are pending when the right one
    // arrives.
    for (int i = 0; i < 60; ++i) guessing.push_back(Peer(guess));
    EXPECT_EQ(Client()->ExecSql(AddOne()), rplOk);
}

TEST_F(RemoteServiceTest, ThrowsBadPeersOutAndServesTheOthers)
{
    const auto good = Client();
    // These connect and send nothing. They stay open during the whole test and must have been
    // closed by the service at its end, whereas the logged-in client must still be served.
    std::vector<std::unique_ptr<TUVCTCPClient>> silent;
    while (silent.size() < 200) silent.push_back(Peer({}));

    // Leaves a transaction open, so that the bad command behind it strikes a connection with work
    // to clean up.
    const QByteArray working = login + WireInt(cmdBeginTrans) + Command(cmdExecSql, question.toUtf8());
    // Replaces the first eight bytes of a packed stream, so that they no longer fit the 20
    // megabytes of zeros that come out when it is unpacked.
    const QByteArray bomb = QByteArray::fromHex("1000000000000000") +
                            PackStream(QByteArray(20 * megabyte, '\0')).mid(8);
    const QByteArray saveBlob = Command(cmdSaveBlob, "update c_hygl set m_zp = :Pbob");
    // Several entries announce a length without sending the bytes. They have to be refused for the
    // number itself, before memory is set aside or more data awaited.
    for (const auto &[what, bytes] : std::map<std::string, QByteArray>{
             {"garbage", "GET / HTTP/1.1\r\n\r\n"},
             {"a command before the login", handshake + Command(cmdExecSql, AddOne().toUtf8())},
             {"a long login", handshake + WireInt(cmdLogin) + WireInt(megabyte)},
             {"an unknown command", working + WireInt(3)},
             {"a huge length", working + WireInt(cmdExecSql) + WireInt(INT_MAX)},
             {"a negative length", working + WireInt(cmdOpenQuery) + WireInt(-2)},
             {"half a statement", working + Command(cmdExecSql, QByteArray("commit\0 not", 11))},
             {"a stream that explodes", working + saveBlob + WireBytes(bomb)},
             {"a huge stream", working + saveBlob + WireInt(longestPacked + 1)},
         })
        EXPECT_TRUE(IsThrownOut(*Peer(bytes))) << what;
    // Waiting for eight bytes of answers makes sure that the service has begun its work before the
    // peer disappears.
    Peer(working)->ReceiveBuf(8); // and dies inside its transaction
    EXPECT_EQ(Client()->ExecSql(AddOne()), rplOk);
    // Just the delivery above counts; the one sent before a login must not have been carried out.
    EXPECT_EQ(Balance(), "1001");

    for (const auto &peer : silent) ASSERT_TRUE(IsThrownOut(*peer));
    EXPECT_EQ(good->ExecSql(AddOne()), rplOk);
}

TEST_F(RemoteServiceTest, ACommitIsBelievedOnlyWhenItWentThrough)
{
    const auto client = Client(std::chrono::milliseconds(20));
    // Ignores whatever fails between begin and commit and returns what the commit says. A lost
    // transaction has to be reported there at the latest.
    const auto attempt = [&](const std::function<void()> &meanwhile) {
        client->BeginTrans();
        client->ExecSql(question);
        RefusalOf(meanwhile);
        RefusalOf([&] { client->ExecSql(question); });
        return RefusalOf([&] { client->CommitTrans(); });
    };
    // After an error PostgreSQL answers COMMIT with a rollback instead of an error, so success
    // must not be concluded from the missing error.
    EXPECT_NE(attempt([&] { client->ExecSql("select 1 / 0"); }), "");
    EXPECT_NE(attempt([&] {
                  office.db->Query("select pg_terminate_backend(pid, 5000) from pg_stat_activity "
                                   "where usename = 'branches_of_' || datname and datname = current_database()");
              }),
              "");
    // A heartbeat every 20 ms would find the new service during the 100 ms. If it reconnected
    // within the transaction, the commit would go to a session that knows nothing of it.
    EXPECT_EQ(attempt([&] {
                  office.Stop();
                  office.Start();
                  QTest::qWait(100); // some heartbeats: none may reconnect now
              }),
              networkTrouble);

    ASSERT_TRUE(Eventually([&] { return client->IsConnected(); })) << "the heartbeat brings it back";
    EXPECT_EQ(attempt([] {}), "");
}

TEST_F(RemoteServiceTest, RecordsTravelBothWays)
{
    const auto client = Client();
    const QString branches = " to branches_of_" + office.database.settings.Database;
    // Branches can't write these tables directly; WriteBack needs that here, so the rights are
    // granted for this test.
    office.db->ExecuteScript("grant all on all tables in schema public" + branches +
                             ";grant all on all sequences in schema public" + branches);
    const QString query = "select id, m_bh, m_kh, m_mc, m_knje, m_zp from c_hygl where m_kh >= '800004' order by id";
    RecordSet set = client->OpenQuery(query);
    ASSERT_EQ(set.records.size(), 1u);
    EXPECT_EQ(set.fields[4].kind, RecordSet::Number);
    EXPECT_EQ(set.records[0][5], std::nullopt);

    WriteBack table(*client, query, set.fields);
    // No id yet, a quote and a character outside the basic plane in the name, and a picture with
    // the bytes 0 and 255: values that careless quoting or text conversion would damage.
    RecordSet::Record added{std::nullopt, "5", "800005", "O'𠮷", "1.5000", QByteArray("\0\xff", 2)};
    table.DataSetBeforePost(added);
    added[4] = "2.5000";
    // The first post inserts and has to fill in the id, so that this one changes the same row.
    // Otherwise the comparison below would find two records or an id that differs.
    table.DataSetBeforePost(added);
    table.DataSetBeforeDelete(set.records[0]);
    EXPECT_EQ(client->OpenQuery(query).records, std::vector<RecordSet::Record>(1, added));
    EXPECT_THROW(client->SaveBlob("update nowhere set x = :Pbob", "x"), RemoteError);
    EXPECT_EQ(RefusalOf([&] { WriteBack(*client, query, {{"m_bh"}}); }), "SQL语句错误！");

    TRmoHelper local(*office.db);
    // This helper works directly on the database. Two statements are separated by ||, while the
    // same characters inside a parameter stay part of its value. The answer is that of the second
    // statement, which already sees 1001; after the rollback the balance is 1000 again.
    local.BeginTrans();
    EXPECT_EQ(local
                  .OpenQuery("update c_hygl set m_knje = m_knje + 1 where m_kh = '800001'||select round(m_knje), :text "
                             "from c_hygl where m_kh = '800001'",
                             {{"text", "a||b"}})
                  .records[0],
              (RecordSet::Record{"1001", "a||b"}));
    local.RollbackTrans();
    EXPECT_EQ(Balance(), "1000");
}
