#include "devices/printing/cash_drawer.h"

#include "core/station_settings.h"
#include "core/tdm.h"
#include "devices/printing/escpos.h"
#include "devices/printing/printers.h"

#include <QProcess>

void OpenCashDrawer(tdm &dm)
{
    if (!PrinterIni::drawerOpensByCommand.In(dm.printer)) {
        const QString driver = PrinterIni::drawerDriver.In(dm.printer).trimmed();
        if (driver.isEmpty()) dm.prompts.Say("钱箱驱动没有设置，不能打开！");
        else QProcess::startDetached(driver, {}, ExtractDriverFolder(driver));
        return;
    }
    if (PrinterIni::receiptWay.In(dm.printer) != ReceiptWay::Text) return; // there is no receipt printer
    const QString printer = PrinterIni::receiptPrinter.In(dm.printer).trimmed();
    if (printer.isEmpty()) dm.prompts.Say("钱箱没有设置，不能打开！");
    else Printers::Print(printer, "open_money_box", EscPos().OpenDrawer().Bytes());
}

QString ExtractDriverFolder(const QString &path)
{
    return path.left(1 + std::max(path.lastIndexOf('/'), path.lastIndexOf('\\')));
}
