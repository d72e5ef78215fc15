#include "chipwriter/reader_panel.h"

#include "core/error.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/forms/plain_button.h"

#include <QComboBox>
#include <QHBoxLayout>

namespace {

QComboBox *AddList(QHBoxLayout *line, const QString &caption, const QString &name, const QStringList &entries)
{
    auto *list = new QComboBox;
    list->setObjectName(name);
    list->addItems(entries);
    AddCaptioned(line, caption, list);
    line->addSpacing(14);
    return list;
}

QStringList PortsFor(CardKind kind)
{
    QStringList ports;
    if (kind == CardKind::Contactless) ports += "USB端口";
    for (int number = 1; number <= 12; ++number) ports += "串口" + QString::number(number);
    return ports;
}

} // namespace

ReaderPanel::ReaderPanel(Say say) : QGroupBox("读写器"), say_(std::move(say))
{
    auto *line = new QHBoxLayout(this);
    line->setSpacing(8);
    kind_ = AddList(line, "读写器类型：", "cbb1", {"非接触式读写器", "接触式读写器"});
    port_ = AddList(line, "端口：", "ComboBox1", PortsFor(CardKind::Contactless));
    speed_ = AddList(line, "波特率：", "ComboBox2", {"9600", "19200", "28800", "38400", "57600", "115200"});
    for (QComboBox *list : {port_, speed_}) list->setToolTip("系统的读卡服务会自动找到读写器，端口和波特率仅供参考");
    connect_ = PlainButton("连接读卡器", [this] { Connect(); });
    connect_->setObjectName("Button1");
    line->addStretch();
    line->addWidget(connect_);

    QObject::connect(kind_, &QComboBox::activated, this, [this] { ShowKind(); });
}

CardKind ReaderPanel::ChosenKind() const { return static_cast<CardKind>(kind_->currentIndex()); }

void ReaderPanel::Connect()
{
    reader_.reset();
    try {
        reader_ = OpenCardReader(ChosenKind());
    } catch (const Error &error) {
        return ShowMessageBox("读写器连接失败！<br>" + error.Text(), "提示信息");
    }
    say_("读写器连接成功");
    reader_->Beep(CardReader::LongBeep);
}

CardReader *ReaderPanel::ReaderOrRefuse() const
{
    if (!reader_) ShowMessageBox("请先连接读卡器！");
    return reader_.get();
}

QList<QWidget *> ReaderPanel::Fields() const { return {kind_, port_, speed_, connect_}; }

void ReaderPanel::ShowKind()
{
    port_->clear();
    port_->addItems(PortsFor(ChosenKind()));
    port_->setCurrentText("串口1");
    if (kindChosen_) kindChosen_(ChosenKind());
}
