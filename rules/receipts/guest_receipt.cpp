#include "rules/receipts/guest_receipt.h"

#include "core/debug_log.h"
#include "core/error.h"
#include "core/gbk_text.h"
#include "devices/printing/printers.h"
#include "devices/printing/tposprintbmp.h"
#include "rules/receipts/receipt_texts.h"

GuestReceipt::GuestReceipt(const Settings &printer, int width, bool opensDrawer)
    : printer_(printer), width_(width), paper_(printer.Number("one", "printertype"))
{
    paper_.UsualLineSpacing();
    if (opensDrawer) paper_.OpenDrawer();
    AddLogo();

    const int size = printer.Number("one", "titlefontstyle");
    const bool isWide = size == EscPos::Wide || size == EscPos::HighAndWide; // then half as many letters fill a line
    paper_.SetSize(size);
    Line(PadCenter(ReceiptTexts::Read(printer).title, isWide ? width / 2 : width));
    paper_.SetSize(EscPos::Normal);
}

void GuestReceipt::AddLogo()
{
    const QString picture = printer_.Text("one", "imagepath").trimmed();
    if (picture.isEmpty()) return;
    try {
        paper_.Write(TPosPrintBmp(picture).GetPrintData());
    } catch (const Error &error) { // the guest gets his receipt all the same
        DebugLog(error.Text());
    }
}

GuestReceipt &GuestReceipt::Line(const QString &text)
{
    paper_.Line(EscPos::Printable(text));
    return *this;
}

GuestReceipt &GuestReceipt::Fitted(const QString &text) { return Line(FitWidth(text, width_)); }

GuestReceipt &GuestReceipt::Rule(char sign) { return Fitted(QString(56, sign)); }

GuestReceipt &GuestReceipt::Signature()
{
    paper_.Text(FitWidth("贵宾联系人/签字:", width_)).Write("\r\n\n\n");
    return *this;
}

void GuestReceipt::Print(const QString &document, int copies, const QString &emptyLine)
{
    for (const QString &footer : ReceiptTexts::Read(printer_).footers) Line(PadCenter(footer, width_));
    const int emptyLines = printer_.Number("one", "blanknum", 1);
    for (int i = 0; i <= emptyLines && emptyLines >= 0; ++i) paper_.Line(emptyLine);
    if (printer_.Flag("one", "cutpaper")) paper_.Cut();
    for (int i = 0; i < copies; ++i) Printers::Print(printer_.Text("one", "printer").trimmed(), document, paper_.Bytes());
}
