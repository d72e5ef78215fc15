/*
 * Collects lines for an in-house slip as printer bytes, then feeds, cuts if the station's settings
 * want it, and sends them off. Print adds to the same paper, so it comes last.
 */
#include "rules/receipts/plain_slip.h"

#include "core/gbk_text.h"
#include "core/station_settings.h"
#include "rules/receipts/print_slip.h"

PlainSlip &PlainSlip::Line(const QString &text)
{
    paper_.Line(EscPos::Printable(text));
    return *this;
}

PlainSlip &PlainSlip::Fitted(const QString &text)
{
    for (const QString &line : FilledLines(text, width)) Line(line);
    return *this;
}

void PlainSlip::Print(const Settings &printer, const QString &document, const QByteArray &cut)
{
    constexpr int emptyLines = 5;
    // Fed before the cut, so that it falls below the last text.
    for (int i = 0; i < emptyLines; ++i) Line();
    if (PrinterIni::cutsPaper.In(printer)) paper_.Write(cut);
    PrintSlip(PrinterIni::receiptPrinter.In(printer).trimmed(), document, paper_.Bytes());
}
