/*
 * Builds a guest's receipt as printer bytes. The constructor puts the drawer command, the logo and
 * the title on the paper, the calls that follow add lines at normal size, and Print closes with
 * footers, feed and cut before it hands the bytes to PrintSlip. Everything goes onto the one
 * EscPos in order, so Print is the last call.
 */
#include "rules/receipts/guest_receipt.h"

#include "core/debug_log.h"
#include "core/error.h"
#include "core/gbk_text.h"
#include "core/station_settings.h"
#include "core/tdm.h"
#include "devices/printing/tposprintbmp.h"
#include "rules/receipt_texts.h"
#include "rules/receipts/print_slip.h"
#include "rules/receipts/receipt_style.h"

// The settings are kept by reference and read again in Print, so they must outlive the receipt.
GuestReceipt::GuestReceipt(const Settings &printer, int width, bool opensDrawer)
    : printer_(printer), width_(width), paper_(PrinterIni::receiptPrinterBrand.In(printer))
{
    paper_.UsualLineSpacing();
    if (opensDrawer) paper_.OpenDrawer();
    AddLogo();

    const int size = PrinterIni::titleSize.In(printer);
    paper_.SetSize(size);
    Line(Centred(ReceiptTexts::ToPrint(printer).title, size));
    // Without this, all that follows would come out in the title's size.
    paper_.SetSize(EscPos::Normal);
}

// What is printed twice as wide fills the line twice as fast.
QString GuestReceipt::Centred(const QString &title, int size) const
{
    if (size != EscPos::Wide && size != EscPos::HighAndWide) return PadCenter(title, width_);
    if (!paper_.WidensOnlyChinese()) return PadCenter(title, width_ / 2);
    // A Chinese character is one QChar but two GBK bytes, so the difference counts them. Each one
    // widened takes two extra columns: at width 32, four of them are centred within 24, which
    // gives 8 spaces, 16 columns of title and 8 left over.
    const auto chineseCharacters = int(GbkBytes(title).size() - title.size());
    return PadCenter(title, width_ - 2 * chineseCharacters);
}

GuestReceipt GuestReceipt::AsWideAsBills(tdm &dm)
{
    const auto style = ReceiptStyle::Find(dm.db, PrinterIni::receiptStyle.In(dm.printer));
    return {dm.printer, style ? style->width : 0};
}

void GuestReceipt::AddLogo()
{
    const QString picture = PrinterIni::logo.In(printer_).trimmed();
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

GuestReceipt &GuestReceipt::Fitted(const QString &text)
{
    for (const QString &line : FilledLines(text, width_)) Line(line);
    return *this;
}

GuestReceipt &GuestReceipt::Rule(char sign) { return Line(FitWidth(QString(ReceiptStyle::longestRule, sign), width_)); }

GuestReceipt &GuestReceipt::Signature()
{
    paper_.Text(FitWidth("贵宾联系人/签字:", width_)).Write("\r\n\n\n");
    return *this;
}

void GuestReceipt::Print(const QString &document, int copies, const QString &emptyLine)
{
    for (const QString &footer : ReceiptTexts::ToPrint(printer_).footers) Line(PadCenter(footer, width_));
    const int emptyLines = PrinterIni::emptyLines.In(printer_);
    // The count includes its end: a setting of 3 feeds four lines, 0 still feeds one, and a
    // negative one feeds none.
    for (int i = 0; i <= emptyLines && emptyLines >= 0; ++i) paper_.Line(emptyLine);
    if (PrinterIni::cutsPaper.In(printer_)) paper_.Cut();
    PrintSlip(PrinterIni::receiptPrinter.In(printer_).trimmed(), document, paper_.Bytes(), copies);
}
