/*
 * Sends documents to printers in the background. Print puts each document into the queue of its
 * printer, where a worker passes it to Deliver, which picks the way by the form of the printer's
 * name: network, CUPS, folder or device. Every name has its own worker, so a printer that hangs
 * doesn't hold up the others. An Error goes to the debug log, and the callback gets false.
 */
#include "devices/printing/printers.h"

#include "core/debug_log.h"
#include "core/settings.h"
#include "core/tcp_client.h"
#include "core/worker.h"
#include "devices/device_port.h"
#include "devices/printing/cups_service.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QTemporaryFile>
#include <QUrl>

#include <map>

namespace {

// A file gets its name once it is complete, and never that of another.
void PrintIntoFolder(const QDir &folder, const QString &document, const QByteArray &bytes)
{
    QTemporaryFile file(folder.filePath(".printing-XXXXXX"));
    if (!file.open() || file.write(bytes) != bytes.size() || !file.flush()) throw Error(file.errorString());
    // With two such files there, the first try is number 3; if that is taken, 4, and so on. The
    // renaming doesn't overwrite, and when it fails for another reason the loop ends and the check
    // below throws.
    qsizetype number = folder.entryList({document + "-*.bin"}).size();
    QString name;
    do name = folder.filePath(QString("%1-%2.bin").arg(document).arg(++number));
    while (!file.rename(name) && QFile::exists(name));
    if (file.fileName() != name) throw Error(file.errorString());
    file.setAutoRemove(false);
}

void PrintOverNetwork(const QUrl &address, const QByteArray &bytes)
{
    constexpr int usualPort = 9100;
    TUVCTCPClient printer;
    printer.SetRemoteAddr({address.host(), quint16(address.port(usualPort))});
    printer.SetActive(true);
    printer.SendBuf(bytes);
    printer.WaitUntilTaken();
}

void Deliver(const QString &printer, const QString &document, const QByteArray &bytes, std::stop_token end)
{
    if (printer.isEmpty()) throw Error("没有指定打印机。");
    // Must come before the test for '/', which such an address also contains.
    if (printer.startsWith("socket://")) return PrintOverNetwork(QUrl(printer), bytes);
    if (!printer.contains('/')) return PrintThroughCups(printer, document, bytes, end);

    const QString path = QDir(ProgramFolder()).absoluteFilePath(printer);
    // A path ending in '/' means a folder, made if need be; without it, only a folder that exists
    // counts as one, and anything else is opened as a device.
    if (path.endsWith('/')) QDir().mkpath(path);
    if (QFileInfo(path).isDir()) PrintIntoFolder(path, document, bytes);
    else DevicePort(path).Write(bytes);
}

struct Queues {
    std::mutex guard;
    std::map<QString, std::unique_ptr<Worker>> byPrinter;
};
Queues &AllQueues()
{
    static Queues queues;
    return queues;
}

} // namespace

QStringList Printers::Names() { return CupsPrinters(); }

void Printers::Print(const QString &printer, const QString &document, const QByteArray &bytes,
                     std::function<void(bool)> after)
{
    Queues &queues = AllQueues();
    const std::lock_guard lock(queues.guard);
    auto &queue = queues.byPrinter[printer];
    if (!queue) queue = std::make_unique<Worker>();
    // The job may run after Print has returned, so it holds copies of what it needs.
    queue->Do([=](std::stop_token end) {
        bool arrived = false;
        try {
            Deliver(printer, document, bytes, end);
            arrived = true;
        } catch (const Error &error) {
            DebugLog("打印机[" + printer + "]无法打印：" + error.Text());
        }
        if (after) after(arrived);
    });
}

bool Printers::WaitUntilIdle(int milliseconds)
{
    Queues &queues = AllQueues();
    const QDeadlineTimer limit(milliseconds);
    const std::lock_guard lock(queues.guard);
    bool idle = true;
    // The limit is shared: if the first queue takes 2 of 3 seconds, the others have 1 left. The
    // guard is held meanwhile, so Print has to wait too.
    for (const auto &[name, queue] : queues.byPrinter) idle &= queue->WaitUntilIdle(int(limit.remainingTime()));
    return idle;
}
