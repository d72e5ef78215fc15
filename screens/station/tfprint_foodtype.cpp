/*
 * Edits the print route of one category in a RoutePanel, together with a tick for whether it
 * prints. The constructor fills both from the category's row, Confirm checks them before
 * accepting, and the caller takes the result from Value(); nothing is stored here.
 */
#include "screens/station/tfprint_foodtype.h"

#include "ui/forms/boxes.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/shown_fields.h"

#include <QVBoxLayout>

TFprint_foodtype::TFprint_foodtype(Database &db, TicketKind kind, PrintType type, const PrinterSource &printers,
                                   const Row &category)
    : TFbaseform("设置菜品小类打印方式"), kind_(kind), panel_(new RoutePanel(db, kind, type, printers))
{
    const TicketRoute route = TicketRoute::FromCategory(category, type == PrintType::Network);
    // With its first printer it prints, unless somebody takes the tick away.
    on_ = new TickEdit("对该类型项目进行打印", category.Flag("xpfldy_sfdy") || route.printer.name.isEmpty());
    LeaveOutOfLog(*on_); // whoever saves compares it with what is stored
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    page->addWidget(new ShownText(category.Text("cpxl_mc"), "title"));
    page->addWidget(on_);
    page->addWidget(panel_);
    QHBoxLayout *bar = AddButtonRow(page);
    AddMainButton(bar, "确定(F5)", [this] { Confirm(); });
    AddCancelButton(bar, "退出(Esc)");

    panel_->SetRoute(route);
    // Follows SetRoute, so that a category without a stored brand starts with the brand cleared.
    if (category.Text("xpfldy_xpdyjpp").isEmpty()) panel_->ClearBrand();
}

void TFprint_foodtype::Confirm()
{
    const QString paper = kind_ == TicketKind::Kitchen ? "后厨单" : "划菜单";
    // The checks stop at the first refusal. Printer and brand are asked for even with the tick
    // off: with no printer chosen, the second text then points to the category's own settings.
    auto refusal = panel_->MissingPrinter(
        on_->Value() ? "请选择要使用的小票打印机，然后进行保存！"
                     : "这类菜品不需要出单时，请在“菜品小类设置”中修改它，勾选“本类菜品不在" + paper + "上打印”。");
    if (!refusal) refusal = panel_->MissingBrand("请选择小票打印机对应的品牌，然后进行保存！");
    if (!refusal) refusal = panel_->BadNumber();
    // A ticket without content matters only when the category is to print.
    if (!refusal && on_->Value())
        refusal = panel_->PrintsNothing("这类菜品不需要出单时，请取消勾选“对该类型项目进行打印”。");
    if (!refusal) return accept();
    ShowMessageBox(refusal->text);
    refusal->field->setFocus(Qt::TabFocusReason);
}

RouteSettings::CategoryRoute TFprint_foodtype::Value() const { return {on_->Value(), panel_->Route()}; }
