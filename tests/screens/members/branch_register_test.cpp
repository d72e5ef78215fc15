#include "rules/chain/head_office_link.h"
#include "screens/members/tf_khgl_add.h"
#include "tests/screens/members/register_test.h"
#include "tests/support/served_database.h"

TEST_F(RegisterTest, ABranchAsksBeforeItSavesAloneAndCatchesUpLater)
{
    ServedDatabase office;
    JoinChain(dm.db, office.Link());
    office.Stop();
    Open();
    Do<TF_khgl_add>("增加会员", [&](TF_khgl_add &dialog) {
        Type(dialog, "会员卡号：", "900000");
        Type(dialog, "会员名称：", "王小明");
        for (const Answer answer : {Answer::No, Answer::Yes}) {
            EXPECT_EQ(Of("900000", "m_bh"), "");
            ExpectBox("连接远程服务器失败，是否继续保存？如果继续保存有可能出现数据不同步！", answer);
            Click(dialog, "保存(F5)");
        }
    });
    EXPECT_EQ(Value("select count(*) from c_xtrz where xtrz_lx = '添加会员(分店上传)'"), "0");
    ExpectBox("更新会员信息出错，请检查网络或远程服务器是否正常！");
    Click(*form, "更新会员信息");

    office.Start();
    office.db->Execute("insert into c_hygl (m_bh, m_kh) values ('0200000001', '700000')");
    ExpectBox("更新会员信息完成！");
    Click(*form, "更新会员信息");
    EXPECT_TRUE(Listed().contains("700000"));
    EXPECT_EQ(office.db->Value("select m_mc || m_fdmc from c_hygl where m_kh = '900000'"), "王小明东店");
    DisconnectHeadOffice();
}
