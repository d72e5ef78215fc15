/*
 * Describes the page for counts in a given state and words the heading for printed ones. The state
 * is captured by value, since the page calls the row function long after CountList has returned.
 */
#pragma once

#include "core/tdm.h"
#include "rules/stock/stocktaking.h"
#include "stockroom/common/columns.h"
#include "stockroom/common/stock_report.h"

namespace stockroom {

// The counts in one state, by day and warehouse.
inline ReportPage::Description CountList(Stocktaking::State state)
{
    return {
        .filters = {.range = Days("盘点时间："), .lists = {WarehouseList("盘点仓库：")}},
        .lists = {{
            .columns = {{"盘点时间", "kcpd_rq"},
                        {"盘点仓库", "ckxx_mc"},
                        {"操作员工", "kcpd_ygmc"},
                        {"操作员", "kcpd_czy"},
                        Summed("商品个数", "zsl", Number{}),
                        {"备注", "kcpd_bz"}},
            .rows =
                [=](const Asked &asked) {
                    // chosen follows the order of .lists above, where the warehouse is the first;
                    // a list put before it would move this index.
                    return Stocktaking(DM().db).Counts(
                        state, {.days = asked.days, .warehouse = asked.chosen[0], .text = asked.text});
                },
        }},
    };
}

// What a count on paper is about.
inline QString CountHeading(const QString &warehouse, const QString &time)
{
    return "盘点仓库：" + warehouse + "　盘点时间：" + time;
}

} // namespace stockroom
