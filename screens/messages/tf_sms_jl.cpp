#include "screens/messages/tf_sms_jl.h"

#include "devices/sms_gateway.h"
#include "rules/messages/sms_queue.h"
#include "rules/messages/sms_records.h"
#include "ui/forms/boxes.h"

namespace {

// A group sending holds its numbers, and those that failed, on many lines.
Computed InOneLine(const char *field)
{
    return {[field](const Row &row) { return row.Text(field).simplified(); }};
}

ReportScreen::Description History(Database &db, bool atFrontDesk)
{
    const ReportPage::List records{
        .title = "短信发送历史记录",
        .columns =
            {
                {"发送时间", "rq"},
                {"电话号码", "tel", InOneLine("tel")},
                {"发送内容", "nr", InOneLine("nr")},
                {"发送状态", "zt", InOneLine("zt")},
                {"备注", "bz"},
            },
        .rows = [&db](const Asked &asked) { return SmsRecords(db).Search(asked.days, asked.text); },
    };
    const ReportFilters::Description filters{
        .range = {"发送日期：", Precision::Day, atFrontDesk ? DeskRanges() : OfficeRanges()},
        .search = "查询条件：",
        .searchHint = "可以输入电话号码、短信内容查询"};
    return {atFrontDesk ? "短信发送历史记录查询" : "发送记录查询", {{.filters = filters, .lists = {records}}}};
}

} // namespace

TF_SMS_jl::TF_SMS_jl(Database &db, OpenedFrom from) : ReportScreen(History(db, from == FrontDesk))
{
    AddCommand("重新发送", "text-message", [this, &db] {
        const auto record = GetGrid().ForCommand();
        if (!record) return;
        const QString phone = record->Trimmed("tel");
        if (record->Text("zt") == SmsGateway::Sending{SmsResult::Done, {}}.ResultText())
            throw Error("该短信已经发送完成，不需要重新发送！");
        if (phone.contains('\n')) throw Error("这是群发的短信，请在群发短信的窗口中重新发送！");
        SmsQueue(db).Add(phone, record->Text("nr"), record->Text("bz"));
        ShowMessageBox("该短信将重新发送。");
    });
    AddCommand("清除", "bin", [this, &db] {
        if (GetGrid().GetRows().empty() || ShowCautionBox("是否要清除所有短信记录吗？") != BoxAnswer::Confirmed) return;
        SmsRecords(db).Clear();
        Query();
    });
}
