#include "screens/station/card_reader_group.h"

#include "core/secrets.h"
#include "core/station_settings.h"
#include "screens/station/settings_fields.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/password_edit.h"
#include "ui/forms/shown_fields.h"

#include <QGridLayout>

namespace {

TextEdit *KeyField()
{
    auto *field = new PasswordEdit;
    field->setToolTip("写卡时使用的密码：非接触式卡为12位、接触式卡为6位十六进制数");
    return field;
}

} // namespace

CardReaderGroup::CardReaderGroup()
    : QGroupBox("IC卡读卡器"), use_(new TickEdit("使用读卡器", false)),
      kind_(new ChoiceEdit(NumberedOptions({"非接触式", "接触式"}))),
      port_(new ChoiceEdit(NumberedOptions(QStringList("USB端口") + SerialPortNames()))),
      speed_(new ChoiceEdit(NamedOptions({"9600", "19200", "28800", "38400", "57600", "115200"}))), key_(KeyField()),
      keyAgain_(KeyField())
{
    for (ChoiceEdit *list : {port_, speed_}) list->setToolTip("系统的读卡服务会自动找到读卡器，端口和波特率仅供参考");
    port_->setObjectName("readerport");
    LeaveOutOfLog(*keyAgain_);

    auto *rows = new QGridLayout(this);
    rows->setVerticalSpacing(10);
    const auto add = [&](int row, int column, const QString &caption, QWidget *field) {
        auto *label = new QLabel(caption);
        label->setBuddy(field);
        rows->addWidget(label, row, column);
        rows->addWidget(field, row, column + 1);
    };
    rows->addWidget(use_, 0, 0, 1, 2);
    add(1, 0, "IC卡类型：", kind_);
    add(1, 2, "连接端口：", port_);
    add(1, 4, "IC卡读卡器使用的波特率：", speed_);
    add(2, 0, "IC卡密码：", key_);
    add(2, 2, "确认密码：", keyAgain_);
    rows->addWidget(Remark("(各设备端口不可相同。以免导致冲突)"), 2, 4, 1, 2);
    rows->setColumnStretch(1, 1);
    rows->setColumnStretch(3, 1);
}

void CardReaderGroup::Load(const Settings &printer)
{
    use_->setChecked(PrinterIni::hasCardReader.In(printer));
    kind_->SetValue(QString::number(PrinterIni::cardKind.In(printer)));
    port_->SetValue(QString::number(PrinterIni::cardReaderPort.In(printer)));
    speed_->SetValue(PrinterIni::cardReaderSpeed.In(printer).trimmed());
    for (TextEdit *field : {key_, keyAgain_}) field->setText(Reveal(PrinterIni::cardKey.In(printer)));
    shownKey_ = key_->Value();
}

std::optional<Refusal> CardReaderGroup::WhyNot() const
{
    if (key_->Value() == keyAgain_->Value()) return {};
    return Refusal{"IC卡密码两次输入不一致。请确认！", keyAgain_};
}

void CardReaderGroup::Save(Settings &printer) const
{
    PrinterIni::hasCardReader.Store(printer, use_->Value());
    PrinterIni::cardKind.Store(printer, std::max(0, kind_->currentIndex()));
    PrinterIni::cardReaderPort.Store(printer, std::max(0, port_->currentIndex()));
    if (!speed_->Value().isEmpty()) PrinterIni::cardReaderSpeed.Store(printer, speed_->Value());
    const bool isPlain = PrinterIni::cardKey.In(printer) == key_->Value(); // it was typed into the file
    if (isPlain || key_->Value() != shownKey_) PrinterIni::cardKey.Store(printer, Protect(key_->Value()));
}
