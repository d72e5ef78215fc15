#pragma once

#include "core/database.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/tfbaseform.h"

class Grid;
class QLineEdit;

// Picks a dish. Every letter narrows the list; Enter takes the only one that is left.
class tfsearchfood : public TFbaseform {
public:
    using Search = std::function<Rows(const QString &text)>;
    explicit tfsearchfood(Search search, const QString &title = "查找菜品");

    std::optional<Row> Run(); // as DishSearch gives it

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void Find();
    void TakeFound(); // Enter in the search box
    void Confirm();

    Search search_;
    QLineEdit *text_;
    Grid *dishes_;
};

// Any dish of the catalogue.
std::optional<Option> PickDish(Sql &sql);
