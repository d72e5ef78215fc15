#include "rules/ordering/order_saver.h"
#include "tests/support/broken_cable.h"
#include "tests/support/test_database.h"

// The commit gets no answer, and the operator doesn't reconnect at once. Nobody knows then whether the order was saved.
TEST(OrderSaverOnABrokenLine, TheNextPressSavesWhatWasNotSaved)
{
    const QString lost = "与数据库服务器的连接已断开！<br>是否重新连接？";
    for (const auto where : {BrokenCable::BeforeTheServer, BrokenCable::BeforeTheAnswer}) {
        const TestDatabase database(TestDatabase::Demonstration);
        const auto server = database.Connect();
        server->Execute("insert into c_bkkd (bkkd_bh, bkkd_zctmc) values ('K1', 'A1')");
        const QTemporaryDir folder;
        SetProgramFolder(folder.path());
        const BrokenCable cable(database.settings, "commit", where);
        ScriptedPrompts prompts;
        tdm dm(cable.Connect(), prompts);
        PendingOrder order{.bill = "K1"};
        order.AppendNew({.cpmc = "清炒时蔬", .cpsl = Money("1")}, dm.login);

        OrderSaver saver(dm, order);
        prompts.Expect(lost, Answer::No);
        prompts.Expect("连接已中断，尚不清楚数据是否已经保存！");
        EXPECT_FALSE(saver.Save());
        EXPECT_EQ(order.lines.size(), 1u);
        prompts.Expect(lost);
        EXPECT_TRUE(saver.Save());
        EXPECT_EQ(server->Value("select count(*) from c_bkkdmx"), "1");
        SetProgramFolder("");
    }
}
