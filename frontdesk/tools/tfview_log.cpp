/*
 * Lists the system log by days, operator and text, opens single entries in full and clears the log
 * for a period. LogPage describes the filters and columns and supplies the query; the window adds
 * the commands and calls Query once everything is connected. Both the page and the window keep the
 * data module by reference, so it must outlive them.
 */
#include "frontdesk/tools/tfview_log.h"

#include "core/presence.h"
#include "frontdesk/tools/log_record.h"
#include "rules/office/log_book.h"
#include "rules/staff/login.h"
#include "ui/forms/popup_menu.h"

#include <QTableView>

namespace {

// The operator's name serves as both value and caption of the choice, so Find receives a name and
// not a number. It is chosen[0] because the page has a single choice list.
ReportPage::Description LogPage(tdm &dm)
{
    return {
        .filters = {.range = {"时间段：", Precision::Day},
                    .lists = {{"操作员：", "所有操作员",
                               OptionsOf(Login(dm, frontDeskModule).Operators(), "czy_mc", "czy_mc")}},
                    .search = "输入日志内容查询："},
        .lists = {{
            .title = "系统日志",
            .columns = {{"记录时间", "xtrz_rq"},
                        {"日志类型", "xtrz_lx"},
                        {"日志内容", "xtrz_nr"},
                        {"操作员", "xtrz_czy"},
                        {"营业点名称", "xtrz_yyzdmc"},
                        {"软件名称", "xtrz_rjmc"},
                        {"功能模块名称", "xtrz_mkmc"},
                        {"计算机名称", "xtrz_jsjmc"}},
            .rows = [&dm](const Asked &asked) { return LogBook(dm).Find(asked.days, asked.chosen[0], asked.text); },
        }},
    };
}

} // namespace

tfview_log::tfview_log(tdm &dm) : ReportScreen({"查看系统日志", {LogPage(dm)}}), dm_(dm)
{
    IgnorePageUp();
    AddCommand("清除日志", "bin", [this] { Clear(); });
    GetGrid().setToolTip("双击日志记录，可查看详细内容！");
    GetGrid().OnDoubleClick([this] { ShowRecord(); });
    OfferMenu(GetGrid().View(), [this](PopupMenu &menu) {
        // Details need a current row, whereas clearing works on a period and is offered even when
        // no row is chosen.
        menu.Add(
            "查看详细内容", [this] { ShowRecord(); }, GetGrid().Current().has_value());
        menu.Add("清除日志", [this] { Clear(); });
    });
    Query();
}

void tfview_log::ShowRecord()
{
    if (const auto row = GetGrid().ForCommand()) LogRecord(*row).exec();
}

void tfview_log::Clear()
{
    // Passes on only the days: the operator and the search text don't narrow what is cleared, even
    // though they narrow the list. The list is read again only if Clear reports true.
    if (LogBook(dm_).Clear(Page().Filters().Question().days)) Query();
}

void ShowSystemLog() { tfview_log(DM()).exec(); }
