/*
 * Keeps a running count of bill lines per dish. The constructor's background task makes the first
 * pass, and each later call of Counts adds what has a higher id.
 */
#include "rules/catalogue/dish_ranking.h"

#include "core/debug_log.h"

DishRanking::DishRanking(const tdm &dm) : dm_(dm), first_(std::async(std::launch::async, [this] { CountNewLines(); }))
{
}

const std::map<QString, int, CodeOrder> &DishRanking::Counts()
{
    // get() waits and leaves the future invalid, so later calls count in the caller's thread. The
    // two never overlap, hence no lock.
    if (first_.valid()) first_.get();
    else CountNewLines();
    return counts_;
}

void DishRanking::CountNewLines()
{
    try {
        if (!db_) db_ = dm_.SecondConnection();
        const Rows rows = db_->Query(
            "select bkkdmx_cpbh, count(*) as lines, max(id) as last from c_bkkdmx where id > $1 "
            "group by bkkdmx_cpbh",
            lastLine_);
        for (const Row &row : rows) {
            counts_[row.Text("bkkdmx_cpbh")] += row.Int("lines");
            // The next query starts after this id, so no line is counted twice.
            lastLine_ = std::max(lastLine_, row.Id("last"));
        }
    } catch (const Error &error) { // the list is shorter, that is all
        DebugLog("最近消费：" + error.Text());
    }
}
