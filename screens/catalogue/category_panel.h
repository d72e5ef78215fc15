#pragma once

#include "core/database.h"
#include "ui/forms/tfbaseform.h"

class QTreeWidget;

// The dish categories as a tree, below the field for which a small one is chosen.
class CategoryPanel : public TFbaseform {
public:
    CategoryPanel(const Rows &tree, const QString &code); // rows of DishCategoryTree

    std::optional<QString> PickBelow(const QWidget &field); // the code

private:
    void Fill(const Rows &tree, const QString &code);
    QString Chosen() const; // empty on a big category
    void Confirm();

    QTreeWidget *t2;
};
