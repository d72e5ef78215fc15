#pragma once

#include "rules/stock/stock_entry.h"
#include "rules/stock/stocktaking.h"
#include "stockroom/common/pick_panel.h"
#include "stockroom/common/stock_form.h"
#include "stockroom/common/unsaved_work.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/money_edit.h"

class QRadioButton;

namespace stockroom {

// Counts one warehouse in three steps: load its goods, enter what is there, put the count aside or correct the stock.
class TF_kcpd : public StockForm, public UnsavedWork {
public:
    TF_kcpd();

    void reject() override;
    bool MayClose() const override;

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    QHBoxLayout *AddStep(const QString &text);
    void AddLoading();
    void AddCounting();
    void AddViews();
    void AddFinishing();

    void LoadGoods();
    void OpenSheet();
    void Fill(const Named &warehouse, Rows goods);
    void ShowGoods(Rows goods);
    void ShowAll();
    bool HasGoods() const { return !list_->AllRows().empty(); }

    void Search();
    void RefuseUnknown();
    void Pick(const Row &goods);
    void DropPicked();
    void ConfirmPicked();
    void CountCurrent();
    void SetCounted(Quantity quantity); // of the chosen row
    void ResetCounts();

    std::optional<StockCount> WholeCount();
    void SaveSheet();
    void Post();

    Stocktaking stocktaking_;
    Named warehouse_; // of the goods in the list
    QString sheet_;   // the time of the sheet that they come from
    QString picked_;  // code of the goods that the search chose
    ChoiceEdit *warehouses_, *types_;
    TextEdit *search_;
    QuantityEdit *quantity_;
    ShownText *pickedName_, *pickedStock_;
    FactsPanel *facts_;
    QRadioButton *showAll_;
    Grid *list_;
    PickPanel *found_;
};

} // namespace stockroom
