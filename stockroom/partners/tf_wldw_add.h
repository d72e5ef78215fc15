#pragma once

#include "rules/stock/partners.h"
#include "ui/forms/edit_dialog.h"

namespace stockroom {

// One supplier or customer.
class TF_wldw_add : public EditDialog {
public:
    explicit TF_wldw_add(const Partner &old); // without an id: a new one

protected:
    void showEvent(QShowEvent *event) override;

private:
    TextEdit *name_;
};

} // namespace stockroom
