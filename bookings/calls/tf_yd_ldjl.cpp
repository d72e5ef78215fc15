/*
 * Lists the logged calls of a time range, and lets the operator delete, export or print them.
 * Calls() describes the filters, the columns and the query, and ReportScreen builds the page from
 * it. The deleting commands are reached from a button and from the grid's menu, and both ask first
 * and run the query again afterwards.
 */
#include "bookings/calls/tf_yd_ldjl.h"

#include "core/tdm.h"
#include "rules/bookings/caller_log.h"
#include "ui/forms/boxes.h"
#include "ui/forms/popup_menu.h"
#include "ui/lists/export_sheet.h"

#include <QPushButton>

namespace bookings {

namespace {

// The rows are fetched anew for each question, with the range and the search text as they were
// asked. The id is the key by which the grid tells calls apart.
ReportPage::Description Calls()
{
    return {
        .filters = {.range = {"预订时间：", Precision::Minute, OfficeRanges()},
                    .search = "输入查询条件：",
                    .searchHint = "可以输入客户名称、联系电话、餐台号查询"},
        .lists = {{
            .title = "来电记录",
            .columns = {{"来电时间", "ld_rq"}, {"客户姓名", "ld_khmc"}, {"来电电话", "ld_khdh"}},
            .rows = [](const Asked &asked) { return CallerLog(DM().db).List(asked.from, asked.to, asked.text); },
            .key = "id",
        }},
    };
}

} // namespace

TF_yd_ldjl::TF_yd_ldjl() : ReportScreen({"来电记录", {Calls()}})
{
    Ttimegroupbutton &ranges = *Page().Filters().Pickers().quick;
    ranges.keepsTimes = true;
    ranges.setText("更多查询");
    ranges.setToolButtonStyle(Qt::ToolButtonTextBesideIcon);

    // The menu opens below remove_ itself. The function reads that member only when clicked, when
    // it has long been set.
    remove_ = AddCommand("删除记录", "bin",
                         [this] { ShowMenuBelow(*remove_, [this](PopupMenu &menu) { OfferRemoving(menu); }); });
    OfferMenu(GetGrid(), [this](PopupMenu &menu) {
        OfferRemoving(menu);
        menu.Add("导出", [this] { Export(); });
        menu.Add("打印", [this] { Print(); });
    });
}

void TF_yd_ldjl::OfferRemoving(PopupMenu &menu)
{
    menu.Add("删除当前记录", [this] { RemoveCurrent(); });
    menu.Add("删除所有记录", [this] { RemoveAll(); });
}

void TF_yd_ldjl::RemoveCurrent()
{
    const auto call = GetGrid().ForCommand();
    if (!call || ShowCautionBox("是否要删除当前记录吗?") != BoxAnswer::Confirmed) return;
    GetGrid().GoOnAfter([&] {
        CallerLog(DM().db).Remove({*call});
        Query();
    });
}

void TF_yd_ldjl::RemoveAll()
{
    const QString question = "是否要删除当前查询到的所有记录吗?";
    if (GetGrid().GetRows().empty() || ShowCautionBox(question) != BoxAnswer::Confirmed) return;
    if (ShowCautionBox(question, "系统提示") != BoxAnswer::Confirmed) return;
    // What goes is the rows in the grid, not whatever fits the filters by now: a call logged since
    // the last query stays.
    CallerLog(DM().db).Remove(GetGrid().GetRows());
    Query();
}

void TF_yd_ldjl::Export()
{
    ExportSheet([this] { return SheetOf(GetGrid()); }, windowTitle(), "导出完成！");
}

} // namespace bookings
