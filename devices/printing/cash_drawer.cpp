/*
 * Opens the drawer either by starting a driver program or by queueing a command for the receipt
 * printer, and waits for neither.
 */
#include "devices/printing/cash_drawer.h"

#include "core/station_settings.h"
#include "core/system_log.h"
#include "core/tdm.h"
#include "devices/printing/escpos.h"
#include "devices/printing/printers.h"

#include <QProcess>

void OpenCashDrawer(tdm &dm)
{
    const bool hasDriver = !PrinterIni::drawerOpensByCommand.In(dm.printer);
    if (!hasDriver && PrinterIni::receiptWay.In(dm.printer) != ReceiptWay::Text) return; // there is no receipt printer
    const QString opener = (hasDriver ? PrinterIni::drawerDriver : PrinterIni::receiptPrinter).In(dm.printer).trimmed();
    if (opener.isEmpty())
        return dm.prompts.Say(hasDriver ? "钱箱驱动没有设置，不能打开！" : "钱箱没有设置，不能打开！");
    // Written before the attempt, so the entry doesn't prove that the drawer opened.
    WriteSystemLog("打开钱箱", "手动打开钱箱", frontDeskLogModule);
    if (hasDriver) QProcess::startDetached(opener, {}, ExtractDriverFolder(opener));
    else Printers::Print(opener, "open_money_box", EscPos().OpenDrawer().Bytes());
}

QString ExtractDriverFolder(const QString &path)
{
    // Without a slash both searches give -1 and the result is empty; "drivers/open" gives
    // "drivers/".
    return path.left(1 + std::max(path.lastIndexOf('/'), path.lastIndexOf('\\')));
}
