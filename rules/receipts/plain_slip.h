#pragma once

#include "core/settings.h"
#include "devices/printing/escpos.h"

// A slip for the house itself on the receipt printer: always as wide as the narrowest roll, without logo and footers.
class PlainSlip {
public:
    static constexpr int width = 32;

    PlainSlip() { paper_.UsualLineSpacing(); }

    PlainSlip &Line(const QString &text = {});
    PlainSlip &Fitted(const QString &text); // filled to the width, or in several lines

    void Print(const Settings &printer, const QString &document, const QByteArray &cut = EscPos().Cut().Bytes());

private:
    EscPos paper_;
};
