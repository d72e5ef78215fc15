#pragma once

#include "ui/forms/entry_fields.h"
#include "ui/lists/grid.h"

// Dishes to take one from, under a box that narrows them by code, name or mnemonic. Up and Down in the box move in the
// list.
class DishBrowser : public QWidget {
public:
    struct Description {
        QString caption, button; // before and behind the box
        std::vector<Column> columns;
        std::function<void(const Row &dish)> take; // by the button, Enter or a double click
    };
    explicit DishBrowser(Description description);

    void SetRows(Rows dishes) { dishes_->SetRows(std::move(dishes)); } // as DishSearch lists them
    void Take();                                                       // the chosen one, if there is any

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void Narrow();

    std::function<void(const Row &dish)> take_;
    TextEdit *text_;
    Grid *dishes_;
};
