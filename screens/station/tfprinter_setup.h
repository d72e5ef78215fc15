#pragma once

#include "rules/kitchen/printer_list.h"
#include "ui/forms/tfbaseform.h"
#include "ui/lists/list_page.h"

// The printers that the print monitor reaches itself.
class TFprinter_setup : public TFbaseform {
public:
    explicit TFprinter_setup(Database &db);

private:
    PrinterList printers_;
};
