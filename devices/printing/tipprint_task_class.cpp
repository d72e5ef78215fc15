/*
 * Opens a direct connection to one printer and sends it pictures or a test page, blocking the
 * caller. The constructor sets up either the network client or the serial port and leaves the
 * other pointer empty, so the send methods choose their way by testing `network_`. PrintTestPage
 * goes through PrintPicture and SendLine, which pause after each send. Ping needs no such
 * connection.
 */
#include "devices/printing/tipprint_task_class.h"

#include "core/gbk_text.h"
#include "core/moment_text.h"
#include "devices/printing/escpos.h"
#include "devices/printing/tposprintbmp.h"
#include "devices/serial_port.h"

#include <QFileInfo>
#include <QProcess>
#include <QThread>

TIpPrint_task_Class::TIpPrint_task_Class(const TPrintRecord &printer) : printer_(printer)
{
    if (!printer.onNetwork) {
        serial_ = std::make_unique<DevicePort>(SerialPortPath(printer.address), printer.port);
        return;
    }
    network_ = std::make_unique<TUVCTCPClient>();
    network_->SetRemoteAddr({printer.address, quint16(printer.port)});
    network_->SetBlockMode(TUVCBlockMode::bmBlocking);
    network_->SetActive(true);
}

// A network printer gets a NUL after each text, a serial one a further line feed.
void TIpPrint_task_Class::SendLine(const QByteArray &bytes) const
{
    try {
        if (network_) network_->SendText(bytes);
        else serial_->Write(bytes + '\n');
    } catch (const Error &) {
        // The bytes are turned back from GBK so that the message names the text that failed,
        // without its line feeds.
        throw Error(GbkText(bytes).trimmed() + "发送失败！");
    }
    QThread::msleep(100);
}

void TIpPrint_task_Class::PrintPicture(const QString &fileName) const
{
    if (!QFileInfo(fileName).isFile()) throw Error("文件不存在！");
    const QByteArray picture = TPosPrintBmp(fileName).GetPrintData();
    if (network_) network_->SendBuf(picture);
    else serial_->Write(picture);
    // A serial printer gets half a second more than a network one before anything else is sent.
    QThread::msleep(network_ ? 50 : 550);
}

void TIpPrint_task_Class::PrintTestPage(const QString &picture) const
{
    if (!picture.isEmpty()) {
        PrintPicture(picture);
        QThread::msleep(1000);
    }
    QStringList lines = {"Tavimo餐饮管理--打印机测试", "恭喜！", "如果您看到这个信息，",
                         "说明当前指定的打印机可正常打印！", "下面是当前打印机的相关信息："};
    const QString port = QString::number(printer_.port);
    if (network_)
        lines << "打印机类型：网口打印机"
              << "打印机地址： " + printer_.address << "    端口号： " + port;
    else
        lines << "打印机类型：串口打印机"
              << "  通讯端口： " + printer_.address << "    波特率： " + port;
    if (!printer_.remark.trimmed().isEmpty()) lines << "打印机备注：" + printer_.remark.trimmed();
    lines << "打印时间：" + SecondText() << "至此，打印测试顺利结束！";

    for (const QString &line : std::as_const(lines)) SendLine(GbkBytes(line) + '\n');
    // Feeds the paper on before the cut. With SendLine's pause this takes at least 1.1 seconds.
    for (int i = 0; i < 11; ++i) SendLine("\n");
    SendLine(EscPos().Cut().Bytes());
}

bool TIpPrint_task_Class::Ping(const QString &address)
{
    // "--" ends the options, so an address that begins with "-" isn't read as one. One packet may
    // wait 2 seconds for its answer and the whole process 5; a ping that can't be started counts
    // as no answer.
    QProcess ping;
    ping.start("ping", {"-c", "1", "-W", "2", "--", address});
    return ping.waitForFinished(5000) && ping.exitStatus() == QProcess::NormalExit && ping.exitCode() == 0;
}
