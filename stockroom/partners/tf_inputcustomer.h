#pragma once

#include "stockroom/common/import_dialog.h"

namespace stockroom {

// Adds a partner for each row of a worksheet.
class TF_InputCustomer : public ImportDialog {
public:
    TF_InputCustomer();

private:
    void CheckColumns() const override;
    QStringList Import(const SheetReader &sheet) override;

    ChoiceEdit *name_, *person_, *phone_, *address_, *remark_, *debt_, *kind_;
};

} // namespace stockroom
