#pragma once

#include "rules/catalogue/dishes.h"
#include "ui/forms/edit_dialog.h"

class CategoryEdit;
class Grid;

// One dish with its recipe, or a set menu with its parts.
class tffoodedit : public EditDialog {
public:
    tffoodedit(Database &db, const Row *row); // no row: a new one

private:
    tffoodedit(Database &db, const Row *row, const Dish &old);

    void AddNames(const Dish &old);
    void AddPrices(const Dish &old);
    void AddKinds(const Dish &old);
    void AddComponents(const Dish &old);
    void AddChecks();
    void ShowPricing();
    void ShowSetMenu();
    void ShowNote(const QString &text, bool isWarning = false);
    void SwitchSetMenu(); // goods and dishes never stand together in one dish
    void EditComponents();
    DishComponent::Kind ComponentKind() const
    {
        return isSetMenu_->Value() ? DishComponent::Dish : DishComponent::Goods;
    }
    bool AskForMenus();
    QString Save();
    Dish Entered() const;
    void StartNext();
    void ShowKept(); // what the next dish still has of the last one

    Database &db_;
    Dishes dishes_;
    bool isNew_;
    const qint64 id_;
    QString proposedCode_;
    Dish before_; // as the fields showed it first
    bool menusFollow_ = false;

    CategoryEdit *category_;
    TextEdit *code_, *name_, *alias1_, *alias2_, *barcode_;
    ChoiceEdit *unit_, *pricing_, *plan_;
    MoneyEdit *cost_, *price_, *memberPrice_;
    QuantityEdit *minutes_;
    TickEdit *isSetMenu_, *partsInKitchen_, *marketPrice_, *noMinimum_, *weighed_, *stopped_;
    ShownText *note_;
    std::vector<const TickEdit *> keptTicks_;
    QString keptFrom_;
    Grid *components_;
};
