#pragma once

#include "core/database.h"

#include <QTreeWidget>

// All dishes below their categories, with a box to tick. A category's box stands for all that is below it.
class DishTree : public QTreeWidget {
public:
    explicit DishTree(Rows dishes); // rows of Menus::AllDishes

    Rows Ticked() const;
    void GoTo(const QString &text); // the first dish with the text in its mnemonic, name or code

private:
    Rows rows_;
    std::vector<std::pair<size_t, QTreeWidgetItem *>> dishes_; // row and node
};
