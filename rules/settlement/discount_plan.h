#pragma once

#include "rules/settlement/settlement_line.h"

// c_yhfamx: a special rate for a category or a dish.
struct DiscountRule {
    int yhlx = 0;        // 0 big category, 1 small category, 2 dish
    QString xmbm, xmmc;  // its code and name
    Money dzbl;          // rate
    bool sftjje = false; // only from this consumption on:
    Money tjje;
    bool sftjxm = false; // only with this dish on the bill:
    QString tjxmbh, tjxmmc;

    bool Covers(const SettlementLine &line) const;
};

// c_yhfa: a discount plan with its rules.
struct DiscountPlan {
    QString yhfa_bh, yhfa_mc;
    Money yhfa_zddzbl; // rate of the whole bill; above 1 it gives none
    std::vector<DiscountRule> rules;

    // Those that may be used in this meal period today, by code.
    static std::vector<DiscountPlan> Usable(Database &db, const QString &period);

    // The rates that the plan gives these lines. Dishes go before small categories, these before big ones and the whole bill.
    // `consumption` is what the lines were worth when they were ordered.
    void Apply(const std::vector<SettlementLine *> &lines, Money consumption) const;
};
