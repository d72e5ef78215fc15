/*
 * Lists the changes of members' points over a range of days and adds two commands that open the
 * points dialog. The description holds the filters, the columns and the function that fetches the
 * rows, and the base class is built from it.
 */
#include "memberhall/points_list.h"

#include "core/tdm.h"
#include "memberhall/points_dialog.h"
#include "rules/members/member_points.h"

namespace memberhall {

namespace {

ReportPage::Description Movements()
{
    return {
        .filters = {.range = {"变更日期：", Precision::Day, OfficeRanges()},
                    .search = "查找会员：",
                    .searchHint = "卡号、姓名或简码"},
        .lists = {{
            .title = "积分变更记录",
            .columns = {{"会员卡号", "m_kh"},
                        {"会员姓名", "m_mc"},
                        {"会员类型", "hyjb_mc"},
                        {"积分增加", "hyjfjl_jfzj", Shortest{}, Footer::Sum},
                        {"积分减少", "hyjfjl_jfjs", Shortest{}, Footer::Sum},
                        {"当前积分", "hyjfjl_dqjf", Shortest{}},
                        {"变更时间", "hyjfjl_rq"},
                        {"操作员", "hyjfjl_czy"},
                        {"备注", "hyjfjl_bz"}},
            .rows =
                [](const Asked &asked) {
                    // Runs with the filters as they were asked, so nothing about days or search
                    // text is kept here.
                    return MemberPoints(DM().db, membersOfMemberhall).List(asked.from, asked.to, asked.text);
                },
        }},
    };
}

} // namespace

PointsList::PointsList()
    : MemberReport("会员积分管理", Movements(), {Module::Members, 17, "导出积分变更记录"},
                   {Module::Members, 18, "打印积分变更记录"})
{
    // Both commands keep a copy of this function, so it may outlive the constructor. The list is
    // queried again only if the dialog reports a result.
    const auto adjust = [this](PointsDialog::Way way) {
        if (PointsDialog(way).Run()) Query();
    };
    AddGuarded({Module::Members, 15, "积分增加"}, "plus", [adjust] { adjust(PointsDialog::Give); });
    AddGuarded({Module::Members, 16, "积分减少"}, "minus", [adjust] { adjust(PointsDialog::Take); });
}

} // namespace memberhall
