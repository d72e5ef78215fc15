/*
 * Lists reminders for a range of days and a search text, and adds, changes or deletes them. The
 * commands, the context menu and the double click lead to the same few methods, which change the
 * data through reminders_ and then call Query to fill the list again. The list has its own query,
 * which makes a Reminders object for each search.
 */
#include "frontdesk/tools/tfremindmanage.h"

#include "core/clock.h"
#include "core/tdm.h"
#include "frontdesk/tools/tfremind_add.h"
#include "ui/forms/boxes.h"
#include "ui/forms/popup_menu.h"

#include <QTableView>

namespace {

ReportPage::Description ReminderPage(Database &db)
{
    return {
        .filters = {.range = {"添加时间："}, .search = "内容、对象或方式："},
        .lists = {{
            .title = "信息提醒记录",
            .columns = {{"提醒时间", "tx_txsj"},
                        {"提醒方式", "txfs"},
                        {"提醒对象", "txdx"},
                        {"提醒内容", "tx_txnr"},
                        {"添加人", "tx_czy"}},
            .rows = [&db](const Asked &asked) { return Reminders(db).Find(asked.days, asked.text); },
            .key = "id",
        }},
    };
}

} // namespace

TFremindmanage::TFremindmanage(Database &db) : ReportScreen({"信息提醒管理", {ReminderPage(db)}}), reminders_(db)
{
    AddCommand("新增", "plus", [this] { Edit(nullptr); });
    AddCommand("修改", "pencil", [this] { EditCurrent(); });
    AddCommand("删除", "bin", [this] { RemoveCurrent(); });
    GetGrid().OnDoubleClick([this] { EditCurrent(); });
    OfferMenu(GetGrid().View(), [this](PopupMenu &menu) {
        // Worked out inside the menu's callback, so it reflects the rows that the grid holds at
        // that time. Adding needs no row and stays available on an empty list.
        const bool hasRows = !GetGrid().GetRows().empty();
        menu.Add("新增提醒", [this] { Edit(nullptr); });
        menu.Add(
            "修改提醒", [this] { EditCurrent(); }, hasRows);
        menu.Add(
            "删除提醒", [this] { RemoveCurrent(); }, hasRows);
        menu.Add(
            "删除查询到的提醒", [this] { Remove(GetGrid().GetRows(), "确定要删除查询到的提醒信息吗？"); }, hasRows);
    });
    // Set before the first Query, so that the search field also gets the focus after the opening
    // search.
    Page().onAnswered = [this] { Page().Filters().Text().setFocus(Qt::TabFocusReason); };
    Query();
}

void TFremindmanage::Edit(const Row *row)
{
    const auto id = TFremind_add(reminders_, row).Run();
    // No id means that nothing was saved, so the filters and the list stay as they are.
    if (!id) return;
    const DateRange days = Page().Filters().Question().days;
    const QDate today = Today(); // it counts as today's now, and must not vanish from the list
    // Only widens the range: 1 to 5 March becomes 1 to 10 March when today is the 10th, and a
    // range that includes today is unchanged. The query must follow before GoTo can find the new
    // row.
    SetDays({std::min(days.first, today), std::max(days.last, today)});
    Query();
    GetGrid().GoTo(*id);
}

void TFremindmanage::EditCurrent()
{
    if (const auto row = GetGrid().ForCommand()) Edit(&*row);
}

void TFremindmanage::RemoveCurrent()
{
    if (const auto row = GetGrid().ForCommand()) Remove({*row}, "确定要删除该提醒信息吗？");
}

// Takes the rows by value, so the set to delete stays the same while Query refills the grid. Any
// answer but a confirmation leaves everything as it was.
void TFremindmanage::Remove(Rows rows, const QString &question)
{
    if (ShowCautionBox(question) != BoxAnswer::Confirmed) return;
    // The deletion and the new query run together inside the grid's call. The lambda refers to the
    // local rows, so it has to run before this method returns.
    GetGrid().GoOnAfter([&] {
        reminders_.Remove(rows);
        Query();
    });
}

void ShowReminderManage() { TFremindmanage(DM().db).exec(); }
