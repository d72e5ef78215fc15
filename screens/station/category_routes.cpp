#include "screens/station/category_routes.h"

#include "core/setting_log.h"
#include "core/system_log.h"
#include "screens/station/tfprint_foodtype.h"
#include "ui/forms/commands.h"
#include "ui/forms/plain_button.h"
#include "ui/forms/shown_fields.h"
#include "ui/lists/grid.h"

#include <QPushButton>
#include <QVBoxLayout>

CategoryRoutes::CategoryRoutes(tdm &dm, TicketKind kind, PrintType type, const PrinterSource &printers)
    : dm_(dm), routes_(dm), kind_(kind), type_(type), printers_(printers)
{
    const Column printer = type == PrintType::Network ? Column{"网络打印机", "printer"}
                                                      : Column{"小票打印机", "xpfldy_xpdyj"};
    LeaveOutOfLog(*this); // they are saved one by one
    list_ = new Grid({
        {"编号", "cpxl_bh"},
        {"小类名称", "cpxl_mc"},
        {"是否打印", "xpfldy_sfdy", CheckBox{}},
        {"打印到总单", "xpfldy_zddy", CheckBox{}},
        {"打印到分单", "xpfldy_fddy", CheckBox{}},
        printer,
        {"打印机品牌", "xpfldy_xpdyjpp"},
        {"所属大类", "cpdl_mc"},
    });
    list_->SetEmptyText("还没有菜品小类。");
    const auto change = [this] { Change(); };
    list_->OnDoubleClick(change);
    list_->OnKey(Qt::Key_Return, change);
    auto *button = PlainButton("修改菜品小类打印设置", change);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->addWidget(list_, 1);
    page->addWidget(button, 0, Qt::AlignLeft);
}

void CategoryRoutes::Load() { list_->SetRows(routes_.Categories(kind_)); }

void CategoryRoutes::Change()
{
    const auto chosen = list_->Current();
    Load(); // another station may have changed it
    const auto category = list_->Current();
    if (!chosen || !category || category->Id() != chosen->Id()) return;
    printers_.known = printers_.ask();
    TFprint_foodtype form(dm_.db, kind_, type_, printers_, *category);
    form.Panel().onListPrinters = [&] {
        onListPrinters();
        Load();
    };
    const ShownFields shown = ReadFields(form);
    RouteSettings::CategoryRoute before = form.Value();
    before.on = category->Flag("xpfldy_sfdy");
    if (form.exec() != QDialog::Accepted) return;
    const auto inWords = [](bool isOn) {
        return isOn ? "是" : "否";
    }; // the form may propose another tick than is stored
    const QString changes = ChangesText({{"对该类型项目进行打印", inWords(before.on), inWords(form.Value().on)}}) +
                            ChangesText(shown, ReadFields(form));
    const SettingLog log("修改菜品小类打印设置", changes.isEmpty() ? QString() : category->Text("cpxl_mc") + changes);
    routes_.SaveCategory(type_, category->Id(), form.Value(), before);
    Load();
}
