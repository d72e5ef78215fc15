/*
 * Enters one printer, on the network or on a serial port, and lets the user try it out before it
 * is saved. The constructor builds the fields and a list of conditions that saving and the test
 * page share; whether the name or address is taken is checked for saving alone. Value() gathers
 * the fields into one record. Ping() and PrintTestPage() hand their slow work to TryOut(), which
 * runs it in a worker thread and brings the outcome back to the thread of the windows.
 */
#include "screens/station/tfprinter_setup_edit.h"

#include "core/worker.h"
#include "devices/printing/tipprint_task_class.h"
#include "ui/forms/boxes.h"
#include "ui/forms/option_lists.h"

#include <QApplication>
#include <QPointer>
#include <QRadioButton>

namespace {

constexpr int usualNetworkPort = 9100, usualBaudRate = 9600, highestPort = 65535;

} // namespace

TFprinter_setup_edit::TFprinter_setup_edit(PrinterList &printers, const Row *row)
    : TillDialog(row ? "修改打印机信息" : "新增打印机", "打印机", "保存(F5)"),
      old_(row ? ListedPrinter::From(*row) : ListedPrinter())
{
    name_ = AddField("打印机名称：", new TextEdit(old_.name, 100));
    onNetwork_ = AddField("接口类型：", new QRadioButton("网络接口打印机"));
    auto *onSerialPort = AddField("", new QRadioButton("串口(COM口)打印机"));
    (old_.kind == ListedPrinter::OnNetwork ? onNetwork_ : onSerialPort)->setChecked(true);
    address_ = AddField("打印机IP：", new TextEdit(old_.address, 25));
    ping_ = AddButtonBeside(address_, "Ping", [this] { Ping(); });
    ping_->setToolTip("测试是否能连接到指定IP");
    port_ = AddField("通讯串口：", new ChoiceEdit(NamedOptions(SerialPortNames()), old_.serialPort));
    number_ = AddField("端口号:", new NumberEdit(old_.portOrBaudRate));
    remark_ = AddField("打印机备注：", new TextEdit(old_.remark));
    OnEnterIn(remark_);
    test_ = AddButton(&Bar(), "打印测试", [this] { PrintTestPage(); });
    Bar().insertWidget(0, test_);
    // Connected after the stored kind has been ticked above, else opening a serial printer or one
    // with its own port would replace the stored number by the usual one. A later switch does
    // replace it: 9100 for the network, 9600 for a serial port.
    connect(onNetwork_, &QRadioButton::toggled, this, [this](bool onNetwork) {
        number_->SetValue(onNetwork ? usualNetworkPort : usualBaudRate);
        ShowKind();
    });
    // The handler above hasn't run yet, so the fields are fitted to the stored kind here.
    ShowKind();

    const auto isNetwork = [this] { return onNetwork_->isChecked(); };
    // Reads the text, since toInt() also reports an empty or overlong entry. The upper limit
    // counts for the network alone: 70000 is refused as a port but accepted as a baud rate.
    const auto isNumber = [this] {
        bool whole = false;
        const int number = number_->text().toInt(&whole);
        return whole && (!onNetwork_->isChecked() || number <= highestPort);
    };
    // A condition about the kind that isn't chosen holds by itself, so a hidden field can't block
    // saving. That is why number_ stands here twice, with a text for each kind.
    conditions_ = {
        {name_, [this] { return !name_->Value().isEmpty(); }, "请填写打印机的名称！"},
        {address_, [=, this] { return !isNetwork() || !address_->Value().isEmpty(); }, "请填写打印机的地址(IP)！"},
        {port_, [=, this] { return isNetwork() || !port_->Value().isEmpty(); }, "请选择串口打印机的通讯串口！"},
        {number_, [=] { return !isNetwork() || isNumber(); }, "端口号设置不正确。请检查！"},
        {number_, [=] { return isNetwork() || isNumber(); }, "串口的波特率设置不正确。请检查！"},
    };
    for (const Condition &one : conditions_) Check(one.field, one.holds, one.text);
    Check(
        name_, [&printers, this] { return !printers.NameTaken(Value()); }, "系统中已经存在该名称的打印机,请检查！");
    Check(
        address_, [=, &printers, this] { return !isNetwork() || !printers.AddressTaken(Value()); },
        "系统中已经存在使用该IP的打印机,请检查！");
    Check(
        port_, [=, &printers, this] { return isNetwork() || !printers.AddressTaken(Value()); },
        "系统中已存在使用该通讯串口的打印机,请检查！");
    SaveTo(printers, [this] { return Value(); });
}

ListedPrinter TFprinter_setup_edit::Value() const
{
    // Address and serial port are both handed over, whichever kind is chosen.
    return {
        .row = old_.row,
        .name = name_->Value(),
        .kind = onNetwork_->isChecked() ? ListedPrinter::OnNetwork : ListedPrinter::OnSerialPort,
        .address = address_->Value(),
        .serialPort = port_->Value(),
        .portOrBaudRate = number_->Value(),
        .remark = remark_->Value(),
    };
}

void TFprinter_setup_edit::ShowKind()
{
    SetShown(address_, onNetwork_->isChecked());
    SetShown(port_, !onNetwork_->isChecked());
    SetCaption(number_, onNetwork_->isChecked() ? "端口号:" : "波特率:");
}

void TFprinter_setup_edit::PrintTestPage()
{
    // Stops at the first condition that fails and puts the cursor in its field. A name or address
    // that is already taken doesn't prevent a test.
    for (const Condition &condition : conditions_) {
        if (condition.holds()) continue;
        ShowMessageBox(condition.text);
        return condition.field->setFocus(Qt::TabFocusReason);
    }
    // Read here, since the attempt runs in another thread, where widgets mustn't be touched.
    const ListedPrinter printer = Value();
    TryOut(test_, [=]() -> QString {
        TIpPrint_task_Class(
            {printer.kind == ListedPrinter::OnNetwork, printer.Address(), printer.portOrBaudRate, printer.remark})
            .PrintTestPage();
        return {};
    });
}

void TFprinter_setup_edit::Ping()
{
    TryOut(ping_, [address = address_->Value()]() -> QString {
        if (!TIpPrint_task_Class::Ping(address)) throw Error("连接指定的IP失败！");
        return "成功连接到指定的IP！";
    });
}

void TFprinter_setup_edit::TryOut(QPushButton *button, std::function<QString()> attempt)
{
    static Worker worker; // closing the dialog doesn't wait for a printer
    button->setEnabled(false);
    // The dialog is held by a QPointer, which becomes null when it is destroyed.
    worker.Do([=, attempt = std::move(attempt), dialog = QPointer<QWidget>(this)](std::stop_token) {
        QString done, problem;
        try {
            done = attempt();
        } catch (const Error &error) {
            problem = error.Text();
        }
        // Widgets belong to the main thread, so the outcome is queued there. qApp receives it
        // because the dialog may be gone by then; button is touched only after that has been ruled
        // out.
        QMetaObject::invokeMethod(qApp, [=] {
            if (!dialog) return;
            button->setEnabled(true);
            // An attempt that returns an empty text, like the test page, ends without a box.
            if (!problem.isEmpty()) ShowMessageBox(problem);
            else if (!done.isEmpty()) ShowSuccessBox(done);
        });
    });
}
