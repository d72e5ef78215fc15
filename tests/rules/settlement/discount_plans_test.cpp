/*
 * Checks which discount plans are offered at one time of day on one date.
 */
#include "rules/settlement/discount_plans.h"

#include "tests/support/test_database.h"

namespace {
class DiscountPlansTest : public DataModuleTest {};
} // namespace

TEST_F(DiscountPlansTest, OnlyWhatIsValidNowIsOffered)
{
    dm.db.Execute("delete from c_yhfa");
    // Dates count only where yhfa_sfyxq is 1, and then both end days belong: 4 and 5 stay, 6 is
    // over. Plan 7 comes first here but last in the result.
    dm.db.Execute(
        "insert into c_yhfa (yhfa_bh, yhfa_jcsdbh, yhfa_sfyxq, yhfa_yxqks, yhfa_yxqjs, yhfa_sfjy) values"
        " ('7', '*', 0, '', '', 0), ('1', 'noon', 0, '2020-01-01', '2020-01-02', 0), ('2', 'evening', 0, '', '', 0), "
        "('3', '*', 0, '', '', 1), ('4', '*', 1, '2025-03-01', '2025-03-14', 0), ('5', '*', 1, '2025-03-14', "
        "'2025-03-31', 0), ('6', '*', 1, '2025-03-01', '2025-03-13', 0)");
    EXPECT_EQ(TextsOf(DiscountPlans(dm.db).Usable("noon", QDate(2025, 3, 14)), "yhfa_bh").join(' '), "1 4 5 7");
}
