#pragma once

#include "rules/stock/stock_entry.h"
#include "stockroom/common/goods_browser.h"
#include "stockroom/common/line_grid.h"
#include "stockroom/common/stock_form.h"

namespace stockroom {

// Gathers several lines for a document from the list of all goods.
class TF_tempsp : public StockForm {
public:
    explicit TF_tempsp(const std::optional<Named> &warehouse); // the document's

    DocumentLines Picked() const { return picked_->Lines(); }

private:
    void AddViews(const std::optional<Named> &warehouse);
    QWidget *MakePickedGroup();

    GoodsBrowser *goods_;
    LineGrid *picked_;
};

} // namespace stockroom
