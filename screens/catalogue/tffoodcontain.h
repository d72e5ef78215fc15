#pragma once

#include "rules/catalogue/dish.h"
#include "ui/forms/tfbaseform.h"
#include "ui/lists/grid.h"

class Dishes;

// What a dish is made of: chosen at the left, taken at the right. What stands there when it closes counts.
class tffoodcontain : public TFbaseform {
public:
    // For a set menu, dishes; else goods. A dish is never a part of itself.
    tffoodcontain(Database &db, DishComponent::Kind kind, const QString &dish, Rows components);

    Rows Run();

private:
    QWidget *MakeCandidates(Database &db, const QString &dish);
    QWidget *MakeChosen(Rows components);
    void AddComponent();
    void RemoveComponent();
    void Clear();

    DishComponent::Kind kind_;
    Grid *candidates_, *chosen_;
};
