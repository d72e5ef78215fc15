#pragma once

#include "stockroom/common/goods_browser.h"
#include "stockroom/common/line_grid.h"
#include "stockroom/common/stock_form.h"
#include "stockroom/common/unsaved_work.h"

namespace stockroom {

// Puts a purchase plan together: all goods at the left, its lines at the right.
class TF_kcgl_jhcgd : public StockForm, public UnsavedWork {
public:
    TF_kcgl_jhcgd();

    void reject() override;
    bool MayClose() const override;

private:
    void EquipGoods();
    QWidget *MakeSelection();
    void AddAllShown();
    void Save();

    GoodsBrowser *goods_;
    LineGrid *lines_;
};

} // namespace stockroom
