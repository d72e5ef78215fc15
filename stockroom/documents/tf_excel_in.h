#pragma once

#include "stockroom/common/import_dialog.h"
#include "stockroom/common/line_grid.h"

namespace stockroom {

// Appends the rows of a worksheet to the lines of a document.
class TF_Excel_IN : public ImportDialog {
public:
    explicit TF_Excel_IN(LineGrid &target);

private:
    void CheckColumns() const override;
    QStringList Import(const SheetReader &sheet) override;

    LineGrid &TargetLines;
    ChoiceEdit *code_, *price_, *quantity_;
};

} // namespace stockroom
