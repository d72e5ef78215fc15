#pragma once

#include "core/tdm.h"
#include "devices/printing/escpos.h"

// A receipt that guests take with them. Logo, title, footers and paper are those of printer.ini [one].
class GuestReceipt {
public:
    GuestReceipt(const Settings &printer, int width, bool opensDrawer = false);
    static GuestReceipt AsWideAsBills(tdm &dm); // by their style

    GuestReceipt &Line(const QString &text);
    GuestReceipt &Fitted(const QString &text); // filled to the width, or in several lines
    GuestReceipt &Rule(char sign);
    GuestReceipt &Signature();

    void Print(const QString &document, int copies = 1, const QString &emptyLine = {});

private:
    QString Centred(const QString &title, int size) const;
    void AddLogo();

    const Settings &printer_;
    int width_;
    EscPos paper_;
};
