#pragma once

#include "rules/ordering/dish_supply.h"

// How a refusal names the dish.
struct DishWording {
    QString noun = "菜品"; // or "套餐", "项目"
    QString setMenu;       // the name of the set menu that it is a part of
    bool isCopied = false; // from another table: too little stock is told in other words
};

// May a dish be sold? Each check answers why not, or nothing.
class Availability {
public:
    explicit Availability(const DishSupply &supply) : supply_(supply) {}

    static QString SoldOutForNow(const Row &dish, const DishWording &wording = {});
    // Sold out for now, or no longer sold at all.
    static QString NotOnSale(const Row &dish, const DishWording &wording = {});
    // For dishes sold against a count, of which so many portions are `left`. Other open orders hold some of them.
    static QString SoldOutCount(const Row &dish, Quantity wanted, Quantity left, Quantity onOtherOrders,
                                const DishWording &wording = {});
    QString SoldOutCount(const Portion &portion, const DishWording &wording = {}) const;
    // For portions that can only be sold at this price. Only specials have limits.
    QString DailyLimit(const Portion &portion, const DishPrice &price, const DishWording &wording = {}) const;
    QString TableLimit(const Portion &portion, const DishPrice &price, const DishWording &wording = {}) const;
    // Are there enough goods for all of them together?
    QString RecipeStock(const std::vector<Portion> &portions, const DishWording &wording = {}) const;

    // Not on sale, or sold out by its count.
    QString SoldOut(const Portion &portion, const DishWording &wording = {}) const;
    // All that holds for a dish on an ordering screen.
    QString Refusal(const Portion &portion, const DishPrice &price = {}, const DishWording &wording = {}) const;

    // All that holds for a dish which no ordering screen has checked, and for the parts of a set menu. It may have two
    // reasons.
    QStringList CheckDishAvailable(const Portion &portion) const;

private:
    QString Shortage(const StockPlace &place, Quantity needed, const DishWording &wording) const;
    QStringList Check(const Portion &portion, bool setMenu) const;

    const DishSupply &supply_;
};

// The dishes that are made for a portion: the parts of a set menu, or the dish itself.
std::vector<Portion> DishesIn(const Portion &portion, const DishSupply &supply);
