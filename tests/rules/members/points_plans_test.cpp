/*
 * Checks how an amount becomes points, first with plans built in place and then with plans read
 * from the database. Steps are rounded to a whole number before they are multiplied. 149.9999 at 3
 * points for 100 is 1.499999 steps, so 1 step and 3 points.
 */
#include "rules/members/points_plans.h"

#include "tests/support/test_database.h"

TEST(PointsPlan, CountsWholeStepsHalvesToEven)
{
    struct Case {
        int way;
        const char *step, *points, *amount, *earned;
    };
    for (const Case &c : {
             Case{PointsPlan::ByAmount, "100", "1", "250", "2"},
             Case{PointsPlan::ByAmount, "100", "1", "350", "4"},
             Case{PointsPlan::ByAmount, "100", "1", "250.0001", "3"},
             Case{PointsPlan::ByAmount, "100", "3", "149.9999", "3"},
             Case{PointsPlan::ByAmount, "0.3", "1", "0.45", "2"},
             Case{PointsPlan::ByPrice, "0", "1", "350", "0"},
             Case{PointsPlan::ByVisit, "0", "5", "0", "5"},
         })
        EXPECT_EQ((PointsPlan{c.way, Money(c.step), Quantity(c.points)}.PointsFor(Money(c.amount))), Quantity(c.earned))
            << c.amount;
}

class PointsPlansTest : public DataModuleTest {};

TEST_F(PointsPlansTest, OnlyAPlanInUseEarns)
{
    dm.db.Execute("insert into c_hyjffa (hyjffa_bh, hyjffa_jffs, hyjffa_jf) values ('P', 2, 5)");
    PointsPlans plans(dm.db);
    EXPECT_EQ(plans.InUse("P").PointsFor(Money("1")), Quantity("5"));
    dm.db.Execute(
        "insert into c_hyjffamx (hyjffamx_jffabh, hyjffamx_lx, hyjffamx_bh) values ('P', 0, '08'), ('P', 1, 'Q1')");
    // 08 counts as the second argument but not as the first, and q1 does not count there although
    // the plan has a line Q1 of type 1. The plan itself is found as p.
    const PointsPlan plan = plans.InUse("p");
    EXPECT_TRUE(plan.Counts("07", "08") && !plan.Counts("08", "x") && !plan.Counts("07", "q1"));
    dm.db.Execute("update c_hyjffa set hyjffa_zt = 0");
    EXPECT_EQ(plans.InUse("P").PointsFor(Money("100")), Quantity{});
}
