#pragma once

#include "core/seen_row.h"
#include "rules/settlement/settlement_line.h"

// c_yhfamx: a special rate for a category or a dish.
struct DiscountRule {
    enum Kind { BigCategory, SmallCategory, Dish };

    int kind = BigCategory;
    SeenRow item; // a category or dish
    QString itemName;
    Rate rate;
    bool needsConsumption = false; // only from this consumption on:
    Money consumption;
    bool needsDish = false; // only with this dish on the bill:
    SeenRow dish;
    QString dishName;
    qint64 id = 0; // 0 or less while it is new

    static DiscountRule From(const Row &row);
    Row AsRow() const;
    bool Covers(const SettlementLine &line) const;
};

// c_yhfa: a discount plan with its rules.
struct DiscountPlan {
    QString code, name;
    Rate billRate;                   // above 1 it gives none
    std::vector<DiscountRule> rules; // by kind; a later one goes before an earlier one

    // Those that may be used in this meal period today, by code.
    static std::vector<DiscountPlan> Usable(Database &db, const QString &period);
    // By their codes, also those that may not be used now.
    static std::vector<DiscountPlan> Named(Database &db, const QStringList &codes);

    // What is left of it for these lines: rules whose conditions don't hold are gone.
    // `consumption` is what the lines were worth when they were ordered.
    DiscountPlan For(const std::vector<SettlementLine *> &lines, Money consumption) const;
    // Nothing when the plan leaves the line alone.
    std::optional<Rate> RateFor(const SettlementLine &line) const;
};

// The one with this code, or null.
const DiscountPlan *FindPlan(const std::vector<DiscountPlan> &plans, const QString &code);
