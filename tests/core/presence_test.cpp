/*
 * Checks that an operator is logged in to a module once, and that a login can be handed from one
 * program to another by token. Two connections stand for two stations. Presence and tokens both
 * hang on the connection that made them, so they end when it is cut.
 */
#include "core/presence.h"

#include "tests/support/test_database.h"

namespace {

class PresenceTest : public testing::Test {
protected:
    bool LogIn(const std::unique_ptr<Database> &station, const QString &module = frontDeskModule)
    {
        return CheckLoginPresence(*station, "小张", "0002", module);
    }

    const TestDatabase database{TestDatabase::Empty};
    const std::unique_ptr<Database> bar = database.Connect(), hall = database.Connect();
};

} // namespace

TEST_F(PresenceTest, AnOperatorIsInAModuleOnce)
{
    EXPECT_TRUE(LogIn(bar));
    EXPECT_FALSE(LogIn(hall));
    EXPECT_EQ(WhereOnline(*hall, "0002", frontDeskModule), "<br>登录在这台电脑上。");
    // The name of the session tells the computers apart; renaming it makes the bar look like
    // another one.
    bar->Execute("set application_name = 'till2'");
    EXPECT_EQ(WhereOnline(*hall, "0002", frontDeskModule), "<br>登录在电脑[till2]上，请先在那里退出。");
    EXPECT_EQ(WhereOnline(*hall, "0002", stockModule), "");
    // Even the station that holds the login can't take it a second time.
    EXPECT_FALSE(LogIn(bar));
    EXPECT_TRUE(LogIn(hall, stockModule));
    EXPECT_EQ(hall->Value("select linedata from c_p_isonLine('', $1, '', '0002')", frontDeskModule), "1");

    LeavePresence(*hall, "0002", frontDeskModule); // not his to end
    EXPECT_FALSE(LogIn(hall));
    LeavePresence(*bar, "0002", frontDeskModule);
    EXPECT_TRUE(LogIn(hall));
    database.Cut(*hall); // crashed
    EXPECT_TRUE(LogIn(bar));
}

TEST_F(PresenceTest, AHandOverTokenWorksOnceForItsModuleWhileTheGiverLives)
{
    const qint64 zhang = bar->Value("insert into c_czy (czy_bh, czy_mc) values ('0002', '小张') returning id")
                             .toLongLong();
    const QString token = GiveOperator(*bar, zhang, "00000000000001", membersModule);
    // The refused attempts must not use up the token, as the right module still takes it
    // afterwards.
    EXPECT_FALSE(TakeOperator(*hall, token, stockModule));
    EXPECT_FALSE(TakeOperator(*hall, "", membersModule));
    const auto given = TakeOperator(*hall, token, membersModule);
    ASSERT_TRUE(given);
    EXPECT_EQ(given->operatorCode + ' ' + given->pointCode, "0002 00000000000001");
    EXPECT_FALSE(TakeOperator(*hall, token, membersModule));

    const QString late = GiveOperator(*bar, zhang, "", membersModule);
    // The token is unused, but it goes with the connection of its giver.
    database.Cut(*bar);
    EXPECT_FALSE(TakeOperator(*hall, late, membersModule));
}
