#include "devices/printing/cash_drawer.h"

#include "core/tdm.h"
#include "devices/printing/escpos.h"
#include "devices/printing/printers.h"

#include <QProcess>

void OpenCashDrawer(tdm &dm)
{
    if (!dm.printer.Flag("four", "usemoneyboxcommand", true)) {
        const QString driver = dm.printer.Text("four", "moneyboxdriver").trimmed();
        if (driver.isEmpty()) dm.prompts.Say("钱箱驱动没有设置，不能打开！");
        else QProcess::startDetached(driver, {}, ExtractDriverFolder(driver));
        return;
    }
    if (dm.printer.Number("one", "printtype") != 1) return; // there is no receipt printer
    const QString printer = dm.printer.Text("one", "printer").trimmed();
    if (printer.isEmpty()) dm.prompts.Say("钱箱没有设置，不能打开！");
    else Printers::Print(printer, "open_money_box", EscPos().OpenDrawer().Bytes());
}

QString ExtractDriverFolder(const QString &path) { return path.left(1 + std::max(path.lastIndexOf('/'), path.lastIndexOf('\\'))); }
