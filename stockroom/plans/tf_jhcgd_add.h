#pragma once

#include "rules/stock/document_line.h"
#include "ui/forms/edit_dialog.h"

namespace stockroom {

// Names a purchase plan and saves it with these lines.
class TF_jhcgd_add : public EditDialog {
public:
    explicit TF_jhcgd_add(const DocumentLines &lines);
};

} // namespace stockroom
