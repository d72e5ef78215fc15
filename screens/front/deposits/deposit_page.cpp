#include "screens/front/deposits/deposit_page.h"

#include "ui/forms/option_lists.h"

namespace {

ReportFilters::Description FiltersWith(const QStringList &states)
{
    return {.range = {"寄存日期：", Precision::Day},
            .lists = {{"状态：", {}, NumberedOptions(states)}},
            .search = "查找："};
}

} // namespace

DepositPage::DepositPage(tdm &dm, const QString &title, const QStringList &states, ReportPage::List list)
    : ReportScreen({title, {{.filters = FiltersWith(states), .lists = {std::move(list)}}}}), dm_(dm), deposits_(dm)
{
    AddCommand("存入", "plus", [this] { TakeIn(); });
    AddCommand("取走", "belongings", [this] { TakeOut(); });
    AddCommand("删除", "bin", [this] { Remove(); });
    GetGrid().OnKey(Qt::Key_Delete, [this] { Remove(); });
}

void DepositPage::ShowNew(DepositKind kind, const QString &number, bool printsReceipt)
{
    Query();
    GetGrid().GoTo(number);
    GetGrid().setFocus();
    if (printsReceipt) PrintDepositReceipt(dm_, kind, number);
}
