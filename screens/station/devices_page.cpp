#include "screens/station/devices_page.h"

#include "core/setting_log.h"
#include "core/station_settings.h"
#include "core/system_log.h"
#include "devices/printing/cash_drawer.h"
#include "screens/station/card_reader_group.h"
#include "screens/station/settings_fields.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/file_choice.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/plain_button.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QPushButton>
#include <QRadioButton>

namespace {

struct DisplaySample {
    const char *caption;
    Lamp lamp;
    const char *amount;
};
constexpr DisplaySample displaySamples[] = {
    {"单价", Lamp::UnitPrice, "166"},
    {"总计", Lamp::Total, "888.66"},
    {"收款", Lamp::Received, "888"},
    {"找零", Lamp::Change, "66"},
};

} // namespace

DevicesPage::DevicesPage(tdm &dm) : dm_(dm)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 0);
    page->setSpacing(14);
    page->addWidget(cardReader_ = new CardReaderGroup);
    page->addWidget(MakeDisplayGroup());
    page->addWidget(MakeCallerGroup());
    page->addWidget(MakeDrawerGroup());
    page->addStretch();
}

QWidget *DevicesPage::MakeDisplayGroup()
{
    auto *group = new QGroupBox("客显设备");
    auto *line = new QHBoxLayout(group);
    line->addWidget(useDisplay_ = new TickEdit("使用客显设备", false));
    AddCaptioned(line, "连接端口：", displayPort_ = new ChoiceEdit(NumberedOptions(SerialPortNames())));
    line->addStretch();
    for (const DisplaySample &sample : displaySamples) {
        QPushButton *button = PlainButton(sample.caption,
                                          [this, sample] { TryDisplay(sample.lamp, Money(sample.amount)); });
        button->setToolTip("测试客显示是否显示正常！");
        line->addWidget(button);
    }
    return group;
}

void DevicesPage::TryDisplay(Lamp lamp, Money amount)
{
    if (!useDisplay_->Value()) {
        ShowMessageBox("尚未启用客显设备，不能进行客显的测试！");
        return useDisplay_->setFocus();
    }
    ShowOnPoleDisplay(displayPort_->currentIndex() + 1, lamp, amount);
}

QWidget *DevicesPage::MakeCallerGroup()
{
    auto *group = new QGroupBox("来电显示设备");
    auto *line = new QHBoxLayout(group);
    line->addWidget(showsCallers_ = new TickEdit("使用电话来电显示设备", false));
    line->addWidget(Remark("(需要安装特定的来电显示硬件)"));
    line->addStretch();
    return group;
}

QWidget *DevicesPage::MakeDrawerGroup()
{
    const QString usualCommand = PrinterIni::drawerCommand.missing;
    auto *group = new QGroupBox("钱箱设置");
    auto *rows = new QGridLayout(group);
    rows->setColumnStretch(1, 1);
    rows->addWidget(drawerByCommand_ = new QRadioButton("使用指令打开钱箱"), 0, 0);
    rows->addWidget(drawerCommand_ = new TextEdit, 0, 1);
    rows->addWidget(PlainButton(usualCommand, [=, this] { drawerCommand_->SetValue(usualCommand); }), 0, 2);
    rows->addWidget(drawerByDriver_ = new QRadioButton("使用钱箱驱动打开"), 1, 0);
    rows->addWidget(drawerDriver_ = new TextEdit, 1, 1);
    rows->addWidget(PlainButton("选择驱动", [this] { ChooseDrawerDriver(); }), 1, 2);
    rows->addWidget(PlainButton("测试钱箱", [this] { TryDrawer(); }), 2, 2);
    return group;
}

void DevicesPage::ChooseDrawerDriver()
{
    const QString file = ChooseFile("选择钱箱驱动", {}, drawerDriver_->Value());
    if (!file.isEmpty()) drawerDriver_->SetValue(file);
}

void DevicesPage::TryDrawer()
{
    const auto way = [](bool byCommand) { return byCommand ? "指令" : "驱动"; };
    const SettingLog log("修改钱箱设置", // it is kept, whatever becomes of the other settings
                         ChangesText({{"打开方式", way(PrinterIni::drawerOpensByCommand.In(dm_.printer)),
                                       way(drawerByCommand_->isChecked())},
                                      {"指令", PrinterIni::drawerCommand.In(dm_.printer), drawerCommand_->Value()},
                                      {"驱动", PrinterIni::drawerDriver.In(dm_.printer), drawerDriver_->Value()}}));
    StoreInFiles([this] { SaveDrawer(); });
    form_.Remember([this] { SaveDrawer(); });
    OpenCashDrawer(dm_);
}

void DevicesPage::Load()
{
    const Settings &file = dm_.printer;
    cardReader_->Load(file);
    showsCallers_->setChecked(PrinterIni::hasCallerId.In(file));
    useDisplay_->setChecked(PrinterIni::hasPoleDisplay.In(file));
    displayPort_->SetValue(QString::number(PrinterIni::poleDisplayPort.In(file)));
    (PrinterIni::drawerOpensByCommand.In(file) ? drawerByCommand_ : drawerByDriver_)->setChecked(true);
    drawerCommand_->SetValue(PrinterIni::drawerCommand.In(file));
    drawerDriver_->SetValue(PrinterIni::drawerDriver.In(file));
}

std::optional<Refusal> DevicesPage::WhyNot() const { return cardReader_->WhyNot(); }

void DevicesPage::Save()
{
    cardReader_->Save(dm_.printer);
    PrinterIni::hasCallerId.Store(dm_.printer, showsCallers_->Value());
    PrinterIni::hasPoleDisplay.Store(dm_.printer, useDisplay_->Value());
    PrinterIni::poleDisplayPort.Store(dm_.printer, std::max(0, displayPort_->currentIndex()));
    SaveDrawer();
}

void DevicesPage::SaveDrawer()
{
    PrinterIni::drawerOpensByCommand.Store(dm_.printer, drawerByCommand_->isChecked());
    PrinterIni::drawerOpensByDriver.Store(dm_.printer, drawerByDriver_->isChecked());
    PrinterIni::drawerCommand.Store(dm_.printer, drawerCommand_->Value());
    PrinterIni::drawerDriver.Store(dm_.printer, drawerDriver_->Value());
}
