#pragma once

#include "bookings/entry/category_picker.h"
#include "bookings/entry/dish_lines.h"
#include "ui/forms/money_edit.h"

class FactsPanel;

namespace bookings {

// Chooses dishes for a booking: what the search finds at the left, what is chosen at the right.
class TF_xzcpxx : public EditDialog {
public:
    TF_xzcpxx();

    std::vector<BookedDish> Chosen() const { return chosen_->Value(); }

protected:
    void showEvent(QShowEvent *event) override;

private:
    void AddSearch();
    void AddChosen();
    std::optional<Option> PickCategory();
    void Search();
    void AddDish();
    void ShowSums();

    TextEdit *search_ = nullptr;
    QuantityEdit *quantity_ = nullptr;
    TickEdit *isFree_ = nullptr;
    Grid *found_;
    DishLines *chosen_;
    FactsPanel *sums_;
};

} // namespace bookings
