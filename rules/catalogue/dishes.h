#pragma once

#include "rules/catalogue/dish.h"

// c_cpxx: the catalogue of dishes, drinks and services.
class Dishes {
public:
    explicit Dishes(Database &db) : db_(db) {}

    Rows List() const; // with the names of their categories; without those of the built-in category
    // What a dish can be made of: as components, with type.
    Rows Components(DishComponent::Kind kind, const QString &exceptDish) const;
    QString ProposedCode() const;
    bool IsCodeTaken(const QString &code) const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    std::optional<Dish> Find(const QString &code) const;  // with components
    QString Add(const Dish &dish);                        // its code
    QString Change(const Dish &dish, const Dish &before); // writes what differs
    void SetMnemonic(const SeenRow &dish, const QString &mnemonic);
    void MustBeUnused(const QString &code) const; // by bills and set menus
    void Remove(const SeenRow &dish);

private:
    Database &db_;
};
