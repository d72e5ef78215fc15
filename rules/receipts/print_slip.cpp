#include "rules/receipts/print_slip.h"

#include "core/tdm.h"
#include "devices/printing/printers.h"
#include "rules/front_profile.h"

#include <QCoreApplication>

namespace {

// Called in the printer's thread. Nobody has waited for it, so the operator hears of it wherever he is by now.
void TellNotPrinted(const QString &printer)
{
    if (!qApp) return; // the program is ending
    QMetaObject::invokeMethod(
        qApp,
        [printer] {
            try {
                const QString toDo = printer.isEmpty() ? "在" + ThisFront().printerSetup + "中选择小票打印机"
                                                       : "检查打印机[" + printer + "]";
                DM().prompts.Say("小票没有打印出来。<br>请" + toDo + "，然后重新打印！");
            } catch (const std::logic_error &) { // the data module is gone, and the operator with it
            }
        },
        Qt::QueuedConnection);
}

} // namespace

void PrintSlip(const QString &printer, const QString &document, const QByteArray &bytes, int copies)
{
    for (int copy = 0; copy < copies; ++copy)
        Printers::Print(printer, document, bytes, [=](bool arrived) {
            if (!arrived && copy == 0) TellNotPrinted(printer);
        });
}
