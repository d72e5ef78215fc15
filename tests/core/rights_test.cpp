/*
 * Checks the list of rights for each module and how an operator's stored string is read against
 * it. A right is known by its place, counted from 1, so the lists must keep both length and order.
 * CheckRight adds a message to the refusal.
 */
#include "core/rights.h"

#include "tests/support/test_database.h"

namespace {

QStringList Leaves(Module module)
{
    QStringList leaves;
    for (const RightsGroup &group : RightsOf(module)) leaves << group.leaves;
    return leaves;
}

// The stored strings go by these places: one leaf too many and everybody's rights shift.
TEST(Rights, KeepTheirPlaces)
{
    struct Case {
        Module module;
        int count, position;
        const char *leaf;
    };
    for (const Case &c : {Case{Module::Management, 20, 9, "仓库设置"}, Case{Module::FrontDesk, 74, 69, "寄存管理"},
                          Case{Module::FrontDesk, 74, 28, "免单"}, Case{Module::Members, 36, 31, "会员类型设置"},
                          Case{Module::Bookings, 18, 16, "房态浏览"}, Case{Module::Stock, 20, 15, "仓库设置"}}) {
        const QStringList leaves = Leaves(c.module);
        EXPECT_EQ(leaves.size(), c.count) << c.leaf;
        // Places count from 1 and the list from 0.
        EXPECT_EQ(leaves.value(c.position - 1), c.leaf);
    }
}

class OperatorsRightsTest : public DataModuleTest {};

TEST_F(OperatorsRightsTest, AreGrantedByTheirPlaceInTheString)
{
    dm.login.OperatorRightsGroup = "0002";
    // Places 2 and 4 are granted. Place 0, and places behind the end of the string, count as not
    // granted.
    dm.login.RightsCyqt = "0101";
    dm.login.RightsGlsz = "";
    for (const int position : {0, 1, 3, 5, 300}) EXPECT_FALSE(ishaveright(Module::FrontDesk, position)) << position;
    EXPECT_TRUE(ishaveright(Module::FrontDesk, 2));
    EXPECT_FALSE(ishaveright(Module::Management, 2));
    EXPECT_FALSE(ishaveright(Module::Members, 2));

    // This group needs no string: even place 300 is granted.
    dm.login.OperatorRightsGroup = superGroup;
    EXPECT_TRUE(ishaveright(Module::FrontDesk, 300));

    dm.login.OperatorRightsGroup = "0002";
    // The expected message has to be announced before the call that shows it.
    prompts.Expect("当前操作员不具备[物品寄存]的操作权限！");
    EXPECT_FALSE(CheckRight({Module::FrontDesk, 69, "物品寄存"}));
}

} // namespace
