#pragma once

#include "rules/stock/opening_balances.h"
#include "stockroom/common/goods_browser.h"
#include "stockroom/common/stock_form.h"

namespace stockroom {

// Opening balances: all goods at the left, those that a warehouse has at the right.
class TF_khgl_qcjz : public StockForm {
public:
    TF_khgl_qcjz();

private:
    void ShowStocked(const std::optional<QString> &goods = {}); // and stands on these
    void Add();
    void Change();
    void Remove();

    OpeningBalances balances_;
    GoodsBrowser *all_, *stocked_;
    ChoiceEdit *warehouse_;
};

} // namespace stockroom
